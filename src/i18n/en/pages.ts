import type fr from '../fr/pages';

export default {
  switchProfile: {
    switchedToPage: 'You\'re now posting as "{{name}}"',
  },
  myProfile: {
    verifiedLabel: 'Verified account',
  },
} satisfies typeof fr;
