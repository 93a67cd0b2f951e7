export { CreatePageConfirmScreen as default } from '#/features/pages/create/CreatePageConfirmScreen';
