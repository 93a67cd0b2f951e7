export { ProfilePremiumBenefitsScreen as default } from '#/features/billing/PremiumBenefitsScreens';
