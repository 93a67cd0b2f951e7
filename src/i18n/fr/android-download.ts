/** For the page that offers the Android app. */
export default {
  metaTitle: 'Télécharger {{brandName}} sur Android',
  metaDescription:
    'Installe {{brandName}} sur ton téléphone Android et vérifie tes produits de beauté avant de les appliquer.',
  badge: 'Application Android',
  title: 'Télécharge *{{brandName}}*',
  intro:
    'Scanne un produit, comprends ta peau et retrouve des boutiques vérifiées, même avec une petite connexion.',
  button: 'Clique pour télécharger',
  signedNote: 'Fichier orvelle.apk signé par {{brandName}}.',
  chips: {
    free: 'Gratuit',
    noStore: 'Sans passer par un store',
    android: 'Android 7 ou plus récent',
  },
  phone: {
    scanTitle: 'Scanner',
    scanProduct: 'Crème hydratante',
    scanVerdict: 'Authentique',
    scanConfidence: 'Confiance élevée',
    scanCheck1: 'Emballage conforme',
    scanCheck2: 'Étiquette conforme',
    skinTitle: 'Analyse de peau',
    skinScore: 'Peau équilibrée',
    skinItem1: 'Hydratation',
    skinItem2: 'Éclat',
    skinItem3: 'Sensibilité',
    feedTitle: 'Communauté',
    feedPost: 'Ma routine du matin en trois gestes',
  },
  floatScan: 'Produit vérifié',
  floatSkin: 'Peau analysée',
  featuresTitle: 'Tout pour *ta peau*',
  featuresSub: 'Une seule application pour vérifier, comprendre et partager.',
  features: {
    scan: {
      title: 'Vérifie tes produits',
      body: 'Photographie l’emballage et repère les contrefaçons avant de les appliquer.',
    },
    skin: {
      title: 'Comprends ta peau',
      body: 'Une photo suffit pour connaître les besoins de ta peau.',
    },
    shops: {
      title: 'Achète en confiance',
      body: 'Trouve des boutiques vérifiées et paie à la livraison.',
    },
    community: {
      title: 'Partage tes conseils',
      body: 'Pose tes questions et échange avec la communauté.',
    },
  },
  stepsTitle: 'Installer en *4 étapes*',
  stepsSub:
    'Ton téléphone va afficher quelques messages\u00a0: c’est normal pour une application installée hors du store.',
  steps: {
    '1': {
      title: 'Télécharge le fichier',
      body: 'Appuie sur le bouton, puis confirme le téléchargement.',
      screenText: 'Télécharger orvelle.apk\u00a0?',
      cancel: 'Annuler',
      ok: 'Télécharger',
    },
    '2': {
      title: 'Autorise l’installation',
      body: 'Ouvre le fichier. Si ton téléphone le demande, autorise ton navigateur à installer des applications.',
      screenHeader: 'Installer des applis inconnues',
      screenApp: 'Navigateur',
      screenToggle: 'Autoriser cette source',
    },
    '3': {
      title: 'Vérifie le message de sécurité',
      body: 'Si un avertissement apparaît, ouvre les détails, vérifie que l’application est bien {{brandName}}, puis installe-la.',
      screenHeader: 'Sécurité du téléphone',
      screenTitle: 'Application inconnue',
      screenText: 'Cette application ne vient pas du store.',
      screenText2: 'Installe-la seulement si tu fais confiance à sa source.',
      more: 'Plus de détails',
      install: 'Installer quand même',
      ok: 'OK',
    },
    '4': {
      title: 'Installe et ouvre',
      body: 'Appuie sur Installer, puis ouvre l’application.',
      screenQuestion: 'Installer cette application\u00a0?',
      cancel: 'Annuler',
      install: 'Installer',
    },
  },
  infoTitle: 'Bon à savoir',
  info: {
    updates: {
      title: 'Mises à jour',
      body: 'L’application te prévient quand une nouvelle version est disponible.',
    },
    safety: {
      title: 'Sécurité',
      body: 'Télécharge l’application uniquement depuis notre site.',
    },
    iphone: {
      title: 'iPhone',
      body: 'Sur iPhone, utilise {{brandName}} depuis ton navigateur.',
    },
  },
  faqTitle: 'Questions *fréquentes*',
  faq: {
    '1': {
      q: 'Pourquoi mon téléphone affiche-t-il un avertissement\u00a0?',
      a: 'Android avertit pour toute application installée hors du store. Vérifie simplement que tu l’as téléchargée depuis notre site.',
    },
    '2': {
      q: 'Est-ce gratuit\u00a0?',
      a: 'Oui, le téléchargement et la création de ton compte sont gratuits.',
    },
    '3': {
      q: 'Mon téléphone est-il compatible\u00a0?',
      a: 'Il te faut Android 7 ou une version plus récente.',
    },
    '4': {
      q: 'Comment mettre l’application à jour\u00a0?',
      a: 'Télécharge la nouvelle version et installe-la par-dessus l’ancienne\u00a0: ton compte reste en place.',
    },
    '5': {
      q: 'Je ne trouve pas le fichier. Que faire\u00a0?',
      a: 'Ouvre le dossier Téléchargements de ton téléphone et appuie sur orvelle.apk.',
    },
  },
  ctaTitle: '*Protège ta peau* dès aujourd’hui',
  openSite: 'Ouvrir le site',
  privacy: 'Politique de confidentialité',
  rights: 'Tous droits réservés.',
  noAndroidHint: 'Cette page est faite pour les téléphones Android.',
  goToSite: 'Continuer sur le site',
};
