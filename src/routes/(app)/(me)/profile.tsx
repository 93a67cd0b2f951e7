export { MyProfileScreen as default } from '#/features/profiles/MyProfileScreen';
