export { ProductRangeDetailScreen as default } from '#/features/catalog/ranges/ProductRangeDetailScreen';
