export { SupportReportScreen as default } from '#/features/support/SupportReportScreen';
