export { ScanHistoryScreen as default } from '#/features/scanner/history/ScanHistoryScreen';
