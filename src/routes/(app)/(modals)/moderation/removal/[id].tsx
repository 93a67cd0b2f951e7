export { ModerationRemovalScreen as default } from '#/features/moderation/RemovalScreen';
