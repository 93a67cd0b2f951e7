export { CheckoutScreen as default } from '#/features/marketplace/checkout/CheckoutScreen';
