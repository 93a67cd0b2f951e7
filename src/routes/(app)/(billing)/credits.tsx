export { ScannerCreditsScreen as default } from '#/features/scanner/ScannerCreditsScreen';
