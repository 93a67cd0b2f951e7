export { CreatePageDetailsScreen as default } from '#/features/pages/create/CreatePageDetailsScreen';
