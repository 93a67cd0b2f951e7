export { PageManageEditScreen as default } from '#/features/pages/manage/PageManageEditScreen';
