export { PasswordScreen as default } from '#/features/settings/account/PasswordScreen';
