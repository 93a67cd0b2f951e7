export { CheckoutCardScreen as default } from '#/features/billing/checkout/CheckoutCardScreen';
