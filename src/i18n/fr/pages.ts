export default {
  switchProfile: {
    switchedToPage: 'Tu publies maintenant au nom de « {{name}} »',
  },
  myProfile: {
    verifiedLabel: 'Compte vérifié',
  },
};
