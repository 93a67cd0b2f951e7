// Lines that several plans share.
const BADGE = [
  'Le badge sur ta Page et tes publications',
  'Le badge sur tes avis et ton lien partagé (Bientôt)',
];
/**
 * Used only by the FREE tiers of pageNoShop and pageShop. Paid tiers do not add to it: PRO swaps
 * in DIRECTORY_PRIORITY, BUSINESS and BRAND swap in DIRECTORY_TOP, so one card never shows two
 * directory lines. The curly apostrophe matters too, since a straight one would end this
 * single-quoted string.
 */
const DIRECTORY = 'Présence dans l’annuaire des Pages (Bientôt)';
/**
 * Opens the visibility list of PRO, BUSINESS and BRAND, for Pages with and without a shop. It has
 * no (Bientôt) suffix while the directory line placed after it does, so the two promises stay
 * separate strings and can change status independently.
 */
const SEARCH_PRIORITY = 'Position prioritaire dans les résultats de recherche';
/**
 * The middle step of three directory lines: FREE shows DIRECTORY, PRO shows this one, BUSINESS and
 * BRAND show DIRECTORY_TOP. Keep the wording stronger than the first and weaker than the last,
 * because the tiers are told apart by the text alone.
 */
const DIRECTORY_PRIORITY = 'Position prioritaire dans l’annuaire (Bientôt)';
/**
 * Shared by BUSINESS and BRAND, whose visibility lists are identical. A stronger promise for BRAND
 * alone needs its own constant, because editing this one changes four lists: both tiers, with and
 * without a shop.
 */
const DIRECTORY_TOP = 'Visibilité maximale dans l’annuaire (Bientôt)';
/**
 * The one team line that all four Page tiers carry, FREE included. FREE shows it alone; paid tiers
 * put their team-size line first and this one second, so the difference between plans is read
 * before what they have in common. Since FREE has it as well, the text must not present roles as a
 * paid benefit.
 */
const ROLES = 'Rôles d’administration et de modération pour ton équipe';
/**
 * PRO only. The comparison is with the FREE tier and gives no figure, so a change of quota does
 * not make the sentence stale as long as PRO still allows more administrators than FREE. Exact
 * numbers belong to the teamAdmins labels under plans, which take a count.
 */
const BIGGER_TEAM = 'Plus d’administrateurs·rices que la formule Gratuite';
/**
 * BUSINESS only, between BIGGER_TEAM for PRO and UNLIMITED_TEAM for BRAND. It says large rather
 * than unlimited on purpose of scale: the tier above is the one that claims no limit, and the two
 * cards would otherwise read the same.
 */
const BIG_TEAM = 'Une grande équipe pour gérer ta Page';
/**
 * BRAND only. The same words are typed out again as teamAdminsUnlimited under plans.page and
 * plans.pageNoShop, which do not read this constant. A rewording therefore has to be made in three
 * places, or the plan cards and the benefits list will differ.
 */
const UNLIMITED_TEAM = 'Administrateurs·rices illimité·es';
/**
 * FREE only, in both Page variants. PRO replaces it with STATS_ADVANCED instead of listing both,
 * so a reader of the PRO list sees one statistics line and not a basic one followed by its
 * superset.
 */
const STATS_BASIC = 'Statistiques basiques de tes publications';
/**
 * PRO only. BUSINESS and BRAND do not repeat it; their STATS_EXPORT line restates the advanced
 * statistics and adds the export. If the details named here change, check that the shorter wording
 * there still covers them.
 */
const STATS_ADVANCED = 'Statistiques avancées : portée, villes, publications phares';
/**
 * Used by BUSINESS and BRAND in place of STATS_ADVANCED. BRAND then appends its own lines: one for
 * a Page without a shop, two for a Page with one. The suffix closes the whole sentence, so once
 * the export ships, edit this text and the identical statsAdvancedExport labels under plans
 * together.
 */
