export { CartScreen as default } from '#/features/marketplace/cart/CartScreen';
