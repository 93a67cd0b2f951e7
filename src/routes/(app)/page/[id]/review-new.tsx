export { WritePageReviewScreen as default } from '#/features/catalog/reviews/ReviewScreens';
