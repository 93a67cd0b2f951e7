export { ReportReasonScreen as default } from '#/features/moderation/ReportScreens';
