/**
 * Supplies the French title of the cart, the one string in this group.
 */
export default {
  cart: {
    title: 'Panier',
  },
};
