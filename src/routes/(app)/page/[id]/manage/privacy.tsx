export { PagePrivacyScreen as default } from '#/features/pages/manage/PagePrivacyScreen';
