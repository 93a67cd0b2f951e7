export { PageVerificationScreen as default } from '#/features/pages/PageVerificationScreen';
