export { PromotionsScreen as default } from '#/features/catalog/promotions/PromotionsScreen';
