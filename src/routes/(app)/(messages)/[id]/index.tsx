export { ConversationScreen as default } from '#/features/messaging/thread/ConversationScreen';
