/**
 * Gives the French wording for asking support for help: its home screen, the problem form, a sent
 * request with its status, common questions and the publishing rules. Code reaches a text by its
 * key path, such as ticket.status.OPEN, so renaming a key breaks its lookup while rewording a
 * value doesn't. Names in double braces must stay as they are: brandName is filled from the
 * defaults given to i18next, while topic, date and step have no default there and must come with
 * the call. Type plain spaces before signs like "?" and inside « »; the french post-processor
 * makes them non-breaking. Answers quote button and menu labels, which must match the screens.
 */
export default {
  home: {
    title: 'Support client',
    intro: "Une question, un bug à signaler ? On est là pour t'aider.",
    reportButton: 'Signaler un problème',
    faqTitle: 'Questions fréquentes',
    faqEmpty: "Aucune question pour l'instant.",
    replayTour: "Revoir la visite de l'accueil",
  },
  report: {
    title: 'Signaler un problème',
    prefilledFrom: 'À propos de : {{topic}}',
    titleLabel: 'Titre',
    titlePlaceholder: 'Résume ton problème en quelques mots',
    descriptionLabel: 'Description',
    descriptionPlaceholder: "Explique-nous ce qui s'est passé, avec le plus de détails possible",
    photosLabel: "Captures d'écran (optionnel)",
    photosHint: "Jusqu'à 2 images pour nous aider à comprendre le problème",
    addPhoto: 'Ajouter une photo',
    removePhotoAccessibilityLabel: 'Retirer cette photo',
    submitButton: 'Envoyer',
  },
  ticket: {
    title: 'Ta demande',
    notFound: 'Cette demande est introuvable.',
    submittedOn: 'Envoyée le {{date}}',
    status: {
      OPEN: 'En attente',
      IN_PROGRESS: 'En cours de traitement',
      RESOLVED: 'Résolue',
    },
  },
  faq: {
    scanner_authenticity: {
      question: "Comment vérifier l'authenticité d'un produit ?",
      answer:
        "Depuis l'accueil, ouvre le Scanner (le grand bouton au milieu, en bas) et choisis « Vérifier un produit ». Prends ou importe jusqu'à 6 photos du produit (emballage, logo, mentions légales), puis lance l'analyse. Elle utilise les crédits de ton Profil ou de ta Page ; s'il n'en reste pas assez, tu peux payer un seul scan ou choisir une formule.",
    },
    order_not_received: {
      question: "Ma commande n'est pas arrivée ou la boutique ne répond pas. Que faire ?",
      answer:
        "Les commandes se règlent directement entre toi et la boutique : relance-la par message depuis sa Page. Si elle t'a écrit au sujet de ta commande, touche « Réservation » sur son message pour en revoir le détail. Si elle reste injoignable, ou si le produit ne correspond pas à l'annonce, signale-le-nous avec le nom de la boutique et la date de la commande.",
    },
    account_suspended: {
      question: 'Mon compte ou ma Page a été suspendu. Que faire ?',
      answer:
        "Un compte suspendu voit le motif dès l'ouverture de l'app ; pour une Page, bascule sur elle. « Voir la décision et contester » te permet ensuite de donner ta version : c'est le moyen le plus rapide d'être entendu·e.",
    },
    premium_not_activated: {
      question: "J'ai payé, mais mon badge Premium n'apparaît pas. Pourquoi ?",
      answer:
        "L'activation peut prendre quelques minutes après la confirmation du paiement. Si rien n'a changé ensuite, signale-le-nous en indiquant le moyen de paiement et la date.",
    },
    otp_not_received: {
      question: 'Je ne reçois pas mon code de vérification. Que faire ?',
      answer:
        "Pour te connecter, le code arrive par e-mail : regarde aussi dans tes courriers indésirables. Un SMS ne sert qu'à confirmer un nouveau numéro : vérifie le numéro affiché et ton réseau, puis reviens en arrière pour demander un autre code.",
    },
    change_phone_number: {
      question: 'Comment changer mon numéro de téléphone ?',
      answer:
        "Va dans Paramètres → Compte et sécurité et touche « Changer » sous ton numéro. On vérifie d'abord que c'est bien toi, puis un code est envoyé au nouveau numéro. Tu peux aussi y ajouter ou changer ton adresse e-mail.",
    },
    report_counterfeit: {
      question: 'Comment signaler un produit contrefait ou dangereux ?',
      answer:
        "Ouvre la Page de la boutique qui le vend, puis son menu (les trois points), et choisis « Signaler cette Page » avec le motif « Produit dangereux ou non conforme ». Écris-nous aussi d'ici, avec le nom du produit et de la boutique : une photo nous aide à aller vite.",
    },
    notifications_not_arriving: {
      question: 'Je ne reçois pas mes notifications. Que faire ?',
      answer:
        "Vérifie d'abord, dans les réglages de ton téléphone, que l'app a le droit d'en envoyer. Regarde ensuite dans Paramètres → Notifications lesquelles sont activées. Si le problème continue, signale-le-nous.",
    },
    create_page: {
      question: 'Comment créer une Page ou une boutique ?',
      answer:
        "Depuis l'accueil, touche la flèche en bas à droite pour ouvrir « Changer de profil », puis « Créer une Page », et suis les étapes. Le nombre de Pages possible dépend de la formule de ton Profil, gratuite ou Premium.",
    },
    delete_account: {
      question: 'Comment supprimer mon compte ?',
      answer:
        "Va dans Paramètres : « Supprimer mon compte » est tout en bas. Ton compte est effacé définitivement 30 jours après ta demande ; jusque-là, tu peux l'annuler à tout moment au même endroit.",
    },
  },
  contentRules: {
    title: 'Règles de publication',
    heroTitle: 'Ce qu’on peut publier et vendre',
    heroText:
      '{{brandName}} est un endroit sûr pour prendre soin de sa peau. Lis ces règles avant de publier ou de vendre : un contenu qui ne les respecte pas peut être retiré.',
    step: 'Étape {{step}}',
    allowed: 'Autorisé',
    forbidden: 'Interdit',
    link: {
      title: 'Ce qu’on peut vendre et publier',
      subtitle: 'À lire pour éviter que ton contenu soit retiré.',
    },
    posts: {
      title: 'Tes publications',
      subtitle: 'Le fil parle de beauté… et sert à faire connaissance.',
      allowedItems: {
        beauty: 'Parler de soins, de produits et de routines beauté.',
        results: 'Partager tes résultats, tes avis, tes avant / après.',
        questions: 'Poser une question ou demander un conseil.',
        yourself: 'Publier une photo de toi, te présenter, dire bonjour.',
        tips: 'Donner une astuce pour la peau ou le corps.',
      },
      forbiddenItems: {
        otherSales:
          'Vendre autre chose que des cosmétiques : téléphones, tablettes, voitures, maisons, terrains.',
        sexual: 'Publier des images pornographiques ou sexuelles.',
        violent: 'Publier des images violentes, choquantes ou dangereuses.',
        hate: 'Insulter, harceler ou tenir des propos haineux.',
        scams: 'Arnaquer ou proposer des contrefaçons.',
      },
    },
    products: {
      title: 'Les produits de ta boutique',
      subtitle: 'Seulement des cosmétiques : la peau, le corps, l’hygiène.',
      allowedItems: {
        care: 'Soins du visage et du corps : crèmes, gels, sérums, laits de beauté.',
        sun: 'Crèmes solaires.',
        spots: 'Produits contre les taches, les boutons et les vergetures.',
        oils: 'Huiles cosmétiques, mais ni huiles de cuisine ni préparations maison.',
        hygiene: 'Savons, gels douche, déodorants.',
        supplements:
          'Compléments beauté, comme le collagène, et compléments alimentaires pour la peau.',
        baby: 'Produits pour bébés et enfants, parfums compris.',
      },
      forbiddenItems: {
        adultPerfume:
          'Parfums pour adultes, même de grandes marques. Ceux pour bébés, enfants et adolescents sont autorisés.',
        hair: 'Produits réservés aux cheveux : défrisants, mèches, perruques.',
        accessories: 'Accessoires et appareils : faux cils, pinceaux, appareils de soin.',
        nonCosmetic:
          'Tout ce qui n’est pas un cosmétique : téléphones, télévisions, chaises, fauteuils, vêtements.',
        dangerous: 'Produits dangereux pour la peau, comme certains éclaircissants.',
      },
    },
    photos: {
      title: 'Les photos de tes produits',
      subtitle: 'La première photo compte le plus : c’est elle qu’on voit partout.',
      coverBadge: 'Photo 1',
      coverTitle: 'La photo de couverture',
      cover: {
        alone: 'Le produit seul, bien visible.',
        hand: 'Il peut être tenu dans une main.',
        background: 'Le fond n’a pas d’importance.',
        noPoster: 'Pas d’affiche ni de montage publicitaire.',
        noPerson: 'Personne de visible : la main seulement, jamais le visage ni le corps.',
      },
      otherBadge: 'Photos 2, 3…',
      otherTitle: 'Les photos suivantes',
      other: {
        posters: 'Une affiche qui présente les bienfaits du produit.',
        beforeAfter: 'Des résultats, avant / après.',
        usage: 'Le produit utilisé, sa composition, son emballage.',
      },
    },
    consequences: {
      title: 'Si une règle n’est pas respectée',
      subtitle: 'On préfère prévenir que sanctionner.',
      removed: 'Le contenu ou le produit concerné est retiré.',
      warning: 'Tu reçois un avertissement qui explique pourquoi.',
      suspension: 'Si cela se reproduit, ton compte ou ta Page peut être suspendu.',
      appeal:
        'Tu es toujours prévenu·e et tu peux contester : un retrait ou une suspension depuis l’écran qui l’annonce, un avertissement en écrivant au support.',
    },
    help: 'Une question ? Écris-nous',
  },
};
