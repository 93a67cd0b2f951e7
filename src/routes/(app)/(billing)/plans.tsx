export { PlansScreen as default } from '#/features/billing/plans/PlansScreen';
