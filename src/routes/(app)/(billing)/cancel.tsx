export { CancelSubscriptionScreen as default } from '#/features/billing/CancelSubscriptionScreen';
