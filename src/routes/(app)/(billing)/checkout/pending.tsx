export { CheckoutPendingScreen as default } from '#/features/billing/checkout/CheckoutPendingScreen';
