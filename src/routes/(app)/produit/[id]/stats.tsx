export { ProductStatsScreen as default } from '#/features/catalog/ProductStatsScreen';
