export { OrderDetailScreen as default } from '#/features/marketplace/orders/OrderDetailScreen';
