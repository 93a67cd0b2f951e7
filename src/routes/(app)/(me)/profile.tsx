export { MyProfileScreen as default } from '#/features/profiles/own/MyProfileScreen';
