export { PageStatsScreen as default } from '#/features/pages/PageStatsScreen';
