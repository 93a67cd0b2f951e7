export { ContactSellerScreen as default } from '#/features/marketplace/ContactSellerScreen';
