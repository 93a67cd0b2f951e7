import type fr from '../fr/billing';

export default {
  subscription: {
    topBarTitle: 'My subscription',
  },
} satisfies typeof fr;
