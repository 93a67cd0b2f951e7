export { CheckoutMobileMoneyScreen as default } from '#/features/billing/checkout/CheckoutMobileMoneyScreen';
