export { FriendsScreen as default } from '#/features/profiles/friends/FriendsScreen';
