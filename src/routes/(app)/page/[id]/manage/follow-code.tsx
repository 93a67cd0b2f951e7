export { PageFollowCodeScreen as default } from '#/features/pages/follow-codes/PageFollowCodeScreen';
