export { ShopSuspendedScreen as default } from '#/features/moderation/PageNotices';
