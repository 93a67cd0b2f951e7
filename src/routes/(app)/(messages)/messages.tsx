export { MessagesScreen as default } from '#/features/messaging/list/MessagesScreen';
