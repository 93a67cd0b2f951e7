export { RequestsScreen as default } from '#/features/messaging/requests/RequestsScreen';
