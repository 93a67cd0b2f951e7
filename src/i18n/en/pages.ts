import type fr from '../fr/pages';

export default {
  accountSecurity: {
    newPasswordExplanation:
      'Choose your password: at least 10 characters, with at least one letter and one digit. If you forget it, a recovery code can be sent to your email address.',
    newPasswordLabel: 'New password',
    confirmPasswordLabel: 'Confirm password',
    savePasswordButton: 'Save password',
    passwordRules: 'At least 10 characters, with at least one letter and one digit.',
    passwordMismatch: "The two passwords don't match.",
  },
  switchProfile: {
    switchedToPage: 'You\'re now posting as "{{name}}"',
  },
  myProfile: {
    verifiedLabel: 'Verified account',
  },
} satisfies typeof fr;
