export { FollowersScreen as default } from '#/features/profiles/follows/FollowersScreen';
