export { AuthenticityCaptureScreen as default } from '#/features/scanner/authenticity/AuthenticityCaptureScreen';
