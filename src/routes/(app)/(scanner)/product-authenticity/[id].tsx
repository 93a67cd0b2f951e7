export { AuthenticityResultScreen as default } from '#/features/scanner/authenticity/AuthenticityResultScreens';
