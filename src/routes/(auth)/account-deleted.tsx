export { AccountDeletedScreen as default } from '#/features/moderation/SanctionedAccountScreens';
