export { ConversationLayout as default } from '#/features/messaging/ConversationLayout';
