export { PublicProductScreen as default } from '#/features/visitors/PublicProductScreen';
