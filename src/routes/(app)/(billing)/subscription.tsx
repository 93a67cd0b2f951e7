export { SubscriptionScreen as default } from '#/features/billing/SubscriptionScreen';
