export { ManageProductsScreen as default } from '#/features/catalog/manage/ManageProductsScreen';
