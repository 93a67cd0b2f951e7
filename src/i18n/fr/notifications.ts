/**
 * Turns notification codes into French sentences, alongside the texts of the list, team messages
 * and scan quality labels. Under types, the key picks the sentence and the slots complete it:
 * IDENTITY_VERIFICATION_APPROVED_PAGE with level 1 and requiredLevel 3 reads "Niveau 1 validé pour
 * ta Page. Le badge Vérifié·e s'obtient avec le niveau 3." Suffixes such as _PAGE and _PROFILE
 * select narrower wording that may need values the base key does not, so SCAN_GIFTED takes none
 * while SCAN_GIFTED_SKIN takes count, quality and days. In the AUTOMATION_ entries, {{name}} is
 * the automation's name, not a person's. Gift texts write plurals as "(s)", so one key covers
 * every count.
 */
export default {
  list: {
    title: 'Notifications',
    pageSubtitle: 'Notifications de « {{name}} »',
    unread: 'Non lue',
    empty: "Aucune notification pour l'instant.",
    markAllRead: 'Tout marquer comme lu',
  },
  fallbackActor: "Quelqu'un",
  adminBroadcast: {
    title: "Message de l'équipe",
    error: 'Message introuvable ou déjà retiré.',
    completeNow: 'Compléter maintenant',
  },
  scanQuality: {
    GO: 'Go',
    GO_PLUS: 'Go++',
    GO_DEEP: 'Go Deep',
  },
  types: {
    REACTION_POST: '{{name}} a aimé votre publication',
    REACTION_MESSAGE: '{{name}} a réagi à votre message',
    REACTION_COMMENT: '{{name}} a aimé votre commentaire',
    COMMENT_POST: '{{name}} a commenté votre publication',
    COMMENT_REPLY: '{{name}} a répondu à votre commentaire',
    SHARE_POST: '{{name}} a partagé votre publication',
    FOLLOW: '{{name}} a commencé à vous suivre',
    FOLLOW_VIA_CODE:
      "{{name}} vient de s'abonner depuis ton code follow, pense à lui laisser un coucou !",
    FRIEND_REQUEST: "{{name}} vous a envoyé une demande d'ami",
    FRIEND_ACCEPTED: "{{name}} a accepté votre demande d'ami",
    MESSAGE: '{{name}} vous a envoyé un message',
    MESSAGE_REQUEST: '{{name}} vous a envoyé une demande de message',
    MESSAGE_REQUEST_ACCEPTED:
      '{{name}} a accepté votre demande de message — vous êtes maintenant ami·es',
    PAGE_INVITE: '{{name}} vous a invité·e à gérer une Page',
    PAGE_INVITE_ACCEPTED: '{{name}} a accepté votre invitation à gérer une Page',
    PAGE_INVITE_DECLINED: '{{name}} a refusé votre invitation à gérer une Page',
    PRODUCT_INTEREST: "{{name}} s'intéresse à l'un de vos produits",
    ORDER_RECEIVED: '{{name}} a envoyé un panier à ta boutique',
    REVIEW: '{{name}} a laissé un avis sur votre boutique',
    REVIEW_REPLY: '{{name}} a répondu à votre avis',
    SANCTION_LIFTED: 'Une suspension a été levée',
    APPEAL_ACCEPTED: 'Ta contestation a été acceptée',
    APPEAL_REJECTED: 'Ta contestation a été rejetée',
    WARNING: 'Tu as reçu un avertissement',
    CONTENT_REMOVED: 'Un contenu que tu as publié a été retiré',
    CONTENT_REMOVED_POST: 'Une de tes publications a été retirée',
    CONTENT_REMOVED_COMMENT: 'Un de tes commentaires a été retiré',
    CONTENT_REMOVED_REVIEW: 'Un de tes avis a été retiré',
    CONTENT_REMOVED_PRODUCT: 'Un produit de ta boutique a été retiré',
    CONTENT_REMOVED_PAGE: 'Une de tes Pages a été supprimée',
    PICTURE_REMOVED:
      "Une photo de profil ou de couverture a été retirée : elle ne semble pas respecter les règles. Si c'est une erreur, écris au support.",
    SYSTEM_PUSH_DOWN: 'Les notifications push ne partent plus — vérifie les secrets Vault',
    SYSTEM_PUSH_RECOVERED: 'Les notifications push sont de nouveau opérationnelles',
    SYSTEM_MAIL_DOWN: "Les e-mails ne partent plus — vérifie le service d'envoi et ses réglages",
    SYSTEM_MAIL_RECOVERED: 'Les e-mails partent de nouveau',
    SYSTEM_NETWORK_DEGRADED:
      'Le réseau est dégradé pour les utilisateurs — beaucoup de requêtes doivent être relancées',
    SYSTEM_NETWORK_RECOVERED: 'Le réseau est revenu à la normale pour les utilisateurs',
    SECURITY_PROBE_DETECTED: 'Un compte a déclenché une alerte de sondage suspect',
    PAGE_PREMIUM_ACTIVATED: 'Ta Page est maintenant Premium ! Clique ici pour voir les avantages',
    PAGE_PREMIUM_DEACTIVATED: "Ta Page n'est plus Premium",
    PROFILE_PREMIUM_ACTIVATED:
      'Ton Profil est maintenant Premium ! Clique ici pour voir les avantages',
    PROFILE_PREMIUM_DEACTIVATED: "Ton Profil n'est plus Premium",
    ADMIN_INFO: "L'équipe {{brandName}} a un message pour vous",
    ADMIN_REMINDER: "L'équipe {{brandName}} vous invite à compléter votre profil",
    PROSPECTION_SHOP: 'Les articles de cette boutique peuvent vous intéresser',
    PROSPECTION_PRODUCT: "Cet article peut être intéressant, jetez un coup d'œil",
    PROSPECTION_POST: 'Ce post fait réagir, essayez de voir…',
    AUTOMATION_PAUSED:
      "Automatisation « {{name}} » mise en pause : un élément qu'elle référence n'existe plus",
    AUTOMATION_PAUSED_AUTHOR:
      "Automatisation « {{name}} » mise en pause : son auteur·e n'a plus le droit d'envoyer des notifications. Réactive-la pour la reprendre.",
    AUTOMATION_PAUSED_ERROR:
      'Automatisation « {{name}} » mise en pause : une erreur inattendue a empêché son envoi',
    IMAGE_MODERATION_SENSITIVE:
      "L'Agent Mod IMAGE #1 a détecté un contenu Sensible — vérifie le contenu concerné",
    IMAGE_MODERATION_VIOLATION:
      "L'Agent Mod IMAGE #1 a détecté un contenu en Violation — vérifie le contenu concerné",
    SUPPORT_TICKET_NEW: '{{name}} a envoyé une nouvelle demande de support',
    SUPPORT_TICKET_RECEIVED: 'Ta demande de support a bien été reçue — on te répond bientôt',
    SUPPORT_TICKET_IN_PROGRESS: 'Ta demande de support est en cours de traitement',
    SUPPORT_TICKET_RESOLVED: 'Ta demande de support est résolue',
    ADMIN_MFA_ENROLLED:
      "La double authentification de ton compte administrateur vient d'être configurée. Si ce n'est pas toi, contacte immédiatement l'équipe.",
    ACCOUNT_PHONE_CHANGED:
      "Le numéro de téléphone associé à ton compte a été modifié. Si ce n'est pas toi, contacte le support immédiatement.",
    ACCOUNT_EMAIL_CHANGED:
      "L'adresse e-mail associée à ton compte a été modifiée. Si ce n'est pas toi, contacte le support immédiatement.",
    ACCOUNT_PASSWORD_CHANGED:
      "Le mot de passe de ton compte a été modifié. Si ce n'est pas toi, choisis « Mot de passe oublié » puis « Déconnecter tous mes appareils » dans Paramètres → Compte et sécurité.",
    EMAIL_REVERIFICATION_REQUIRED:
      'Confirme à nouveau ton adresse e-mail pour garder ton compte actif',
    EMAIL_VERIFICATION_LOCKED:
      'Ton compte est verrouillé : confirme ton adresse e-mail pour le réactiver',
    DEVICE_REVERIFICATION_REQUIRED:
      'Appareil oublié — confirme ton adresse e-mail pour te reconnecter',
    IDENTITY_VERIFICATION_REQUESTED: "{{name}} a demandé une vérification d'identité",
    IDENTITY_VERIFICATION_REQUESTED_PAGE: '{{name}} demande la vérification du niveau {{level}}',
    IDENTITY_VERIFICATION_REQUESTED_PROFILE: '{{name}} demande la vérification de son profil',
    IDENTITY_VERIFICATION_EVIDENCE_SUBMITTED_PAGE:
      '{{name}} a envoyé ses preuves de vérification — à examiner',
    IDENTITY_VERIFICATION_AUTHORIZED:
      'Ta demande de vérification a été autorisée — tu peux poursuivre ta vérification',
    IDENTITY_VERIFICATION_AUTHORIZED_PAGE:
      'Ta demande de vérification du niveau {{level}} est autorisée — tu peux poursuivre ta vérification',
    IDENTITY_VERIFICATION_AUTHORIZED_PROFILE:
      'Ta demande de vérification du profil est autorisée — tu peux poursuivre ta vérification',
    IDENTITY_VERIFICATION_APPROVED: "Ta vérification d'identité a été approuvée !",
    IDENTITY_VERIFICATION_APPROVED_PAGE:
      "Niveau {{level}} validé pour ta Page. Le badge Vérifié·e s'obtient avec le niveau {{requiredLevel}}.",
    IDENTITY_VERIFICATION_APPROVED_PAGE_BADGE:
      'Niveau {{level}} validé — le badge Vérifié·e est activé sur ta Page !',
    IDENTITY_VERIFICATION_APPROVED_PROFILE:
      'Ton profil est vérifié — le badge Vérifié·e est activé !',
    IDENTITY_VERIFICATION_REJECTED: "Ta demande de vérification d'identité a été refusée",
    IDENTITY_VERIFICATION_REJECTED_PAGE:
      'Ta demande de vérification du niveau {{level}} a été refusée — consulte le motif',
    IDENTITY_VERIFICATION_REJECTED_PROFILE:
      'Ta demande de vérification du profil a été refusée — consulte le motif',
    IDENTITY_VERIFICATION_REVOKED:
      "Une de tes vérifications d'identité a été révoquée — consulte le motif",
    IDENTITY_VERIFICATION_REVOKED_PAGE:
      "Ta vérification du niveau {{level}} a été révoquée par l'équipe — consulte le motif",
    IDENTITY_VERIFICATION_REVOKED_PROFILE:
      "Ta vérification de profil a été révoquée par l'équipe — consulte le motif",
    SCAN_GIFTED: 'Tu as reçu des scans offerts, à utiliser dans le Scanner.',
    SCAN_GIFTED_SKIN:
      'Cadeau : {{count}} analyse(s) de peau {{quality}} offerte(s), à utiliser sous {{days}} jours dans le Scanner.',
    SCAN_GIFTED_PRODUCT:
      'Cadeau : {{count}} vérification(s) de produit {{quality}} offerte(s), à utiliser sous {{days}} jours dans le Scanner.',
    fallback: '{{name}} — nouvelle notification',
  },
};
