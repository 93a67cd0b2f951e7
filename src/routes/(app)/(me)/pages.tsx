export { MyPagesScreen as default } from '#/features/pages/MyPagesScreen';
