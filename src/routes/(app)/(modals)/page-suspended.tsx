export { PageSuspendedScreen as default } from '#/features/moderation/PageNotices';
