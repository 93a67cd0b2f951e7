export { PageQuotaHiddenScreen as default } from '#/features/moderation/PageNotices';
