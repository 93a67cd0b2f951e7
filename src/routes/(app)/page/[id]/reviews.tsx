export { PageReviewsScreen as default } from '#/features/catalog/reviews/ReviewScreens';
