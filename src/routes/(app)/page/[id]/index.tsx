export { PageDetailScreen as default } from '#/features/pages/detail/PageDetailScreen';
