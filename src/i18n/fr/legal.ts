/**
 * Holds the French privacy policy as an intro, a set of sections that each pair a title with one
 * body string, and a closing contact heading. The body of dataWeCollect is written as an array and
 * joined with a blank line when the module loads, so ten entries become one string with nine gaps
 * and a reader gets the same type as in the other sections; the bullets are ordinary characters in
 * the text. lastUpdated is typed by hand, and the changes section tells users it is the latest
 * update, so edit it along with the wording. Figures such as the 30-day delay are promises in
 * prose; nothing here enforces them.
 */
export default {
  privacyPolicy: {
    title: 'Politique de confidentialité',
    lastUpdated: 'Dernière mise à jour : 25 décembre 2026',
    intro:
      "{{brandName}} te demande parfois des choses personnelles : ton adresse, des photos, l'état de ta peau. Cette page t'explique ce que nous gardons, pourquoi, qui d'autre le voit et comment tu reprends la main. Elle vaut pour l'application et le site {{brandName}}.",
    sections: {
      whoWeAre: {
        title: 'Qui nous sommes',
        body: "{{brandName}} édite l'application et répond de tes données personnelles. Pour toute question, utilise le contact en bas de cette page.",
      },
      dataWeCollect: {
        title: 'Les données que nous recueillons',
        body: [
          "Voici ce que nous gardons quand tu te sers de l'application :",
          "• Pour te connecter : ton adresse e-mail, ton mot de passe sous forme d'empreinte seulement (nous ne pouvons pas le lire) et, si tu le donnes, ton numéro de téléphone.",
          '• Ton profil : les informations que tu y inscris, comme ton nom, ta ville ou tes photos.',
          '• Ton profil beauté, si tu le remplis : type de peau, préférences, allergies et ce que tu choisis d’y ajouter.',
          '• Ce que tu publies : publications, commentaires, réactions, avis, photos et vidéos, ainsi que tes messages, que seuls les membres de la conversation voient.',
          '• Tes achats : panier, commandes, échanges avec les boutiques, codes promo et abonnements payants.',
          "• Les documents de vérification d'identité (pièce d'identité, selfie), si tu demandes le badge Vérifié·e pour ton compte ou une Page. Ils ne servent qu'à ce contrôle et ne sont jamais envoyés à une intelligence artificielle.",
          '• Les photos que tu envoies au scanner pour faire analyser un produit ou ta peau, et tes échanges avec l’assistant beauté.',
          "• Des données techniques : le type d'appareil, la version de l'application, si tu viens du site ou de l'application et sur quel type de téléphone, avec la date de ta dernière visite, l'identifiant qui permet de t'envoyer des notifications, et des chiffres d'usage regroupés.",
          'Chaque fonction ne demande que ce dont elle a besoin.',
        ].join('\n\n'),
      },
      howWeUseIt: {
        title: 'Ce que nous en faisons',
        body: "Tes données font fonctionner ton compte et l'application, et nous aident à te recommander des publications, des produits et des personnes. Elles servent à encaisser par Mobile Money ce qui se paie dans l'application, à protéger la communauté contre la fraude et les faux comptes, à modérer les contenus et à respecter nos obligations légales.",
      },
      sharing: {
        title: 'Qui d’autre les voit',
        body: "Nous ne vendons jamais tes données. Elles ne vont qu'à ceux qui nous aident à te rendre le service : l'hébergeur de la base de données et des fichiers ; le service qui envoie les SMS et les e-mails (confirmation, récupération de compte, cadeaux, et annonces sauf si tu t'en es désinscrit·e) ; et, si tu fais vérifier ton identité, le prestataire de vérification. Certaines fonctions font appel à un modèle d'intelligence artificielle, exploité par un prestataire : il reçoit les photos de produits et de ta peau que tu fais analyser, tes questions à l'assistant beauté avec le résultat sur lequel elles portent, et les images à modérer. Il ne reçoit jamais tes documents d'identité. Chaque prestataire ne voit que ce qu'exige sa tâche.",
      },
      retention: {
        title: 'Combien de temps nous les gardons',
        body: "Nous gardons tes données tant que ton compte existe. Si tu demandes sa suppression, tu as 30 jours pour changer d'avis. Ensuite, ton adresse e-mail et ton numéro quittent le compte : il n'en reste qu'une empreinte irréversible, qui empêche de les réutiliser pour un nouveau compte. Ton profil devient anonyme ; ton profil beauté, tes photos de profil et de couverture et tes appareils enregistrés sont effacés, et tes publications ne sont plus accessibles. Restent, au nom d'un compte supprimé : tes avis, tes commentaires et réactions sur les contenus des autres, les messages que tu as envoyés, avec leurs photos, et les commandes que les boutiques ont reçues. Tu peux demander une suppression complète, faite à la main, par le contact ci-dessous.",
      },
      yourRights: {
        title: 'Tes droits',
        body: "Tu peux consulter et corriger ton profil, obtenir une copie de tes données (Paramètres > Mes données) et faire supprimer ton compte depuis les paramètres. Tu peux aussi t'opposer à un traitement ou retirer un accord que tu as donné.",
      },
      security: {
        title: 'Comment nous les protégeons',
        body: "La base de données applique elle-même les règles d'accès : personne, même dans notre équipe, ne lit les données d'un compte sans une autorisation explicite, qui laisse une trace. Les échanges entre l'application et nos serveurs sont chiffrés, et nous contrôlons régulièrement l'ensemble.",
      },
      minors: {
        title: 'Les personnes mineures',
        body: "{{brandName}} s'adresse aux personnes de 18 ans et plus. Nous renforçons peu à peu le contrôle de l'âge à l'inscription.",
      },
      payments: {
        title: 'Les paiements',
        body: "Tu réserves les produits dans l'application et tu les paies à la boutique, à la livraison. Se paient dans l'application, par Mobile Money : les abonnements, les crédits du Scanner, les scans à l'unité et les questions à l'assistant beauté. Nous n'enregistrons jamais ton numéro Mobile Money en entier. Le paiement par carte arrive bientôt.",
      },
      cookies: {
        title: 'Les traceurs',
        body: "Nous n'enregistrons sur ton appareil que ce qu'il faut pour que l'application fonctionne : ta session et tes préférences d'affichage. Aucun traceur publicitaire extérieur.",
      },
      changes: {
        title: 'Les changements de cette politique',
        body: "Cette politique peut changer avec de nouvelles fonctions ou de nouvelles règles légales. La date en haut de la page est celle de la dernière mise à jour, et nous annonçons les changements importants dans l'application.",
      },
    },
    contactTitle: 'Une question sur tes données ou cette politique ?',
  },
};
