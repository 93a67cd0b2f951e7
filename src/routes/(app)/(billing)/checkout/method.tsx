export { CheckoutMethodScreen as default } from '#/features/billing/checkout/CheckoutMethodScreen';
