/**
 * Maps screen identifiers to the French title and description of each screen, with extra nested
 * wording for the SCREEN-178 dashboard. Look entries up by full key: the numbering has gaps, and
 * titles such as "Recherche" or "RO Rededuze" occur more than once, so neither position nor title
 * identifies a screen. Entries containing {{brandName}} need that value at lookup, or the name
 * won't be filled in. In SCREEN-178 some lists are arrays whose order carries meaning: weekdays
 * runs Monday to Sunday, and "M" appears twice, so the labels can't serve as unique keys. Its team
 * members and activity items are fixed text, not live data.
 */
export default {
  'SCREEN-040': {
    title: 'Profil beauté',
    description:
      'Ton type de peau, tes cheveux et tes préférences, pour des conseils qui te ressemblent.',
  },
  'SCREEN-043': {
    title: 'Éléments enregistrés',
    description: 'Retrouve les publications et produits que tu as mis de côté.',
  },
  'SCREEN-044': {
    title: 'Collections',
    description: 'Range tes éléments enregistrés dans des collections thématiques.',
  },
  'SCREEN-046': {
    title: 'Comptes en sourdine',
    description: "Les comptes en sourdine n'apparaissent plus dans ton fil, sans être bloqués.",
  },
  'SCREEN-047': {
    title: 'Mes routines',
    description: 'Tes routines beauté du matin et du soir, étape par étape.',
  },
  'SCREEN-048': {
    title: 'Mes avis',
    description: 'Les avis que tu as publiés sur des produits.',
  },
  'SCREEN-049': {
    title: 'Mes statistiques',
    description: 'Portée et engagement de tes publications récentes.',
  },
  'SCREEN-050': {
    title: 'Changer de profil',
    description: "Choisis de publier en ton nom ou au nom d'une de tes Pages.",
  },
  'SCREEN-052': {
    title: 'Quelle catégorie ?',
    description: 'Choisis la catégorie qui décrit le mieux ta Page.',
  },
  'SCREEN-054': {
    title: 'Ta Page est créée',
    description: 'Ta Page est en ligne : complète-la et partage-la.',
  },
  'SCREEN-055': {
    title: 'Page',
    description: 'La présentation, les publications et le catalogue de cette Page.',
  },
  'SCREEN-056': {
    title: 'Publications',
    description: 'Toutes les publications de cette Page.',
  },
  'SCREEN-057': {
    title: 'Catalogue',
    description: 'Les produits publiés par cette Page.',
  },
  'SCREEN-058': {
    title: 'Avis',
    description: 'Les avis laissés par la communauté sur cette Page.',
  },
  'SCREEN-059': {
    title: 'À propos',
    description: 'Description, coordonnées et horaires de la Page.',
  },
  'SCREEN-060': {
    title: 'Gestion de la Page',
    description: 'Tous les réglages et outils de ta Page au même endroit.',
  },
  'SCREEN-061': {
    title: 'Modifier les informations',
    description: 'Modifie le nom, la description et les coordonnées de la Page.',
  },
  'SCREEN-062': {
    title: "Horaires d'ouverture",
    description: "Indique les jours et heures d'ouverture de ta boutique.",
  },
  'SCREEN-063': {
    title: 'Localisation',
    description: "L'adresse de la Page et sa position sur la carte.",
  },
  'SCREEN-064': {
    title: 'Membres',
    description: 'Les personnes qui gèrent cette Page avec toi.',
  },
  'SCREEN-065': {
    title: 'Inviter un membre',
    description: 'Invite une personne de confiance à gérer la Page.',
  },
  'SCREEN-066': {
    title: 'Rôle du membre',
    description: 'Change le rôle de ce membre ou retire-le de la Page.',
  },
  'SCREEN-067': {
    title: 'Statistiques de la Page',
    description: 'Portée, engagement et évolution des abonné·es.',
  },
  'SCREEN-068': {
    title: 'Transférer la propriété',
    description: 'Désigne un autre membre comme propriétaire de la Page.',
  },
  'SCREEN-069': {
    title: 'Paramètres de la Page',
    description: 'Visibilité, messagerie et préférences de la Page.',
  },
  'SCREEN-070': {
    title: 'Supprimer la Page',
    description: 'Cette action est irréversible une fois confirmée.',
  },
  'SCREEN-071': {
    title: 'Pourquoi se vérifier ?',
    description:
      'La vérification donne confiance à ta communauté : badge, catalogue entièrement visible sans compte, indexation publique.',
  },
  'SCREEN-072': {
    title: 'Niveau de vérification',
    description: 'Choisis le niveau de vérification adapté à ta Page.',
  },
  'SCREEN-073': {
    title: "Pièce d'identité",
    description: "Photographie ta pièce d'identité, bien à plat et lisible.",
  },
  'SCREEN-074': {
    title: 'Vérification de la photo',
    description: "Vérifie que ta photo est nette avant de l'envoyer.",
  },
  'SCREEN-075': {
    title: 'Selfie de vérification',
    description: 'Prends un selfie pour confirmer que la pièce est la tienne.',
  },
  'SCREEN-076': {
    title: "Justificatif d'activité",
    description: "Ajoute un document qui prouve l'activité de ta Page.",
  },
  'SCREEN-077': {
    title: 'Récapitulatif',
    description: "Relis ta demande de vérification avant de l'envoyer.",
  },
  'SCREEN-079': {
    title: 'Vérification approuvée',
    description: 'Ta Page est vérifiée : son badge est maintenant visible.',
  },
  'SCREEN-080': {
    title: 'Vérification refusée',
    description: 'Consulte le motif du refus et prépare une nouvelle demande.',
  },
  'SCREEN-083': {
    title: 'Ingrédient',
    description: 'Le rôle de cet ingrédient et les précautions à connaître.',
  },
  'SCREEN-084': {
    title: 'Produits concernés',
    description: 'Tous les produits du catalogue qui contiennent cet ingrédient.',
  },
  'SCREEN-085': {
    title: 'Nouveau produit',
    description: 'Ajoute un produit au catalogue de ta boutique.',
  },
  'SCREEN-086': {
    title: 'Composition du produit',
    description: 'La liste des ingrédients déclarés pour ce produit.',
  },
  'SCREEN-087': {
    title: 'Scanner un code-barres',
    description: 'Retrouve automatiquement un produit à partir de son code-barres.',
  },
  'SCREEN-088': {
    title: "Photographier l'étiquette",
    description: "Reconnaissance automatique de la liste d'ingrédients.",
  },
  'SCREEN-089': {
    title: "Résultat d'analyse",
    description: 'Le statut de sécurité calculé à partir des ingrédients déclarés.',
  },
  'SCREEN-092': {
    title: 'Routines',
    description: 'Toutes tes routines beauté, matin et soir.',
  },
  'SCREEN-093': {
    title: 'Modifier la routine',
    description: 'Ajoute, retire ou réorganise les étapes de ta routine.',
  },
  'SCREEN-094': {
    title: 'Routine',
    description: 'Les étapes de cette routine, produit par produit.',
  },
  'SCREEN-095': {
    title: 'Tutoriels',
    description: 'Les tutoriels beauté partagés par la communauté.',
  },
  'SCREEN-096': {
    title: 'Tutoriel',
    description: 'Les étapes détaillées de ce tutoriel.',
  },
  'SCREEN-097': {
    title: 'Avant / Après',
    description: "L'évolution observée avec cette routine ou ce produit.",
  },
  'SCREEN-098': {
    title: 'Recommandations',
    description: 'Des produits sélectionnés pour ton profil beauté.',
  },
  'SCREEN-099': {
    title: 'Marketplace',
    description: 'Catégories, boutiques et produits mis en avant.',
  },
  'SCREEN-100': {
    title: 'Catégorie',
    description: 'Tous les produits de cette catégorie.',
  },
  'SCREEN-101': {
    title: 'Filtres',
    description: 'Prix, catégorie, statut de sécurité et localisation.',
  },
  'SCREEN-102': {
    title: 'Boutiques',
    description: 'Toutes les boutiques et marques présentes sur {{brandName}}.',
  },
  'SCREEN-103': {
    title: 'Boutiques à proximité',
    description: 'Les boutiques les plus proches de toi.',
  },
  'SCREEN-104': {
    title: 'Carte des boutiques',
    description: 'Localise les boutiques autour de toi.',
  },
  'SCREEN-105': {
    title: 'Boutique',
    description: 'Les produits et les informations de cette boutique.',
  },
  'SCREEN-107': {
    title: 'Attention aux arnaques',
    description:
      "Ne paie jamais d'acompte en dehors de la plateforme et méfie-toi des prix trop bas.",
  },
  'SCREEN-108': {
    title: 'Professionnelles à proximité',
    description: 'Coiffeuses, esthéticiennes et institutions proches de toi.',
  },
  'SCREEN-109': {
    title: 'Recherche',
    description: 'Cherche un compte, un produit, une publication ou un ingrédient.',
  },
  'SCREEN-110': {
    title: 'Résultats',
    description: 'Tout ce qui correspond à ta recherche.',
  },
  'SCREEN-111': {
    title: 'Comptes et Pages',
    description: 'Les comptes et Pages qui correspondent à ta recherche.',
  },
  'SCREEN-112': {
    title: 'Produits',
    description: 'Les produits qui correspondent à ta recherche.',
  },
  'SCREEN-113': {
    title: 'Publications',
    description: 'Les publications qui correspondent à ta recherche.',
  },
  'SCREEN-114': {
    title: 'Ingrédients',
    description: 'Les ingrédients qui correspondent à ta recherche.',
  },
  'SCREEN-115': {
    title: 'Historique de recherche',
    description: 'Tes recherches récentes.',
  },
  'SCREEN-116': {
    title: 'Tendances',
    description: 'Ce qui anime la communauté en ce moment.',
  },
  'SCREEN-119': {
    title: 'Nouvelle conversation',
    description: 'Choisis à qui tu veux écrire.',
  },
  'SCREEN-120': {
    title: 'Demandes de message',
    description: 'Les personnes qui aimeraient discuter avec toi.',
  },
  'SCREEN-121': {
    title: 'Demande de message',
    description: 'Accepte ou refuse cette demande de conversation.',
  },
  'SCREEN-122': {
    title: 'Informations',
    description: 'Participants, notifications et options de cette conversation.',
  },
  'SCREEN-123': {
    title: 'Créer un groupe',
    description: 'Démarre une conversation avec plusieurs personnes.',
  },
  'SCREEN-124': {
    title: 'Messages de la Page',
    description: 'Les conversations des client·es avec ta Page.',
  },
  'SCREEN-125': {
    title: 'Pièces jointes',
    description: 'Photos et fichiers échangés dans cette conversation.',
  },
  'SCREEN-126': {
    title: 'Envoyer un produit',
    description: 'Choisis un produit de ton catalogue à partager dans la conversation.',
  },
  'SCREEN-128': {
    title: 'Préférences de notification',
    description: 'Choisis les notifications que tu veux recevoir.',
  },
  'SCREEN-129': {
    title: 'Paramètres',
    description: 'Ton compte, ta confidentialité et tes préférences.',
  },
  'SCREEN-130': {
    title: 'Compte et sécurité',
    description: 'Ton e-mail, ton numéro, ton mot de passe et tes appareils.',
  },
  'SCREEN-131': {
    title: 'Sessions actives',
    description: 'Les appareils actuellement connectés à ton compte.',
  },
  'SCREEN-132': {
    title: 'Confidentialité',
    description: "Décide qui peut voir ton profil et t'écrire.",
  },
  'SCREEN-133': {
    title: 'Langue',
    description: "Choisis la langue de l'application.",
  },
  'SCREEN-134': {
    title: 'Thème',
    description: "Choisis l'apparence claire, sombre ou celle de ton téléphone.",
  },
  'SCREEN-135': {
    title: 'Économie de données',
    description: 'Réduis la qualité des images et désactive la lecture automatique des vidéos.',
  },
  'SCREEN-136': {
    title: 'Stockage et cache',
    description: "Espace utilisé par l'application sur ton appareil.",
  },
  'SCREEN-137': {
    title: 'Mes données',
    description: 'Consulte et télécharge les données de ton compte.',
  },
  'SCREEN-138': {
    title: 'Supprimer mon compte',
    description: 'Demande la suppression de ton compte et de tes données.',
  },
  'SCREEN-139': {
    title: 'Aide et assistance',
    description: "Trouve une réponse ou écris à l'équipe.",
  },
  'SCREEN-140': {
    title: 'À propos',
    description: "La version de l'application et les informations légales.",
  },
  'SCREEN-141': {
    title: 'Formules',
    description: 'Compare les formules {{brandName}} et leurs avantages.',
  },
  'SCREEN-142': {
    title: 'Formule',
    description: 'Détail des avantages et du tarif de cette formule.',
  },
  'SCREEN-143': {
    title: 'Badge de vérification',
    description: "Ce que le badge signifie et comment l'obtenir.",
  },
  'SCREEN-144': {
    title: 'Moyen de paiement',
    description: 'Choisis comment tu veux payer ta formule.',
  },
  'SCREEN-145': {
    title: 'Mobile Money',
    description: 'Paie avec le compte Mobile Money de ton téléphone.',
  },
  'SCREEN-146': {
    title: 'En attente de confirmation',
    description: 'Valide le paiement sur ton téléphone pour continuer.',
  },
  'SCREEN-147': {
    title: 'Paiement confirmé',
    description: 'Ton paiement a bien été reçu.',
  },
  'SCREEN-148': {
    title: 'Paiement échoué',
    description: "Le paiement n'a pas pu être confirmé. Réessaie.",
  },
  'SCREEN-149': {
    title: 'Mon abonnement',
    description: 'Ta formule actuelle et sa date de renouvellement.',
  },
  'SCREEN-150': {
    title: 'Factures',
    description: "L'historique de tes factures {{brandName}}.",
  },
  'SCREEN-151': {
    title: 'Facture',
    description: 'Détail de cette facture et option de téléchargement.',
  },
  'SCREEN-152': {
    title: 'Portefeuille publicitaire',
    description: 'Solde disponible pour tes campagnes publicitaires.',
  },
  'SCREEN-153': {
    title: 'Recharger',
    description: 'Ajoute du solde à ton portefeuille publicitaire via Mobile Money.',
  },
  'SCREEN-154': {
    title: "Résilier l'abonnement",
    description: 'Arrête le renouvellement de ta formule quand tu veux.',
  },
  'SCREEN-155': {
    title: 'Publicités',
    description: 'Gère les campagnes publicitaires de cette Page.',
  },
  'SCREEN-156': {
    title: 'Objectif de la campagne',
    description: 'Notoriété, trafic ou conversion — choisis ton objectif.',
  },
  'SCREEN-157': {
    title: 'Création publicitaire',
    description: 'Choisis le visuel et le texte de ta publicité.',
  },
  'SCREEN-158': {
    title: 'Ciblage',
    description: "Définis l'audience de ta campagne.",
  },
  'SCREEN-159': {
    title: 'Budget',
    description: 'Fixe le budget quotidien ou total de ta campagne.',
  },
  'SCREEN-160': {
    title: 'Aperçu',
    description: "Vérifie ta campagne avant de l'envoyer en validation.",
  },
  'SCREEN-161': {
    title: 'Campagne envoyée',
    description: 'Ta campagne est en cours de validation avant sa diffusion.',
  },
  'SCREEN-162': {
    title: 'Campagne refusée',
    description: 'Consulte le motif du refus et corrige ta campagne.',
  },
  'SCREEN-163': {
    title: 'Campagnes',
    description: 'Toutes les campagnes publicitaires de cette Page.',
  },
  'SCREEN-164': {
    title: 'Statistiques de la campagne',
    description: 'Impressions, clics et coût de cette campagne.',
  },
  'SCREEN-165': {
    title: 'Booster la publication',
    description: 'Augmente la portée de cette publication avec un budget publicitaire.',
  },
  'SCREEN-166': {
    title: 'Estimation de portée',
    description: 'Nombre de personnes que ta campagne pourrait toucher.',
  },
  'SCREEN-167': {
    title: 'Facturation publicitaire',
    description: "L'historique des dépenses publicitaires de cette Page.",
  },
  'SCREEN-168': {
    title: 'Politiques publicitaires',
    description: 'Les règles à respecter pour faire de la publicité sur {{brandName}}.',
  },
  'SCREEN-170': {
    title: 'Précise ton signalement',
    description: "Ajoute un commentaire pour aider l'équipe de modération (facultatif).",
  },
  'SCREEN-171': {
    title: 'Signalement envoyé',
    description: "Merci — l'équipe de modération va l'examiner.",
  },
  'SCREEN-174': {
    title: 'Contestation envoyée',
    description: "L'équipe va relire la décision et te répondre.",
  },
  'SCREEN-175': {
    title: 'Résultat de la contestation',
    description: 'La décision prise après examen de ta contestation.',
  },
  'SCREEN-177': {
    title: 'Connexion administrateur',
    description: "Authentification renforcée pour l'accès à la zone d'administration.",
  },
  'SCREEN-178': {
    title: 'Tableau de bord',
    description: "Vue d'ensemble de l'activité de la plateforme.",
    breadcrumb: 'Administration',
    greeting: 'Bonjour, {{name}}',
    exportButton: 'Exporter',
    notice: {
      text: "Certains chiffres sont réels : comptes, Pages vérifiées, dossiers, contestations, vérifications et files d'attente. Les autres cartes (activité, croissance, rôles, répartition des signalements, échéances) restent des exemples en attendant leur statistique côté serveur.",
      dismissLabel: 'Masquer ce message',
    },
    profile: {
      name: 'Mariam K.',
      role: 'Modération · Sécurité',
      phoneLabel: 'Téléphone',
      phoneValue: '+242 06 ••• •• 12',
      emailLabel: 'E-mail',
      emailValue: 'equipe@example.com',
      memberSinceLabel: 'Membre depuis',
      memberSinceValue: '12 janvier 2026',
    },
    reports: {
      title: 'File de modération',
      subtitle: 'Dossiers ouverts cette semaine',
      legend: {
        open: 'Ouverts',
        resolved: 'Résolus',
        escalated: 'Escaladés',
        dismissed: 'Classés sans suite',
      },
      avgResolution: 'Délai moyen de résolution : {{value}} h',
      accessibilityLabel: '{{percent}} % des dossiers résolus cette semaine',
    },
    appeals: {
      title: 'Contestations',
      subtitle: 'Cette semaine',
      total: 'Total',
      pending: 'En attente',
      accepted: 'Acceptées',
      rejected: 'Rejetées',
      avgDelay: 'Délai moyen',
      avgDelayValue: '{{value}} j',
      resolutionRate: "Taux d'arbitrage",
    },
    today: {
      title: "Aujourd'hui",
      resolutionRate: 'Taux de résolution',
      openLabel: 'Ouverts',
      resolvedLabel: 'Résolus',
      cta: 'Ouvrir la file de modération',
      accessibilityLabel: "{{percent}} % de taux de résolution aujourd'hui",
    },
    todayPriority: {
      title: 'Répartition par priorité',
      subtitle: "Dossiers ouverts aujourd'hui",
    },
    kpis: {
      accounts: 'Comptes totaux',
      verifiedPages: 'Pages vérifiées',
      openReports: 'Signalements ouverts',
      pendingAppeals: 'Contestations en attente',
      trend: '{{value}} % vs semaine dernière',
    },
    weeklyActivity: {
      title: 'Activité de la semaine',
      total: '{{value}} événements cette semaine',
      legend: {
        posts: 'Publications',
        reports: 'Signalements',
        reviews: 'Avis',
      },
      weekdays: ['L', 'M', 'M', 'J', 'V', 'S', 'D'],
    },
    queues: {
      title: "Files d'attente",
      moderation: 'File de modération',
      moderationCount: '{{count}} dossier(s) ouvert(s)',
      appeals: 'Contestations',
      appealsCount: '{{count}} en attente',
      verification: "Vérifications d'identité",
      verificationCount: '{{count}} en attente',
    },
    growth: {
      title: 'Croissance des comptes',
      trend: "+{{value}} % vs l'an dernier",
      months: ['Jan', 'Fév', 'Mar', 'Avr', 'Mai', 'Jun', 'Jul'],
    },
    roles: {
      title: 'Rôles admin',
      seeAll: 'Voir tout',
      updatedToday: "Mis à jour aujourd'hui",
      superAdmin: 'Super admin',
      moderationLead: 'Responsable modération',
      moderator: 'Modérateur·rice',
      support: 'Support',
    },
    spotlight: {
      title: 'Compte à examiner',
      name: 'Compte en attente de vérification',
      subtitle: 'Vérification niveau 2 en attente',
      cta: 'Rechercher un compte',
    },
    banners: {
      audit: {
        title: "Journal d'audit",
        subtitle: "Dernière entrée aujourd'hui",
        cta: 'Voir tout',
      },
      pages: {
        title: 'Recherche de Pages',
        subtitle: '{{count}} Page(s) en attente de vérification',
        cta: 'Voir tout',
      },
    },
    team: {
      title: 'Équipe admin',
      seeAll: 'Voir tout',
      members: [
        {
          name: 'Mariam K.',
          role: 'Responsable modération',
        },
        {
          name: 'Junior M.',
          role: 'Modérateur·rice',
        },
        {
          name: 'Awa S.',
          role: 'Modérateur·rice',
        },
        {
          name: 'Prince L.',
          role: 'Support',
        },
      ],
    },
    activity: {
      title: 'Activité récente',
      items: [
        'Une contestation a été tranchée',
        'Une Page a été vérifiée',
        'Une publication a été retirée',
        'Un rôle a été attribué',
      ],
    },
    upcoming: {
      title: 'File de modération',
      priority: 'Priorité {{value}}',
      items: [
        'Publication — 3 signalement(s)',
        'Commentaire — 2 signalement(s)',
        'Page — 1 signalement(s)',
      ],
    },
    links: {
      moderationQueue: 'File de modération',
      appealsQueue: 'Contestations',
      auditLog: "Journal d'audit",
      roles: 'Rôles admin',
    },
  },
  'SCREEN-181': {
    title: 'Historique de modération',
    description: 'Les décisions de modération déjà rendues.',
  },
  'SCREEN-182': {
    title: 'Contestations',
    description: 'Les contestations qui attendent une décision.',
  },
  'SCREEN-183': {
    title: 'Arbitrage de la contestation',
    description: 'Relis la décision contestée et tranche.',
  },
  'SCREEN-186': {
    title: 'Recherche de comptes',
    description: 'Retrouve un compte par nom, identifiant ou numéro de téléphone.',
  },
  'SCREEN-187': {
    title: 'Fiche compte',
    description: "L'identité, l'activité et les sanctions de ce compte.",
  },
  'SCREEN-188': {
    title: 'Recherche de Pages',
    description: 'Retrouve une Page par nom ou identifiant.',
  },
  'SCREEN-189': {
    title: 'Fiche Page',
    description: 'Les membres, la vérification et les sanctions de cette Page.',
  },
  'SCREEN-190': {
    title: 'Politiques de contenu',
    description: 'Les règles appliquées par la modération et les agents IA.',
  },
  'SCREEN-191': {
    title: 'Modifier la politique',
    description: 'Version, texte et sévérité de cette politique de contenu.',
  },
  'SCREEN-192': {
    title: "Rôles d'administration",
    description: "Les personnes qui ont accès à l'administration, et leurs droits.",
  },
  'SCREEN-193': {
    title: 'Attribuer un rôle',
    description: "Donne un rôle d'administration à un compte.",
  },
  'SCREEN-194': {
    title: 'Agents IA',
    description: "Les agents IA actifs et leur périmètre d'action.",
  },
  'SCREEN-195': {
    title: "Versions d'invites",
    description: 'Historique des versions de prompts utilisées par les agents IA.',
  },
  'SCREEN-196': {
    title: 'Coûts IA',
    description: 'Dépenses liées aux appels aux fournisseurs IA.',
  },
  'SCREEN-197': {
    title: 'Revue des campagnes',
    description: 'Les campagnes publicitaires en attente de validation.',
  },
  'SCREEN-198': {
    title: 'Tableau de bord financier',
    description: 'Revenus, abonnements et paiements de la plateforme.',
  },
  'SCREEN-199': {
    title: "Journal d'audit",
    description: "L'historique des actions de l'équipe d'administration.",
  },
  'SCREEN-200': {
    title: 'Drapeaux de fonctionnalité',
    description: 'Active ou désactive des fonctionnalités par environnement.',
  },
  'SCREEN-201': {
    title: 'Santé du dispatch push',
    description:
      'Vérifie que les notifications push partent bien, sans passer par une requête SQL manuelle.',
  },
  'SCREEN-202': {
    title: 'Recherche de publications',
    description:
      'Retrouve une publication par son texte ou le nom de son auteur·e, sans attendre un signalement.',
  },
  'SCREEN-203': {
    title: 'Recherche de commentaires',
    description:
      'Retrouve un commentaire par son texte ou le nom de son auteur·e, sans attendre un signalement.',
  },
  'SCREEN-204': {
    title: 'Recherche de produits',
    description:
      'Retrouve un produit par son nom, sa marque ou la boutique qui le vend, sans attendre un signalement.',
  },
  'SCREEN-211': {
    title: 'Recherche',
    description:
      'Retrouve un compte, une Page, une publication, un commentaire ou un produit — regroupés par onglet.',
  },
  'SCREEN-219': {
    title: 'Sondages suspects',
    description:
      "Liste les comptes dont l'activité récente ressemble à un sondage systématique d'identifiants, pour décision de suspension.",
  },
  'SCREEN-220': {
    title: 'Comptes et Pages supprimés',
    description: 'Les comptes et Pages supprimés, avec la date et le motif.',
  },
  'SCREEN-221': {
    title: 'RO Rededuze',
    description:
      "Aperçu du futur fil d'évènements temps réel réservé aux Pages Boutique/Marque abonnées au palier Marque.",
  },
  'SCREEN-222': {
    title: 'RO Rededuze',
    description:
      "Vue Admin du futur fil d'évènements temps réel — nominative, à des fins d'observabilité et de gouvernance.",
  },
  'SCREEN-223': {
    title: 'Notifications de diffusion',
    description:
      'Envoie une notification (Information ou Rappel) à une Page/un Profil précis ou à tous ceux qui correspondent à un critère.',
  },
  'SCREEN-224': {
    title: 'Support client',
    description: "Trouve de l'aide et suis tes demandes au support.",
  },
  'SCREEN-225': {
    title: 'Signaler un problème',
    description:
      "Formulaire de ticket de support — titre, description, jusqu'à 2 captures d'écran.",
  },
  'SCREEN-226': {
    title: 'Suivi de ta demande',
    description: "Les réponses du support et l'avancement de ta demande.",
  },
  'SCREEN-227': {
    title: 'Tickets de support',
    description: 'Les demandes des utilisateurs qui attendent une réponse.',
  },
  'SCREEN-228': {
    title: 'Détail du ticket de support',
    description: 'Les messages et les pièces jointes de cette demande.',
  },
  'SCREEN-229': {
    title: 'Limites par formule',
    description: "Les limites de chaque formule d'abonnement, réglables sans toucher au code.",
  },
  'SCREEN-230': {
    title: 'Tarifs',
    description:
      'Prix des abonnements, coût par action Scanner et packs de crédits achetables — réglables sans toucher au code.',
  },
  'SCREEN-231': {
    title: 'Conservation des données',
    description:
      "Combien de temps les journaux d'évènements de RO Rededuze sont conservés, réglable sans toucher au code.",
  },
  'SCREEN-232': {
    title: "Versions de l'application",
    description:
      'Version minimale imposée, dernière version publiée et adresses des boutiques, réglables sans toucher au code.',
  },
  'SCREEN-233': {
    title: "Restrictions d'accès",
    description:
      "Domaines e-mail bloqués à l'inscription et actions exigeant une identité vérifiée, réglables sans toucher au code.",
  },
  'SCREEN-234': {
    title: 'Intégrité des e-mails',
    description:
      "Délai de reconfirmation périodique de l'e-mail et comptes verrouillés faute de réponse — pour repérer qui utilise une adresse temporaire.",
  },
  'SCREEN-235': {
    title: 'Ingrédients en attente',
    description:
      'Ingrédients saisis manuellement par une boutique et jamais rapprochés du catalogue — à rattacher à un ingrédient existant ou à ajouter avec un niveau de risque.',
  },
  'SCREEN-236': {
    title: 'Santé réseau',
    description:
      'Requêtes relancées, lentes ou en échec remontées par les appareils des utilisateurs, par point de passage Cloudflare, plateforme et route.',
  },
  'SCREEN-237': {
    title: 'Annuaire des marques',
    description:
      "Les sites officiels des marques, consultés pour vérifier l'authenticité d'un produit.",
  },
};
