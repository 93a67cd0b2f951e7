export { PublicPrivacyPolicyScreen as default } from '#/features/settings/PublicPrivacyPolicyScreen';