const STATS_EXPORT = 'Statistiques avancées + export (Bientôt)';
/**
 * First automation line of PRO, BUSINESS and BRAND, and the only one PRO has. The scheduling
 * labels under plans hold the same text as separate literals, and the automation section title
 * carries its own (Bientôt), so a launch touches all of these strings.
 */
const SCHEDULING = 'Programmation de publications (Bientôt)';
/**
 * Added after SCHEDULING for BUSINESS and BRAND, which is what sets their automation list apart
 * from the one PRO shows. FREE has no automation key at all, rather than an empty list.
 */
const AUTO_REPLIES = 'Réponses automatiques aux messages (Bientôt)';
/**
 * One fixed sentence for PRO, BUSINESS and BRAND. It has no placeholder, so the three tiers cannot
 * show different allowances through it; a figure that varies by plan would need one string per
 * tier. The coming-soon mark sits in the aiAssistant section title and not here.
 */
const ASSISTANT = 'Assistant beauté IA pour tes client·es — ... / mois';
/**
 * Shared by BUSINESS and BRAND as their whole ads list. Like ASSISTANT it has no placeholder, so
 * both tiers show the same amount, whereas plans.featureLabels keeps two separate adCredits keys.
 * The (Bientôt) for this benefit is in the ads section title.
 */
const AD_CREDITS = '~... FCFA de crédits pub offerts';
/**
 * BUSINESS and BRAND only. The paid personal profile uses the support section too, but with its
 * own literal, Assistance prioritaire, so editing this constant leaves profiles untouched. PRO has
 * no support key.
 */
const DEDICATED = 'Assistance dédiée';
/**
 * Only in pageShop, for its three paid tiers; pageNoShop has no shop key. The same sentence serves
 * PRO, BUSINESS and BRAND, so it says larger without a number and leaves exact limits to the
 * catalogProducts and catalogRanges labels, which receive a count.
 */
const BIGGER_CATALOG = 'Un catalogue plus grand, avec plus de gammes';
/**
 * Follows BIGGER_CATALOG in the same three shop lists. It covers two quotas, promo codes and Codes
 * Follow, so it holds only while a paid tier raises both of them above FREE.
 */
const MORE_CODES = 'Plus de codes promo et de Codes Follow';

/**
 * The constants above must stay above: this literal reads them while the module loads, and a const
 * read before its declaration throws. Each tier under tierBenefits is a full list, not an addition
 * to the tier below, and its keys must match premiumBenefits.sections, which holds the titles.
 * BADGE is one array shared by six tiers, so changing it in place alters them all. Keys ending in
 * _one and _other are i18next plural forms requested by their base name: creditsBalance with count
 * 5 gives "5 crédits restants", while 0 and 1 both take the French singular, "0 crédit restant".
 */
