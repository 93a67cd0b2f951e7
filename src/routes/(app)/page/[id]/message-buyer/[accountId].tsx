export { MessageBuyerScreen as default } from '#/features/marketplace/orders/MessageBuyerScreen';
