/** The texts of settings and verification, which belong to the namespace `pages`. */
export default {
  settingsHome: {
    title: 'Paramètres',
    profileEdit: 'Modifier le profil',
    beautyProfile: 'Préférences beauté',
    account: 'Compte et sécurité',
    verification: 'Vérification',
    subscription: 'Abonnement',
    privacy: 'Confidentialité',
    notifications: 'Notifications',
    language: 'Langue',
    theme: 'Thème',
    help: 'Aide et assistance',
    about: 'À propos et confidentialité',
    dataExport: 'Mes données',
    deleteAccount: 'Supprimer mon compte',
  },
  about: {
    title: 'À propos',
    appNameAndVersion: '{{brandName}} — version {{version}}',
  },
  theme: {
    title: 'Thème',
    hint: "Ce thème s'applique à toute l'application et te suit sur tes autres appareils.",
    light: 'Clair',
    dark: 'Sombre',
    system: "Automatique (selon l'appareil)",
  },
  privacy: {
    title: 'Confidentialité',
    allowMessagesFromLabel: 'Qui peut te contacter',
    allowMessagesFromHint:
      "Un compte qui ne peut pas t'écrire directement peut toujours envoyer une demande de message, que tu peux accepter ou refuser.",
    everyone: 'Tout le monde',
    everyoneDescription: "N'importe quel compte peut t'écrire directement.",
    friendsOnly: 'Mes ami·es uniquement',
    friendsOnlyDescription: "Les autres comptes doivent d'abord envoyer une demande de message.",
    avatarVisibilityLabel: 'Qui peut voir ma photo de profil',
    coverVisibilityLabel: 'Qui peut voir ma photo de couverture',
    photosVisibilityEveryone: 'Tous les membres',
    photosVisibilityEveryoneDescription: 'Visible par tout compte connecté.',
    photosVisibilityFriends: 'Mes ami·es uniquement',
    photosVisibilityFriendsDescription: 'Les autres verront un avatar par défaut à la place.',
    friendsListVisibilityLabel: "Qui peut voir ma liste d'ami·es",
    friendsListVisibilityEveryoneDescription: "Tout compte connecté peut voir ta liste d'ami·es.",
    friendsListVisibilityFriendsDescription: "Seul·es tes ami·es peuvent voir ta liste d'ami·es.",
    publishedPhotosHint:
      'Les photos de tes publications suivent leur propre audience, choisie à la publication (Membres ou Amis).',
  },
  notificationPreferences: {
    title: 'Préférences de notification',
    hint: 'Choisis les notifications que tu veux recevoir sur ton téléphone. Elles restent toujours visibles dans la liste des notifications, même désactivées ici.',
    groups: {
      messages: {
        title: 'Messages',
        description: 'Nouveaux messages et demandes de message.',
      },
      friends: { title: 'Ami·es', description: "Demandes d'ami et acceptations." },
      comments: {
        title: 'Commentaires',
        description: 'Commentaires et réponses sur tes publications.',
      },
      shop: {
        title: 'Boutique',
        description: 'Contacts acheteurs, avis et réponses sur ta boutique.',
      },
      moderation: {
        title: 'Modération',
        description: 'Avertissements et levées de sanction.',
      },
      messageReactions: {
        title: 'Réactions sur mes messages',
        description: "Quand quelqu'un réagit à un message que tu as envoyé. Désactivé par défaut.",
      },
    },
    emailSectionTitle: 'E-mails',
    emailAnnouncements: {
      title: 'Annonces par e-mail',
      description:
        "Nouveautés et rappels de l'équipe. Les e-mails qui concernent ton compte (un cadeau, par exemple) arrivent toujours.",
    },
    emailSaveError: "Impossible d'enregistrer ce choix. Réessaie dans un instant.",
  },
  identityVerification: {
    title: "Vérification d'identité",
    explanationPage: 'Vérifier cette Page rassure les visiteuses et débloque le badge Vérifié·e.',
    explanationAccount:
      'Vérifier ton identité rassure les autres membres et débloque le badge Vérifié·e.',
    badgeEarned: 'Le badge Vérifié·e est actif sur cette Page.',
    badgeNeeded: "Le badge Vérifié·e s'obtient en validant le niveau {{level}}.",
    requiredForBadge: 'Requis pour le badge',
    level_1: 'Niveau 1',
    level_2: 'Niveau 2',
    level_3: 'Niveau 3',
    level_1_desc:
      'Confirme ton numéro de téléphone réel : un code de vérification est envoyé par SMS une fois ta demande autorisée. Aucun document à fournir.',
    level_2_desc:
      "Vérifie l'identité réelle : dépôt d'une pièce d'identité officielle et d'un selfie de contrôle.",
    level_3_desc:
      "Vérifie l'activité réelle de la Page : justificatif d'activité, photos du point de vente ou du stock, document officiel — obligatoire pour les catégories Boutique et Marque.",
    levelVerified: 'Validé',
    status: {
      PENDING: "Ta demande est en attente d'autorisation par un·e administrateur·rice.",
      AUTHORIZED: 'Ta demande a été autorisée — tu peux poursuivre ta vérification.',
      IN_PROGRESS: 'Vérification en cours…',
      REVIEW: "Ton résultat est en cours d'examen par un·e administrateur·rice.",
      REJECTED: 'Ta demande a été refusée.',
      REVOKED: "Cette vérification a été révoquée par l'équipe.",
    },
    reason: 'Motif : {{reason}}',
    premiumOnly: 'Réservée aux Profils et Pages Premium',
    requestButton: 'Demander la vérification',
    requestAgainButton: 'Redemander la vérification',
    finishCurrentHint: "Termine ta demande en cours avant d'en démarrer une autre.",
    startButton: 'Démarrer ma vérification',
    goToPhone: "Mon numéro n'est pas encore confirmé — y aller",
    confirmPhoneButton: 'Confirmer mon numéro',
    phoneTitle: 'Ton numéro de téléphone',
    phoneHint: "Donne un numéro où l'équipe peut te recontacter au sujet de ta vérification.",
    phoneLabel: 'Numéro de téléphone',
    invalidPhone: 'Numéro invalide pour le pays sélectionné',
    evidence: {
      intro:
        "Envoie de 1 à 3 preuves pour que l'équipe examine ta demande. Plus tu envoies de preuves, plus tu multiplies les chances d'être approuvé·e.",
      examplesTitle: 'Preuves acceptées',
      example_activity: "Justificatif d'activité",
      example_place: 'Photos du point de vente ou du stock',
      example_document: 'Document officiel',
      count: '{{count}} / 3 preuves envoyées',
      addButton: 'Ajouter une preuve',
      full: 'Tu as envoyé les 3 preuves possibles.',
      submitButton: 'Envoyer pour examen',
      emptyHint: "Ajoute au moins une preuve pour pouvoir l'envoyer.",
      permissionDenied: "Autorise l'accès à tes photos pour envoyer une preuve.",
      privacyNote:
        'Tes preuves sont stockées de façon privée. Elles ne sont jamais publiées ni visibles par les autres membres.',
    },
  },
  shopSuspended: {
    title: 'Boutique suspendue',
    explanation:
      'Cette boutique pour le moment est suspendue, revenez plus tard ou laissez un message sur sa page.',
    viewPageButton: 'Voir la Page',
  },
};