export default {
  cancel: {
    topBarTitle: "Résilier l'abonnement",
    warning:
      'En résiliant, tu repasses immédiatement en formule Gratuite : perte immédiate du badge, des avantages et des limites liées à ta formule actuelle.',
    resumesWarning:
      "En résiliant, tu perds immédiatement cette formule et tu retrouves {{plan}}, déjà payée, pour le temps qu'il en restait.",
    startButton: 'Résilier mon abonnement',
    confirmPrompt: 'Confirmes-tu la résiliation ? Cette action est immédiate.',
    confirmButton: 'Oui, résilier',
    keepButton: 'Garder mon abonnement',
  },
  plans: {
    topBarTitle: 'Formules',
    visaLabel: 'Visa',
    comingSoonBadge: 'Bientôt',
    recommendedRibbon: 'Recommandé',
    currentRibbon: 'Formule actuelle',
    currencyPerMonth: 'FCFA/mois',
    chooseSectionTitle: 'Choisis ta formule',
    chooseSectionSubtitle: 'Tout commence par un abonnement',
    ctaStayFree: 'Rester en Gratuit',
    ctaChoose: 'Choisir {{plan}}',
    footnote:
      "Prix indicatifs en FCFA, hors taxes éventuelles. Changer de formule ou résilier ne prend qu'un instant.",
    reasonScanner: 'Vous venez du Scanner : il est réservé aux formules payantes.',
    reasonPageLimit: 'Tu as atteint la limite de Pages de ton palier actuel.',
    reasonFollowCodeLimit:
      'Ton nombre de Codes Follow dépend de ta formule : compare-les sur les cartes ci-dessous.',
    reasonPremiumExpired:
      "Cet abonnement Premium n'est plus actif — choisis une formule pour en profiter à nouveau.",
    reasonSearchAdvanced:
      '« Recherche+ Bêta » (filtres avancés) est réservée aux formules payantes.',
    previewLabel: 'Voici comment on te trouve dans les recherches',
    previewCaption: "Aperçu : comment {{name}} apparaît dans l'App",
    reasonPromoCodeLimit:
      'Ton nombre de codes promo dépend de ta formule : compare-les sur les cartes ci-dessous.',
    reasonCatalogLimit:
      'Ton nombre de produits et de gammes dépend de ta formule : compare-les sur les cartes ci-dessous.',
    reasonTeamQuotaLimit:
      "Ton nombre d'administrateurs·rices d'équipe dépend de ta formule : compare-les sur les cartes ci-dessous.",
    page: {
      kickerFallback: 'Ta boutique',
      kickerSuffix: 'Boutique',
      headline: "Apparaissez partout où vos clients vous cherchent dans l'App.",
      proofValue: '{{count}} vues au total',
      proofLine: 'Avec le badge, on vous reconnaît au premier regard.',
      bodyBefore:
        'Dès la première semaine, Grâce a vu dans les chiffres de sa Page vérifiée nettement plus de clics et de messages sur son lien partagé qu’avec une Page sans badge. ',
      bodyStrong: 'La preuve convertit, pas la promesse.',
      heroCta: 'Débloquer le badge et les outils Premium',
      trustNote: 'Vérification KYC gratuite requise · paiement Mobile Money',
      tiers: {
        FREE: { name: 'Gratuit', tagline: 'Pour démarrer et tester la plateforme.' },
        PRO: { name: 'Pro', tagline: 'Le badge, la confiance, les premiers outils.' },
        BUSINESS: { name: 'Business', tagline: 'Pour une boutique qui tourne à plein régime.' },
        BRAND: { name: 'Marque', tagline: 'Pour une marque établie, à grande échelle.' },
      },
      featureLabels: {
        statsBasic: 'Statistiques basiques',
        badge: 'Badge de vérification',
        scheduling: 'Programmation de publications (Bientôt)',
        statsAdvanced: 'Statistiques avancées',
        aiAssistant50: 'Assistant beauté IA (Bientôt) — ... / mois',
        statsAdvancedExport: 'Statistiques avancées + export (Bientôt)',
        autoReplies: 'Réponses automatiques',
        aiAssistant200: 'Assistant beauté IA (Bientôt) — ... / mois',
        adCredits5000: '~... FCFA de crédits pub offerts',
        marketInsights: 'Insights marché',
        adCredits25000: '~... FCFA de crédits pub offerts',
        dedicatedSupport: 'Assistance dédiée',
        catalogProducts_one: '{{count, number}} produit au catalogue',
        catalogProducts_other: '{{count, number}} produits au catalogue',
        catalogRanges_one: '{{count, number}} gamme',
        catalogRanges_other: '{{count, number}} gammes',
        catalogRangesUnlimited: 'Gammes illimitées',
        promoCodes_one: '{{count}} code promo',
        promoCodes_other: '{{count}} codes promo',
        followCodes_one: '{{count}} Code Follow',
        followCodes_other: '{{count}} Codes Follow',
        teamAdmins_one: '{{count, number}} administrateur·rice',
        teamAdmins_other: '{{count, number}} administrateurs·rices',
        teamAdminsUnlimited: 'Administrateurs·rices illimité·es',
      },
    },
    pageNoShop: {
      kickerFallback: 'Votre Page',
      kickerSuffix: 'Page',
      headline:
        'Vos client·es et partenaires vous cherchent — sans badge, ils tombent sur une autre Page avant la vôtre.',
      bodyBefore:
        'Dès la première semaine, Prisca a vu dans les chiffres de sa Page vérifiée nettement plus de messages et de demandes de contact qu’avec une Page sans badge. ',
      bodyStrong: 'La preuve convertit, pas la promesse.',
      heroCta: 'Débloquer le badge et les outils Premium',
      trustNote: 'Vérification KYC requise · paiement Mobile Money',
      tiers: {
        FREE: { name: 'Gratuit', tagline: 'Pour démarrer et tester la plateforme.' },
        PRO: { name: 'Pro', tagline: 'Le badge, la confiance, les premiers outils.' },
        BUSINESS: {
          name: 'Business',
          tagline: 'Pour une présence professionnelle à plein régime.',
        },
        BRAND: { name: 'Marque', tagline: 'Pour une présence établie, à grande échelle.' },
      },
      featureLabels: {
        dirListing: "Présence dans l'annuaire (Bientôt)",
        statsBasic: 'Statistiques basiques',
        badge: 'Badge de vérification',
        scheduling: 'Programmation de publications (Bientôt)',
        dirPriority: 'Position prioritaire dans les résultats',
        statsAdvanced: 'Statistiques avancées',
        aiAssistant50: 'Assistant beauté IA (Bientôt) — ... / mois',
        proPlusDirectoryTop: "Tout Pro + visibilité maximale dans l'annuaire (Bientôt)",
        statsAdvancedExport: 'Statistiques avancées + export (Bientôt)',
        autoReplies: 'Réponses automatiques',
        aiAssistant200: 'Assistant beauté IA (Bientôt) — ... / mois',
        adCredits5000: '~... FCFA de crédits pub offerts',
        businessUnlimited: 'Tout Business, sans limites',
        marketInsights: 'Insights marché et opportunités de marques',
        adCredits25000: '~... FCFA de crédits pub offerts',
        dedicatedSupport: 'Assistance dédiée',
        followCodes_one: '{{count}} Code Follow',
        followCodes_other: '{{count}} Codes Follow',
        teamAdmins_one: '{{count, number}} administrateur·rice',
        teamAdmins_other: '{{count, number}} administrateurs·rices',
        teamAdminsUnlimited: 'Administrateurs·rices illimité·es',
      },
    },
    profile: {
      kickerFallback: 'Ton profil',
      kickerSuffix: 'Profil',
      headline: "Un produit dangereux ne prévient jamais avant d'abîmer votre peau.",
      bodyBefore: 'Des produits éclaircissants dangereux circulent largement sur ce marché. Le ',
      bodyStrong: 'Scanner Premium',
      bodyAfter:
        " vérifie l'authenticité d'un produit et analyse votre peau en quelques secondes — avant l'achat, pas après les dégâts.",
      scannerTitle: 'Vérification produit + analyse de peau',
      scannerLine: "Résultat en quelques secondes, jusqu'à 6 photos par analyse.",
      heroCta: 'Activer le Scanner Premium',
      trustNote: 'Paiement Mobile Money',
      benefitsTitle: 'Ce que débloque Premium',
      benefits: {
        scannerProduct: {
          title: "Vérification d'authenticité produit",
          body: 'Sachez si ce que vous avez acheté est vraiment ce que vous croyez — pas une contrefaçon.',
        },
        scannerSkin: {
          title: 'Analyse de peau personnalisée',
          body: 'Des conseils adaptés à votre peau, pas une routine générique trouvée en ligne.',
        },
        badge: {
          title: 'Badge Premium',
          body: 'Votre profil inspire confiance, et vos publications aussi.',
        },
        prioritySupport: {
          title: 'Assistance prioritaire',
          body: 'Une question, une réponse rapide — avant tout le monde.',
        },
      },
      tiers: {
        FREE: { name: 'Gratuit', tagline: 'Découvrir, publier, acheter en toute confiance.' },
        PREMIUM: { name: 'Premium', tagline: 'La sécurité du Scanner, la confiance du badge.' },
      },
      featureLabels: {
        coreAccess: 'Fil, recherche, messagerie',
        scannerProduct: 'Vérification produit (Scanner)',
        scannerSkin: 'Analyse de peau (Scanner)',
        badge: 'Badge Premium',
        prioritySupport: 'Assistance prioritaire',
      },
    },
  },
  premiumBenefits: {
    profileTitle: 'Ton Profil est Premium',
    profileSubtitle: "Merci d'avoir activé Premium ! Voici tout ce que ça débloque.",
    pageTitle: 'Cette Page est Premium',
    pageSubtitle: "Merci d'avoir activé Premium sur cette Page ! Voici tout ce que ça débloque.",
    sections: {
      badge: {
        title: 'Badge & confiance',
        description: 'Un badge à côté de votre nom, signe immédiat de vérification.',
      },
      visibility: {
        title: 'Visibilité & découverte',
        description: 'Être trouvé avant les autres dans les résultats de recherche.',
      },
      shop: {
        title: 'Boutique & catalogue',
        description: 'Plus de produits, une boutique qui grandit avec vous.',
      },
      team: {
        title: 'Équipe & gestion',
        description:
          'Déléguez la gestion de votre Page à votre équipe, sans partager votre compte.',
      },
      stats: {
        title: 'Statistiques & données',
        description: "Comprenez qui s'intéresse à vous, et pourquoi.",
      },
      automation: {
        title: 'Automatisation (Bientôt)',
        description: 'Gagnez du temps sur les tâches répétitives.',
      },
      aiAssistant: {
        title: 'Assistant beauté IA (Bientôt)',
        description:
          'Un assistant IA qui répond aux questions beauté de vos client·es à votre place.',
      },
      ads: {
        title: 'Publicité & croissance (Bientôt)',
        description: 'Des crédits publicitaires offerts pour accélérer votre croissance.',
      },
      scanner: {
        title: 'Scanner — sécurité produit',
        description: "Vérifiez avant d'acheter, pas après les dégâts.",
      },
      support: {
        title: 'Assistance',
        description: 'Une aide plus rapide quand vous en avez besoin.',
      },
    },
    tierBenefits: {
      profile: {
        FREE: {},
        PREMIUM: {
          badge: ['Le badge Premium à côté de ton nom', 'Tes publications inspirent confiance'],
          scanner: [
            "Vérification d'authenticité produit, jusqu'à 6 photos",
            'Analyse de peau personnalisée',
            'Résultats en quelques secondes',
          ],
          support: ['Assistance prioritaire'],
        },
      },
      pageNoShop: {
        FREE: { visibility: [DIRECTORY], stats: [STATS_BASIC], team: [ROLES] },
        PRO: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_PRIORITY],
          team: [BIGGER_TEAM, ROLES],
          stats: [STATS_ADVANCED],
          automation: [SCHEDULING],
          aiAssistant: [ASSISTANT],
        },
        BUSINESS: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_TOP],
          team: [BIG_TEAM, ROLES],
          stats: [STATS_EXPORT],
          automation: [SCHEDULING, AUTO_REPLIES],
          aiAssistant: [ASSISTANT],
          ads: [AD_CREDITS],
          support: [DEDICATED],
        },
        BRAND: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_TOP],
          team: [UNLIMITED_TEAM, ROLES],
          stats: [STATS_EXPORT, 'Insights marché et opportunités de marques'],
          automation: [SCHEDULING, AUTO_REPLIES],
          aiAssistant: [ASSISTANT],
          ads: [AD_CREDITS],
          support: [DEDICATED],
        },
      },
      pageShop: {
        FREE: {
          visibility: [DIRECTORY],
          shop: ['Une boutique avec ses produits, ses gammes et ses codes'],
          stats: [STATS_BASIC],
          team: [ROLES],
        },
        PRO: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_PRIORITY],
          shop: [BIGGER_CATALOG, MORE_CODES],
          team: [BIGGER_TEAM, ROLES],
          stats: [STATS_ADVANCED],
          automation: [SCHEDULING],
          aiAssistant: [ASSISTANT],
        },
        BUSINESS: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_TOP],
          shop: [BIGGER_CATALOG, MORE_CODES],
          team: [BIG_TEAM, ROLES],
          stats: [STATS_EXPORT],
          automation: [SCHEDULING, AUTO_REPLIES],
          aiAssistant: [ASSISTANT],
          ads: [AD_CREDITS],
          support: [DEDICATED],
        },
        BRAND: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_TOP],
          shop: [
            BIGGER_CATALOG,
            MORE_CODES,
            'RO Rededuze : qui consulte vos fiches produit, qui les met en favoris ou au panier',
          ],
          team: [UNLIMITED_TEAM, ROLES],
          stats: [
            STATS_EXPORT,
            'Suivi en temps réel des vues produit, ajouts au panier, mises en favoris',
            'Insights marché',
          ],
          automation: [SCHEDULING, AUTO_REPLIES],
          aiAssistant: [ASSISTANT],
          ads: [AD_CREDITS],
          support: [DEDICATED],
        },
      },
    },
  },
  credits: {
    screenTitle: 'Crédits Scanner',
    packsTitle: 'Acheter des crédits',
    packsHint:
      "Utilisables pour la vérification d'authenticité produit et l'analyse de peau, en plus du crédit offert par ta formule.",
    noPacks: 'Aucun pack disponible pour le moment.',
    packCredits_one: '{{count}} crédit',
    packCredits_other: '{{count}} crédits',
    packPrice: '{{amount}} FCFA',
    buyButton_one: 'Acheter — {{count}} crédit',
    buyButton_other: 'Acheter — {{count}} crédits',
    freeWarningTitle: 'Aucun abonnement en cours',
    freeWarningText:
      "Le Scanner est réservé aux formules payantes — avant d'acheter des crédits, assure-toi d'avoir un abonnement en cours, sinon tu ne pourras pas les utiliser.",
  },
  subscription: {
    topBarTitle: 'Mon abonnement',
    startDateLabel: 'Date de début',
    endDateLabel: 'Date de fin',
    noDate: '—',
    freeHint: "Formule Gratuite — sans date d'expiration.",
    noActiveRecordHint: 'Aucune date enregistrée pour cette formule.',
    payButton: 'Payer',
    changePlanButton: 'Changer de formule',
    cancelButton: 'Annuler',
    creditsLabel: 'Crédits Scanner',
    creditsLoading: '…',
    creditsBalance_one: '{{count}} crédit restant',
    creditsBalance_other: '{{count}} crédits restants',
    creditsRenewsAt: 'Renouvellement le {{date}}',
    buyCreditsButton: 'Acheter des crédits',
    buyCreditsDisabledHint:
      'Réservé aux formules payantes — sans abonnement, les crédits achetés resteraient inutilisables.',
    paymentMethodLabel: 'Moyen de paiement',
    paymentMethodValues: { MOBILE_MONEY: 'Mobile Money', CARD: 'Carte bancaire' },
    paymentMethodHints: {
      MOBILE_MONEY:
        "Le renouvellement n'est pas automatique — une revalidation manuelle sera nécessaire à l'échéance.",
      CARD: 'Renouvellement automatique réel, sans revalidation manuelle.',
    },
    paymentMethodCurrentBadge: 'En cours',
    benefitsTitle: 'Les avantages',
  },
  scanPass: {
    summaryTitle: '{{action}} · {{quality}}',
    summaryHint:
      "Un seul scan, payé maintenant. L'analyse se lance dès que ton opérateur confirme le paiement.",
    validity_one: 'Valable {{count}} jour après l’achat.',
    validity_other: 'Valable {{count}} jours après l’achat.',
    actions: {
      SKIN_ANALYSIS: 'Analyse de peau',
      PRODUCT_AUTHENTICITY: 'Vérification de produit',
    },
  },
};
