export { AlbumScreen as default } from '#/features/profiles/AlbumScreen';
