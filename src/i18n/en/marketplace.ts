/**
 * Supplies the English marketplace text, which is just the cart's title.
 */
export default {
  cart: {
    title: 'Cart',
  },
};
