export { BroadcastScreen as default } from '#/features/notifications/BroadcastScreen';
