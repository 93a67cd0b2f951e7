export { EditShopScreen as default } from '#/features/pages/manage/EditShopScreen';
