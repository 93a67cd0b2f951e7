export { SavedItemsScreen as default } from '#/features/profiles/SavedItemsScreen';
