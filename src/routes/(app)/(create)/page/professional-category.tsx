export { CreatePageProfessionalCategoryScreen as default } from '#/features/pages/create/CreatePageProfessionalCategoryScreen';
