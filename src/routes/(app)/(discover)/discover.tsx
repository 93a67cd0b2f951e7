export { DiscoverScreen as default } from '#/features/search/DiscoverScreen';
