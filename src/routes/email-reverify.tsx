export { EmailReverifyScreen as default } from '#/features/auth/EmailReverifyScreen';
