export { SuspendedAccountScreen as default } from '#/features/moderation/SanctionedAccountScreens';
