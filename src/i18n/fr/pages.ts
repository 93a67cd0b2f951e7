export default {
  myProfile: {
    verifiedLabel: 'Compte vérifié',
  },
};
