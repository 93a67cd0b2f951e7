export { ReportConfirmationScreen as default } from '#/features/moderation/ReportScreens';
