export default {
  subscription: {
    topBarTitle: 'Mon abonnement',
  },
};
