export { PagePremiumBenefitsScreen as default } from '#/features/billing/PremiumBenefitsScreens';
