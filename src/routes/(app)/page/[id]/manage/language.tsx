export { PageManageLanguageScreen as default } from '#/features/pages/manage/PageManageLanguageScreen';
