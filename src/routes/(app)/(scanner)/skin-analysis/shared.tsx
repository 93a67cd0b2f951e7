export { SharedSkinScanScreen as default } from '#/features/scanner/SharedScanScreens';
