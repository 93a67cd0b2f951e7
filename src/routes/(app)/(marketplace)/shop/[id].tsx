export { ShopScreen as default } from '#/features/marketplace/shop/ShopScreen';
