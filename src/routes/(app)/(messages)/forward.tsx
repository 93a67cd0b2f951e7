export { ForwardScreen as default } from '#/features/messaging/ForwardScreen';
