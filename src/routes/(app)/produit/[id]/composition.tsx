export { ProductCompositionScreen as default } from '#/features/catalog/composition/ProductCompositionScreen';
