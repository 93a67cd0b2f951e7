export { NewAppealScreen as default } from '#/features/moderation/AppealScreens';
