export { PageManageHomeScreen as default } from '#/features/pages/manage/PageManageHomeScreen';
