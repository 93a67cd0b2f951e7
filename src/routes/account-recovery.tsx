export { AccountRecoveryScreen as default } from '#/features/auth/AccountRecoveryScreen';
