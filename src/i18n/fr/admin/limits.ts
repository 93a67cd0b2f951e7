/** What each plan allows, and the settings of the whole platform. */
export default {
  tierLimits: {
    scopeNote:
      'Les limites ci-dessous sont appliquées par le serveur : les modifier ne demande aucun déploiement et prend effet immédiatement.',
    loadError: 'Impossible de charger les limites. Vérifie ta connexion.',
    retry: 'Réessayer',
    empty: 'Aucune limite dans cette section pour le moment.',
    sections: {
      PROMO_CODE: 'Code promo',
      FOLLOW_CODE: 'Code Follow',
      PROFILE_PAGES: 'Pages par profil',
      CATALOG: 'Catalogue',
      TEAM: 'Équipe',
      SCANNER_CREDITS: 'Crédits Scanner',
      PRODUCT_IMPORT: 'Remplissage IA des produits',
      BEAUTY_ASSISTANT: 'Assistant beauté',
    },
    scope: {
      PAGE: 'Pages',
      PROFILE: 'Profils',
    },
    tiers: {
      FREE: 'Gratuite',
      PRO: 'Pro',
      BUSINESS: 'Business',
      BRAND: 'Marque',
      PREMIUM: 'Premium',
    },
    limits: {
      PROMO_CODES: {
        title: 'Nombre de codes promo',
        description:
          'Combien de codes promo une Page peut avoir en même temps selon sa formule (actifs ou en pause). Les codes expirés ne comptent pas.',
      },
      FOLLOW_CODES: {
        title: 'Nombre de Codes Follow',
        description:
          'Combien de Codes Follow une Page peut avoir en même temps selon sa formule (actifs ou en pause). Baisser la limite suspend aussitôt les plus récents ; la remonter les réactive.',
      },
      PAGES_PER_PROFILE: {
        title: 'Nombre de Pages par profil',
        description:
          "Combien de Pages un Profil peut gérer (créées OU rejointes sur invitation) selon sa formule : Gratuite ou Premium. Cette limite décide aussi de la visibilité des Pages : celles au-delà de la limite, les plus récentes d'abord, deviennent invisibles pour les autres et ne peuvent plus publier ni interagir.",
        lowerWarning:
          "Baisser cette limite s'applique immédiatement à tous les profils de cette formule : leurs Pages les plus récentes au-delà de la nouvelle limite deviennent invisibles pour les autres et leurs équipes ne peuvent plus y agir ; la création ou l'acceptation d'une nouvelle Page est refusée. Elles redeviennent actives dès que la limite remonte ou qu'une place se libère ; rien n'est supprimé.",
      },
      CATALOG_PRODUCTS: {
        title: 'Nombre de produits au catalogue',
        description:
          'Combien de produits une Page peut publier en même temps selon sa formule. Les produits supprimés ne comptent pas.',
        lowerWarning:
          "Baisser cette limite ne masque et ne supprime aucun produit déjà publié : seule la création d'un nouveau produit est refusée, tant que la Page en compte autant ou plus que la nouvelle limite. Elle redevient possible dès que la limite remonte ou qu'un produit est supprimé.",
      },
      CATALOG_RANGES: {
        title: 'Nombre de gammes',
        description:
          'Combien de gammes une Page peut publier en même temps selon sa formule. Les gammes supprimées ne comptent pas. La valeur maximale se lit « illimité ».',
        lowerWarning:
          "Baisser cette limite ne masque et ne supprime aucune gamme déjà publiée : seule la création d'une nouvelle gamme est refusée, tant que la Page en compte autant ou plus que la nouvelle limite. Elle redevient possible dès que la limite remonte ou qu'une gamme est supprimée.",
      },
      PAGE_ADMINS: {
        title: "Nombre d'administrateurs·rices par Page",
        description:
          "Combien de membres d'équipe une Page peut avoir selon sa formule — le/la propriétaire (OWNER) compte toujours pour 1, une invitation encore en attente compte aussi. La valeur maximale se lit « illimité ».",
        lowerWarning:
          "Baisser cette limite suspend aussitôt les membres les plus récents au-delà de la nouvelle limite (jamais le/la propriétaire) : ils perdent immédiatement tout droit d'agir au nom de la Page, sans être retirés de l'équipe. Ils redeviennent actifs dès que la limite remonte ou qu'une place se libère ; rien n'est supprimé.",
      },
      SCANNER_CREDITS_PAGE: {
        title: 'Crédits Scanner offerts (Page)',
        description:
          "Combien de crédits une Page reçoit à chaque renouvellement mensuel, selon sa formule — utilisables pour la vérification d'authenticité produit et l'analyse de peau. Le solde est REMIS à cette valeur à chaque renouvellement, jamais cumulé. Le coût par action et les packs achetables se règlent dans l'onglet Tarifs.",
        lowerWarning:
          "Baisser cette limite ne retire aucun crédit déjà accordé : elle ne s'applique qu'au PROCHAIN renouvellement mensuel de chaque Page de cette formule.",
      },
      SCANNER_CREDITS_PROFILE: {
        title: 'Crédits Scanner offerts (Profil)',
        description:
          'Combien de crédits un Profil reçoit à chaque renouvellement mensuel, selon sa formule (Gratuite/Premium). Même mécanique que la version Page.',
        lowerWarning:
          "Baisser cette limite ne retire aucun crédit déjà accordé : elle ne s'applique qu'au PROCHAIN renouvellement mensuel de chaque Profil de cette formule.",
      },
      PRODUCT_IMPORT_PER_MONTH: {
        title: 'Remplissages IA de fiches produit par mois (Page)',
        description:
          "Combien de fiches produit une Page peut faire remplir automatiquement par l'IA (à partir d'une photo) chaque mois, selon sa formule. Le compteur est REMIS à cette valeur à chaque renouvellement mensuel, jamais cumulé. Un remplissage dont l'IA ne produit rien d'exploitable est rendu à la Page.",
        lowerWarning:
          "Baisser cette limite ne retire aucun remplissage déjà accordé pour la période en cours quand la formule ne change pas : elle s'applique au PROCHAIN renouvellement mensuel. Le changement de formule d'une Page, lui, recalcule aussitôt son solde (nouvelle allocation moins ce qu'elle a déjà utilisé ce mois-ci).",
      },
      ASSISTANT_QUESTIONS_PER_DAY_PROFILE: {
        title: 'Questions incluses par jour à l’assistant (Profil)',
        description:
          'Nombre de questions qu’un Profil abonné peut poser chaque jour à l’assistant beauté, sans rien payer de plus. Remis à zéro chaque jour à minuit (heure de Brazzaville). Gratuite à 0 : un Profil sans abonnement achète des packs de questions.',
        lowerWarning:
          'Baisser cette limite s’applique tout de suite : un Profil qui a déjà posé plus de questions aujourd’hui ne pourra plus en poser avec sa formule avant demain (ses packs achetés restent utilisables).',
      },
      ASSISTANT_QUESTIONS_PER_DAY_PAGE: {
        title: 'Questions incluses par jour à l’assistant (Page)',
        description:
          'Nombre de questions qu’une Page abonnée peut poser chaque jour à l’assistant beauté, sans rien payer de plus. Remis à zéro chaque jour à minuit (heure de Brazzaville). Gratuite à 0 : une Page sans abonnement achète des packs de questions.',
        lowerWarning:
          'Baisser cette limite s’applique tout de suite : une Page qui a déjà posé plus de questions aujourd’hui ne pourra plus en poser avec sa formule avant demain (ses packs achetés restent utilisables).',
      },
    },
    valueLabel: 'Limite pour la formule {{tier}}',
    savedHint: 'Actuellement : {{value}}',
    movedHint: "Changé entre-temps par quelqu'un d'autre : {{value}}",
    factoryHint: 'Usine : {{value}}',
    resetFieldLabel: "Remettre la valeur d'usine de la formule {{tier}}",
    boundsHint:
      "Entre {{min}} et {{max}}. Une formule supérieure ne peut pas avoir moins qu'une formule inférieure.",
    unlimited: 'Illimité',
    unlimitedToggleLabel: 'Illimité pour la formule {{tier}}',
    unlimitedHint:
      '« Illimité » correspond à la valeur maximale ({{max}}) : un plafond technique, jamais atteint en pratique.',
    lowerWarning: {
      PAGE: "Baisser une limite suspend immédiatement, pour toutes les Pages de cette formule, les éléments au-delà de la nouvelle limite. Ils redeviennent actifs dès que la limite remonte ; rien n'est supprimé.",
      PROFILE:
        "Baisser une limite s'applique immédiatement à tous les comptes de cette formule. Elle peut être relevée à tout moment ; rien n'est supprimé.",
    },
    fieldError: {
      INVALID_NUMBER: 'Entre un nombre entier.',
      OUT_OF_BOUNDS: 'Entre {{min}} et {{max}}.',
    },
    orderError: 'La formule {{higher}} ne peut pas avoir moins que la formule {{lower}}.',
    saveButton: 'Enregistrer',
    saving: 'Enregistrement…',
    cancelButton: 'Annuler les modifications',
    factoryButton: "Valeurs d'usine",
    noChanges: 'Aucune modification à enregistrer.',
    saveSuccess: "Limites enregistrées : elles s'appliquent déjà sur le serveur.",
    saveError: "Impossible d'enregistrer les limites. Réessaie dans un instant.",
    updatedAt: 'Dernière modification',
    retention: {
      intro:
        "Durées de conservation des journaux d'évènements de RO Rededuze (visites, paniers, favoris, suggestions d'authenticité). Elles s'appliquent à toute la plateforme, quelle que soit la formule, à chaque purge quotidienne (3 h 30). Les compteurs de vues restent exacts après l'effacement des identités.",
      settings: {
        RT_INSIGHTS_IDENTITY_RETENTION_DAYS: {
          title: "Effacement de l'identité des visiteurs",
          description:
            "Au-delà de cette durée, l'évènement est conservé mais le compte ou la Page qui l'a produit n'est plus enregistré.",
        },
        RT_INSIGHTS_ROW_RETENTION_MONTHS: {
          title: 'Suppression des évènements',
          description:
            "Au-delà de cette durée, l'évènement est supprimé pour de bon : il disparaît de RO Rededuze et des compteurs de vues.",
        },
        SCANNER_AUTHENTICITY_MAX_PHOTOS: {
          title: 'Nombre maximal de photos — vérification de produit',
          description:
            "Nombre de photos qu'une personne peut ajouter à une vérification d'authenticité produit.",
        },
        SCANNER_SKIN_MAX_PHOTOS: {
          title: 'Nombre maximal de photos — analyse de peau',
          description:
            "Nombre de photos qu'une personne peut ajouter à une analyse de peau. Plus de photos donne plus de détails à l'analyse, mais un appel un peu plus long.",
        },
        EMAIL_REVERIFICATION_INTERVAL_DAYS: {
          title: 'Délai avant reconfirmation',
          description:
            "Au-delà de cette durée depuis la dernière preuve de vie de l'e-mail, le compte reçoit une demande de reconfirmation.",
        },
        EMAIL_REVERIFICATION_GRACE_DAYS: {
          title: 'Délai de grâce avant verrouillage',
          description:
            'Temps laissé après la demande de reconfirmation avant que le compte ne soit verrouillé faute de réponse.',
        },
        ASSISTANT_PACK_VALIDITY_DAYS: {
          title: 'Validité d’un pack de questions — avec abonnement',
          description:
            'Durée pendant laquelle les questions achetées restent utilisables quand le Profil ou la Page a un abonnement payant au moment de l’achat. Fixée à l’achat : la modifier ne change pas les packs déjà achetés.',
        },
        ASSISTANT_PACK_VALIDITY_DAYS_NO_SUB: {
          title: 'Validité d’un pack de questions — sans abonnement',
          description:
            'Durée pendant laquelle les questions achetées restent utilisables quand le Profil ou la Page n’a pas d’abonnement payant au moment de l’achat. Fixée à l’achat.',
        },
        SCANNER_FAILURE_MAX_ATTEMPTS: {
          title: 'Échecs avant blocage',
          description:
            "Nombre d'analyses non abouties qu'un même compte peut avoir pendant la durée du blocage avant que la suivante soit refusée. Une analyse réussie ne compte pas.",
        },
        SCANNER_FAILURE_WINDOW_MINUTES: {
          title: 'Durée du blocage',
          description:
            'Fenêtre pendant laquelle les échecs sont comptés. Le compte peut réessayer dès que son plus ancien échec sort de cette fenêtre.',
        },
        SCANNER_FAILURE_MAX_PER_DAY: {
          title: 'Échecs maximum par jour',
          description:
            "Plafond d'analyses non abouties sur 24 heures pour un même compte, quelle que soit la durée du blocage.",
        },
        SCAN_PASS_VALIDITY_DAYS: {
          title: 'Validité d’un scan payé — avec abonnement',
          description:
            'Durée pendant laquelle un scan payé à l’unité peut être utilisé quand le Profil ou la Page a un abonnement payant au moment de l’achat. Fixée à l’achat.',
        },
        SCAN_PASS_VALIDITY_DAYS_NO_SUB: {
          title: 'Validité d’un scan payé — sans abonnement',
          description:
            'Durée pendant laquelle un scan payé à l’unité peut être utilisé quand le Profil ou la Page n’a pas d’abonnement payant au moment de l’achat. Fixée à l’achat.',
        },
        SCAN_GIFT_VALIDITY_DAYS: {
          title: 'Validité d’un scan offert',
          description:
            'Durée pendant laquelle un scan offert par l’équipe peut être utilisé. Fixée au moment du cadeau.',
        },
        EMAIL_DAILY_SEND_CAP: {
          title: 'E-mails envoyés par jour (au plus)',
          description:
            "Nombre maximal d'e-mails envoyés sur 24 heures (annonces et scans offerts). Le fournisseur compte aussi les codes de connexion dans son quota : garde une marge. Au-delà, les e-mails attendent le lendemain ; ils ne sont jamais perdus. 0 met les envois en pause.",
        },
      },
      unit: {
        DAYS: 'jours',
        MONTHS: 'mois',
        PHOTOS: 'photos',
        QUESTIONS: 'questions',
        MINUTES: 'minutes',
        ATTEMPTS: 'échecs',
        EMAILS: 'e-mails',
      },
      boundsHint: 'Entre {{min}} et {{max}} {{unit}}',
      valueLabel: 'Durée : {{title}}',
      resetFieldLabel: "Remettre la valeur d'usine : {{title}}",
      crossError:
        "La suppression des évènements ({{months}} mois ≈ {{days}} jours) ne peut pas arriver avant l'effacement des identités ({{identity}} jours).",
      lowerWarning:
        'Raccourcir une durée est irréversible : à la prochaine purge quotidienne, tout ce qui dépasse la nouvelle durée est effacé (identités) ou supprimé (évènements), même si tu remontes ensuite la valeur.',
      saveSuccess:
        'Durées enregistrées : la purge quotidienne les applique dès son prochain passage.',
      saveError: "Impossible d'enregistrer les durées. Réessaie dans un instant.",
      loadError: 'Impossible de charger les durées de conservation. Vérifie ta connexion.',
    },
  },
};
