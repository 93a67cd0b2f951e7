export { AccountProfileScreen as default } from '#/features/profiles/account/AccountProfileScreen';
