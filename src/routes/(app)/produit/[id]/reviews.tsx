export { ProductReviewsScreen as default } from '#/features/catalog/reviews/ReviewScreens';
