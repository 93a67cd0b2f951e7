export { ReservationsScreen as default } from '#/features/marketplace/orders/ReservationsScreen';
