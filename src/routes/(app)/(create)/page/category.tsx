export { CreatePageTypeScreen as default } from '#/features/pages/create/CreatePageTypeScreen';
