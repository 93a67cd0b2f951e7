/** Subscriptions, prices and app versions. */
export default {
  subscriptions: {
    scopeNote:
      "Les paiements par Mobile Money arrivent ici d'eux-mêmes. Le palier d'une Page ou d'un Profil peut aussi être attribué à la main.",
    toCheck: {
      title: 'Paiements à traiter',
      hint: "De l'argent arrivé sans rien donner en échange, à rembourser, puis des formules demandées à l'équipe.",
      awaitsStaff: 'Demande la formule {{plan}} : {{price}} FCFA pour un mois',
      give: {
        button: 'Activer un mois',
        done: 'Activé pour un mois',
        question:
          'Activer la formule {{plan}} pour un mois ? Elle comptera comme payée : {{price}} FCFA.',
        confirm: 'Activer',
      },
      refund: {
        button: 'Marquer comme remboursé',
        done: 'Remboursé',
        question: 'As-tu bien remboursé les {{paid}} FCFA ? Ce paiement quittera la liste.',
        confirm: 'Remboursé',
      },
      planGiven: "{{paid}} FCFA reçus après le don d'une formule sans fin",
      planBought: '{{paid}} FCFA reçus pour {{plan}}, après une autre formule',
      tooLittle: '{{paid}} FCFA reçus sur {{price}}',
      buyerGone: '{{paid}} FCFA reçus pour une Page ou un compte supprimé',
      unknownBuyer: 'Compte supprimé',
      reference: 'Référence {{id}} · {{date}}',
      showAll: 'Tout afficher ({{count}})',
    },
    pagesTab: 'Pages',
    profilesTab: 'Profils',
    pages: {
      searchPlaceholder: 'Rechercher une Page (nom, identifiant)…',
      empty: 'Aucune Page trouvée.',
      premiumSectionTitle: 'Pages Premium',
      premiumEmpty: "Aucune Page Premium pour l'instant.",
    },
    profiles: {
      searchPlaceholder: 'Rechercher un Profil (nom, identifiant)…',
      empty: 'Aucun Profil trouvé.',
      premiumSectionTitle: 'Profils Premium',
      premiumEmpty: "Aucun Profil Premium pour l'instant.",
    },
  },
  pricing: {
    plansTitle: 'Prix des abonnements',
    plansHint:
      'Prix mensuel de chaque formule, en FCFA — validé et appliqué par le serveur, plus jamais écrit en dur.',
    costsTitle: 'Coût par action Scanner',
    costsHint:
      "Combien de crédits chaque action débite du solde de la Page/du Profil, par niveau de qualité (Go, Go++, Go Deep) — les deux actions utilisent réellement un modèle différent selon le niveau choisi (voir la carte de l'agent ci-dessous pour régler les modèles).",
    actionLabels: {
      PRODUCT_AUTHENTICITY: "Vérification d'authenticité produit",
      SKIN_ANALYSIS: 'Analyse de peau',
    },
    qualityLabels: {
      GO: 'Go (économique)',
      GO_PLUS: 'Go++ (précis)',
      GO_DEEP: 'Go Deep (analyse la plus poussée)',
    },
    packsTitle: 'Packs de crédits achetables',
    packsHint:
      "Les packs proposés à l'achat, au-delà du crédit offert par la formule. Désactiver un pack le retire de la vente sans le supprimer.",
    packActive: 'En vente',
    packInactive: 'Retiré de la vente',
    packActiveLabel: 'Pack {{code}} en vente',
    creditsLabel: 'Crédits',
    priceLabel: 'Prix (FCFA)',
    codeLabel: 'Code',
    newPackTitle: 'Nouveau pack',
    newPackCodePlaceholder: 'CODE_MAJUSCULE',
    createButton: 'Créer le pack',
    valueLabel: 'Valeur pour {{label}}',
    saveSuccess: "Enregistré : la valeur s'applique déjà sur le serveur.",
    saveError: "Impossible d'enregistrer. Réessaie dans un instant.",
    failureBrakeTitle: 'Blocage après des analyses ratées',
    failureBrakeHint:
      "Quand une analyse du Scanner n'aboutit pas, rien n'est facturé à la personne, mais l'appel à l'IA nous coûte. Ce blocage empêche un même compte de relancer en boucle. Il ne concerne que le compte qui a échoué, jamais les autres.",
    failureBrakeIntro:
      "Un compte est bloqué quand il atteint le nombre d'échecs pendant la durée choisie, ou le plafond du jour. Une analyse réussie efface son essai.",
    failureBrakeLowerWarning:
      "Des valeurs plus basses bloquent plus vite les personnes dont l'analyse échoue (photo floue, panne du service d'analyse).",
    failureBrakeSaveSuccess: "Réglage enregistré : il s'applique dès la prochaine analyse.",
    maxPhotosTitle: 'Nombre de photos du Scanner',
    maxPhotosHint:
      "Combien de photos une personne peut ajouter à une vérification de produit et à une analyse de peau. Le serveur revalide toujours cette limite, même en cas d'appel direct hors de l'application.",
    maxPhotosIntro:
      "Une limite pour la vérification de produit, une autre pour l'analyse de peau. L'écran de capture affiche ce chiffre à la personne.",
    maxPhotosLowerWarning:
      "Baisser cette limite n'affecte que les prochains scans — les scans déjà enregistrés gardent leurs photos.",
    maxPhotosSaveSuccess: "Limite enregistrée : elle s'applique dès le prochain scan.",
    maxPhotosSaveError: "Impossible d'enregistrer la limite. Réessaie dans un instant.",
    networkRatesTitle: 'Tarifs réseaux Mobile Money (SasPay)',
    networkRatesHint:
      "Synchronisés automatiquement une fois par jour depuis SasPay — jamais saisis à la main. Les frais ne modifient jamais le prix facturé : {{brandName}} les prend en charge intégralement (voir l'écran de paiement).",
    networkRatesResyncButton: 'Resynchroniser maintenant',
    networkRatesResyncing: 'Synchronisation…',
    networkRatesResyncSuccess: 'Synchronisation réussie.',
    networkRatesResyncError: 'Échec de la synchronisation. Réessaie dans quelques minutes.',
    networkRatesLastSync: 'Dernière synchronisation : {{when}}',
    networkRatesNever: 'jamais',
    networkRatesStatusFailed: ' (échec : {{error}})',
    networkRatesCount: '{{count}} réseau(x) suivi(s)',
    networkRatesUnavailableBadge: 'Indisponible',
    networkRatesOtpBadge: 'OTP requis',
    networkRatesEmpty: "Aucun tarif synchronisé pour l'instant.",
    payPerUseTitle: "Paiement à l'utilisation",
    payPerUseHint:
      "Prix d'UN scan payé directement par Mobile Money, sans abonnement, pour chaque type de scan et chaque niveau. Un niveau désactivé ne se paie pas à l'unité. Un scan payé ne sert qu'à ce type de scan et à ce niveau : il ne donne jamais de crédits. Minimum 250 FCFA : le client paie exactement ce prix, frais de l’opérateur compris (déduits de ce que reçoit la marque).",
    payPerUseActive: 'Proposé',
    payPerUseInactive: 'Non proposé',
    payPerUseActiveLabel: '{{action}} · {{quality}} proposé à l’unité',
    payPerUsePriceLabel: 'Prix (FCFA)',
    payPerUseNotOfferedHint:
      "Prix enregistré mais pas proposé : les utilisateurs ne voient pas encore ce paiement. Touche « Non proposé » pour l'activer, puis enregistre.",
    assistantTitle: 'Assistant beauté',
    assistantHint:
      'Chaque question est un appel à l’IA payé par la plateforme. Questions incluses par formule : « Limites par formule » (Assistant beauté). Sans abonnement, ou au-delà, la personne achète des packs ci-dessous. Le plafond de coût journalier de l’agent (Agents IA, AGENT-016) reste le dernier garde-fou ; le prompt de départ se règle dans « Versions d’invites ».',
    assistantIntro:
      'Durée de validité des packs achetés, avec et sans abonnement, appliquée par le serveur au moment où le paiement est confirmé. Elle est affichée à la personne avant de payer.',
    scanPassValidityTitle: 'Validité d’un scan payé',
    scanPassValidityHint:
      'Un scan payé à l’unité et pas encore utilisé expire après ce délai. Les scans payés achetés avant la mise en place de cette durée restent sans limite.',
    validityIntro:
      'Durée appliquée par le serveur au moment où le paiement est confirmé, selon que le Profil ou la Page a un abonnement payant. Elle est affichée à la personne avant de payer.',
    validityLowerWarning:
      'Raccourcir la durée ne concerne que les prochains achats : les achats déjà faits gardent leur date d’expiration.',
    validitySaveSuccess: 'Durée de validité enregistrée.',
    assistantLowerWarning:
      'Raccourcir la validité ne concerne que les prochains achats : les packs déjà achetés gardent leur date d’expiration.',
    assistantSaveSuccess: 'Validité des packs enregistrée.',
    assistantSaveError: 'Impossible d’enregistrer la limite. Réessaie dans un instant.',
    assistantLevelsTitle: 'Niveau du modèle par formule',
    assistantLevelsHint:
      'Niveau utilisé pour les questions incluses dans chaque formule. Les modèles derrière Go, Go++ et Go Deep se règlent dans Agents IA (AGENT-016).',
    assistantProfileTier: 'Profil {{tier}}',
    assistantPageTier: 'Page {{tier}}',
    assistantLevelFor: 'Niveau de la formule {{tier}}',
    assistantPacksTitle: 'Packs de questions',
    assistantPacksHint:
      'Vendus à tous (avec ou sans abonnement) par Mobile Money. Le client paie exactement le prix affiché, frais de l’opérateur compris (minimum 250 FCFA). Un pack retiré de la vente reste utilisable par ceux qui l’ont déjà acheté.',
    assistantPackQuestions: 'Questions',
    assistantPackLevel: 'Niveau du pack',
    assistantPackCreate: 'Créer le pack',
    assistantPackCodePlaceholder: 'CODE_DU_PACK',
  },
  appVersion: {
    intro:
      "Force la mise à jour des applications trop anciennes. En dessous du minimum, l'app affiche « mise à jour nécessaire » à la place de l'écran normal, même avant la connexion ; sous la dernière version publiée, elle propose seulement de mettre à jour. Ce n'est pas une protection des données (elle reste côté serveur pour toutes les versions) : c'est le moyen de forcer quelqu'un qui garde une vieille version quand une évolution la rend inutilisable. En cas de doute (réseau coupé), l'app n'est jamais bloquée.",
    platforms: {
      ios: 'iOS',
      android: 'Android',
      web: 'Web',
    },
    min: {
      title: 'Version minimale',
      description: "En dessous : mise à jour obligatoire, l'app est bloquée.",
      label: 'Version minimale {{platform}}',
    },
    latest: {
      title: 'Dernière version publiée',
      description:
        'En dessous : simple invitation à mettre à jour. Le minimum ne peut pas la dépasser.',
      label: 'Dernière version publiée {{platform}}',
    },
    url: {
      title: 'Adresse de la boutique',
      description:
        "Où le bouton « Mettre à jour » envoie l'utilisateur — Google Play ou App Store uniquement.",
      label: 'Adresse de la boutique {{platform}}',
    },
    formatError: 'Format attendu : 1.2.3 (trois nombres séparés par des points).',
    orderError: 'Le minimum ne peut pas dépasser la dernière version publiée.',
    urlError: 'Adresse invalide : uniquement une page https Google Play ou App Store.',
    lockoutError:
      'Cette console est en version {{version}} : un minimum plus élevé la bloquerait aussi. Ouvre-la d’abord dans la nouvelle version.',
    raiseWarning:
      'Relever le minimum à {{version}} bloque immédiatement toutes les applications en dessous, à leur prochaine vérification. Vérifie que cette version est bien publiée dans les boutiques.',
    saveSuccess:
      'Politique enregistrée : les applications la lisent dès leur prochaine vérification.',
    saveError: "Impossible d'enregistrer la politique. Réessaie dans un instant.",
    loadError: 'Impossible de charger la politique de version. Vérifie ta connexion.',
  },
};
