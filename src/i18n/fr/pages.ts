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
    switchedToPage: 'Tu publies maintenant au nom de « {{name}} »',
  },
  myProfile: {
    verifiedLabel: 'Compte vérifié',
  },
};
