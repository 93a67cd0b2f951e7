export { PhotoExamplesScreen as default } from '#/features/scanner/capture/PhotoExamplesScreen';
