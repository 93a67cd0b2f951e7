export { ModerationWarningScreen as default } from '#/features/moderation/WarningScreen';
