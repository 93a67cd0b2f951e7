export { AppealConfirmationScreen as default } from '#/features/moderation/AppealScreens';
