export { SkinCaptureScreen as default } from '#/features/skin/SkinCaptureScreen';
