export { BlockedScreen as default } from '#/features/profiles/blocked/BlockedScreen';
