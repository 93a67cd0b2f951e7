/**
 * Holds the French texts for passwords, switching between a profile and its Pages, Page limits,
 * suspended or hidden Pages, the user's own profile and blocked accounts. Keys ending in _one and
 * _other are a plural pair: the caller asks for the name without the suffix and passes count. With
 * count 1 and premiumLimit 5, limitReachedBodyFree gives "Tu gères déjà 1 Page…", and with count 3
 * "3 Pages". friendsLabel needs count too, though its text never prints it;
 * limitReachedBodyUnknown works without any number. The password rule of 10 characters, a letter
 * and a digit is worded twice in accountSecurity, so change both together.
 */
export default {
  accountSecurity: {
    newPasswordExplanation:
      "Choisis ton mot de passe : 10 caractères minimum, avec au moins une lettre et un chiffre. En cas d'oubli, un code de récupération pourra être envoyé à ton adresse e-mail.",
    newPasswordLabel: 'Nouveau mot de passe',
    confirmPasswordLabel: 'Confirme le mot de passe',
    savePasswordButton: 'Enregistrer le mot de passe',
    passwordRules: '10 caractères minimum, avec au moins une lettre et un chiffre.',
    passwordMismatch: 'Les deux mots de passe ne correspondent pas.',
  },
  switchProfile: {
    title: 'Changer de profil',
    personalSectionTitle: 'Ton compte',
    pagesSectionTitle: 'Pages que tu gères',
    suspendedLabel: 'Suspendue',
    quotaHiddenLabel: 'Masquée — limite atteinte',
    activeLabel: 'Actif',
    emptyPages: "Tu ne gères aucune Page pour l'instant.",
    createPageButton: 'Créer une Page',
    createPageRequiresProfileHint: 'Bascule sur ton Profil pour créer une Page.',
    switchedToProfile: 'Tu publies maintenant en ton nom',
    switchedToPage: 'Tu publies maintenant au nom de « {{name}} »',
  },
  manage: {
    notPermitted: "Tu n'as pas la permission de gérer cette Page.",
  },
  switchToManage: {
    title: 'Bascule sur cette Page',
    description:
      "Pour gérer {{name}}, passe d'abord ton identité active sur cette Page — le Profil personnel et la Page restent deux espaces séparés.",
    button: 'Devenir {{name}}',
  },
  createPage: {
    limitReachedTitle: 'Limite de Pages atteinte',
    limitReachedBodyFree_one:
      "Tu gères déjà {{count}} Page, le maximum pour un compte gratuit. Passe à Premium pour créer jusqu'à {{premiumLimit}} Pages.",
    limitReachedBodyFree_other:
      "Tu gères déjà {{count}} Pages, le maximum pour un compte gratuit. Passe à Premium pour créer jusqu'à {{premiumLimit}} Pages.",
    limitReachedBodyPremium_one:
      'Tu gères déjà {{count}} Page, le maximum actuel pour un compte Premium.',
    limitReachedBodyPremium_other:
      'Tu gères déjà {{count}} Pages, le maximum actuel pour un compte Premium.',
    limitReachedBodyMax_one: 'Tu gères déjà {{count}} Page, le maximum actuellement autorisé.',
    limitReachedBodyMax_other: 'Tu gères déjà {{count}} Pages, le maximum actuellement autorisé.',
    limitReachedBodyUnknown: 'Tu as atteint la limite de Pages de ta formule actuelle.',
    upgradeToPremiumCta: 'Voir les formules Premium',
  },
  pageSuspended: {
    title: 'Page suspendue',
    explanation:
      'Cette Page a été suspendue suite à une décision de modération. Tu peux consulter le motif et contester cette décision.',
    switchButton: 'Changer de Page ou de profil',
  },
  pageQuotaHidden: {
    title: 'Page masquée',
    explanation:
      "Cette Page dépasse le nombre de Pages inclus dans la formule actuelle du Profil qui la gère. Elle reste invisible pour les autres et ne peut plus publier ni interagir tant que ce nombre n'augmente pas ou qu'une place ne se libère pas (suppression d'une Page plus ancienne).",
  },
  myProfile: {
    identifierBadge: 'Profil - @{{handle}}',
    notFound: 'Profil introuvable.',
    notFoundSignInButton: 'Se connecter',
    verifiedLabel: 'Compte vérifié',
    postsLabel: 'Publications',
    friendsLabel_one: 'Ami·e',
    friendsLabel_other: 'Ami·es',
    postsSectionTitle: 'Mes publications',
    emptyPosts: "Aucune publication pour l'instant.",
  },
  blockedAccounts: {
    title: 'Comptes et Pages bloqués',
    fallbackName: 'Compte',
    unblockButton: 'Débloquer',
    empty: 'Aucun compte ou Page bloqué.',
  },
};
