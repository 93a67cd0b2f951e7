export { IngredientDetailScreen as default } from '#/features/catalog/IngredientDetailScreen';
