export { WriteReviewScreen as default } from '#/features/catalog/reviews/ReviewScreens';
