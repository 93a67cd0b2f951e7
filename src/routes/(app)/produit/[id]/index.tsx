export { ProductDetailScreen as default } from '#/features/catalog/detail/ProductDetailScreen';
