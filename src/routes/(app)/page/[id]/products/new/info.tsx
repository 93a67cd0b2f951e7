export { NewProductInfoScreen as default } from '#/features/catalog/editor/NewProductInfoScreen';
