export { SupportHomeScreen as default } from '#/features/support/SupportHomeScreen';
