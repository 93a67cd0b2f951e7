export { SharedProductScanScreen as default } from '#/features/scanner/SharedScanScreens';
