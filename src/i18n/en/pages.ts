import type fr from '../fr/pages';

export default {
  myProfile: {
    verifiedLabel: 'Verified account',
  },
} satisfies typeof fr;
