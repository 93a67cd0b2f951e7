export { PublicPageScreen as default } from '#/features/visitors/PublicPageScreen';
