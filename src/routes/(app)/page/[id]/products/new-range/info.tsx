export { NewProductRangeInfoScreen as default } from '#/features/catalog/ranges/NewProductRangeInfoScreen';
