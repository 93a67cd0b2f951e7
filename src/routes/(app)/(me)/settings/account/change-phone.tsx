export { ChangePhoneScreen as default } from '#/features/settings/account/ChangePhoneScreen';
