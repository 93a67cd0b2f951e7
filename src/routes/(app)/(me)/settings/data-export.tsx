export { DataExportScreen as default } from '#/features/settings/DataExportScreen';
