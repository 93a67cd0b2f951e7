export { PageRtInsightsScreen as default } from '#/features/pages/insights/PageRtInsightsScreen';
