export { ChangeEmailScreen as default } from '#/features/settings/account/ChangeEmailScreen';
