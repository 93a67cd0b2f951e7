export { ScannerHubScreen as default } from '#/features/scanner/history/ScannerHubScreen';
