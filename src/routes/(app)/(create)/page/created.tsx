export { PageCreatedScreen as default } from '#/features/pages/create/PageCreatedScreen';
