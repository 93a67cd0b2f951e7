export { EmailUnsubscribeScreen as default } from '#/features/notifications/EmailUnsubscribeScreen';
