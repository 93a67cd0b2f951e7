export { FollowingScreen as default } from '#/features/profiles/follows/FollowingScreen';
