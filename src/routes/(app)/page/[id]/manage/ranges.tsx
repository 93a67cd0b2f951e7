export { ManageRangesScreen as default } from '#/features/catalog/ranges/ManageRangesScreen';
