export { AccountVerificationScreen as default } from '#/features/verification/AccountVerificationScreen';
