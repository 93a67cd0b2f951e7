/** The audit log, the health of the platform, and who may do what with an unconfirmed address. */
export default {
  auditLog: {
    title: "Journal d'audit",
    empty: "Aucune entrée d'audit.",
    occurredOn: 'Survenu le {{date}}',
    actor: 'Auteur : {{actor}}',
    systemActor: 'système',
    target: 'Cible : {{type}} {{id}}',
    loadedCount: '{{count}} entrée(s) chargée(s)',
  },
  rtInsights: {
    comingSoonTitle: 'Bientôt disponible',
    comingSoonBody:
      "Fil d'évènements nominatif des Pages abonnées au palier Marque — qui a vu quoi, qui a scanné quoi — à des fins d'observabilité et de gouvernance de la plateforme.",
  },
  pushHealth: {
    title: 'Santé du dispatch push',
    refresh: 'Actualiser',
    status: {
      healthy: 'Sain',
      degraded: 'Dégradé',
      down: 'En panne',
      notConfigured: 'Non configuré',
    },
    notConfiguredText:
      'Aucune tâche pg_cron « notification-push-dispatch » trouvée. Vérifie la migration 0062_push.',
    neverRun: 'Jamais exécuté',
    neverSucceeded: 'Jamais réussi',
    lastRun: 'Dernier passage',
    lastSuccess: 'Dernier succès',
    consecutiveFailures: 'Échecs consécutifs',
    consecutiveFailuresValue: "{{count}} d'affilée",
    runStatus: {
      succeeded: 'réussi',
      failed: 'échoué',
    },
    vaultHint:
      "En cas de panne, vérifie que les deux secrets job_worker_url et cron_secret existent toujours dans le Vault : une réinitialisation de la base ou la restauration d'une sauvegarde les efface. En local, npm start les recrée.",
  },
  networkHealth: {
    title: 'Santé réseau',
    refresh: 'Actualiser',
    loadError:
      "Impossible de charger les mesures. Vérifie ta connexion et la permission d'observabilité.",
    status: {
      normal: 'Normal',
      degraded: 'Dégradé',
      noData: 'Pas encore de mesure',
    },
    degradedSince: 'Dégradé depuis',
    explain:
      "Chaque appareil remonte, par minute et par route, combien de requêtes ont dû être relancées (la première n'a pas répondu en 1,5 s), combien ont dépassé 3 s et combien ont échoué. Une alerte part quand plus de 15 % des requêtes sont relancées sur 15 minutes, rapportées par au moins 3 appareils.",
    period: {
      1: '1 h',
      24: '24 h',
      168: '7 jours',
    },
    kpi: {
      total: 'Requêtes mesurées',
      stalled: 'Relancées',
      slow: 'Plus de 3 s',
      failed: 'Échecs',
    },
    footnote:
      'Durée moyenne {{avg}} ms · maximum {{max}} ms · {{reporters}} appareil(s) distinct(s)',
    byColo: 'Par point de passage Cloudflare (estimé)',
    coloHint:
      "Estimation : le point de passage qui sert le site à cet appareil (LAD = Luanda, JNB = Johannesburg, FIH = Kinshasa). Il y a de bonnes chances que ce soit aussi celui de l'API, sans certitude.",
    unknownColo: 'Inconnu',
    devices: '{{count}} appareil(s)',
    byPlatform: 'Par plateforme',
    platform: {
      web: 'Web',
      ios: 'iOS',
      android: 'Android',
    },
    topRoutes: 'Routes les plus touchées',
    maxMs: 'max {{max}} ms',
    byHour: 'Évolution par heure (part de requêtes relancées)',
    rowSubtitle: '{{total}} requêtes · {{stalled}} relancées · moyenne {{avg}} ms',
    rowSubtitleShort: '{{total}} requêtes · {{stalled}} relancées',
  },
  securityProbes: {
    title: 'Sondages suspects',
    refresh: 'Actualiser',
    hint: "Comptes dont l'activité récente ressemble à un sondage systématique (accès répétés à des ressources introuvables ou refusées). Un blocage direct par adresse IP n'est pas possible depuis cette application — ouvre la fiche du compte pour décider d'une suspension.",
    empty: 'Aucun sondage suspect détecté récemment.',
    unknownAccount: 'Compte inconnu',
    eventSummary: '{{count}} tentatives en {{minutes}} min',
  },
  emailIntegrity: {
    settingsIntro:
      "Délais du cycle automatique de reconfirmation de l'e-mail (cron quotidien, 4h) — s'appliquent à tous les comptes, quelle que soit la formule.",
    saveSuccess: 'Délais enregistrés : le cron quotidien les applique dès son prochain passage.',
    saveError: "Impossible d'enregistrer les délais. Réessaie dans un instant.",
    settingsLoadError: 'Impossible de charger les réglages. Vérifie ta connexion.',
    investigationTitle: 'Qui utilise un e-mail temporaire ?',
    investigationHint:
      "Un compte Verrouillé a confirmé son e-mail une fois à l'inscription puis n'a jamais pu reconfirmer — la seule explication réaliste est une adresse déjà injoignable. Un compte En attente est dans sa fenêtre de grâce, pas encore verrouillé.",
    tab: {
      LOCKED: 'Verrouillés',
      PENDING: 'En attente',
    },
    emptyLocked: "Aucun compte verrouillé pour l'instant.",
    emptyPending: 'Aucun compte en attente de reconfirmation.',
    noEmail: '(aucun e-mail enregistré)',
    lastVerifiedLabel: 'Dernière preuve de vie',
    notifiedLabel: 'Notifié le',
    createdLabel: 'Compte créé',
    sendingIntro:
      "Envoi d'e-mails : plafond sur 24 heures, pour rester dans le quota du fournisseur.",
    sendingLowerWarning:
      "Baisser le plafond retarde les e-mails en attente ; un e-mail qui attend plus de 3 jours n'est plus envoyé.",
    sendingSaveSuccess: "Plafond enregistré : il s'applique dès le prochain envoi.",
  },
  accessGate: {
    tabs: {
      access: 'Accès et e-mails',
      brands: 'Marques protégées',
      brandsCount_one: 'Marques protégées ({{count}})',
      brandsCount_other: 'Marques protégées ({{count}})',
    },
    loadError: "Impossible de charger les restrictions d'accès. Vérifie ta connexion.",
    requirements: {
      sectionTitle: 'Actions nécessitant une vérification',
      sectionHint:
        "Exige un e-mail et/ou un numéro vérifié avant de laisser un compte déclencher l'action. Désactivé par défaut : aucune action bloquée jusqu'à ce que tu actives une exigence ici.",
      actions: {
        POST_CREATE: 'Publier une publication',
        SELLER_CONTACT: 'Contacter une boutique',
        FRIEND_REQUEST: "Envoyer une demande d'ami",
      },
      emailLabel: 'E-mail vérifié requis',
      phoneLabel: 'Téléphone vérifié requis',
      emailSwitchLabel: 'E-mail vérifié requis pour : {{action}}',
      phoneSwitchLabel: 'Téléphone vérifié requis pour : {{action}}',
    },
    domains: {
      sectionTitle: 'Domaines e-mail bloqués',
      sectionHint:
        "Une inscription avec une adresse sur l'un de ces domaines est refusée immédiatement (transaction annulée en entier).",
      newDomainPlaceholder: 'domaine.com',
      reasonPlaceholder: 'Raison (optionnel)',
      addButton: 'Ajouter',
      empty: "Aucun domaine bloqué pour l'instant.",
      activeSwitchLabel: 'Domaine bloqué : {{domain}}',
    },
    reservedTerms: {
      sectionTitle: 'Termes réservés (marques protégées)',
      sectionHint:
        "Un nom de Page, un identifiant de Page ou un code Follow IDENTIQUE à l'un de ces termes (sans tenir compte des majuscules, accents, espaces et ponctuation) est refusé : « Nivelya » et « NIVELYA » sont refusés, « Institut Nivelya Brazzaville » est accepté. Ajoute chaque variante à protéger (par exemple « Nivelya Congo »). Désactive un terme quand la marque s'est inscrite, pour ne pas gêner ses revendeuses.",
      searchPlaceholder: 'Rechercher une marque protégée',
      inactive: 'Inactif — ne bloque plus',
      activeSwitchLabel: 'Protection active pour {{term}}',
      newTermPlaceholder: 'Nom de marque (ex. Nivelya)',
      reasonPlaceholder: 'Raison (optionnel)',
      addButton: 'Ajouter',
      empty: "Aucun terme réservé pour l'instant.",
      removeLabel: 'Retirer le terme réservé {{term}}',
    },
  },
};
