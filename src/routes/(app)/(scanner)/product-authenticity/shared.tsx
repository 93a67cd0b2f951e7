export { SharedAuthenticityScreen as default } from '#/features/scanner/authenticity/AuthenticityResultScreens';
