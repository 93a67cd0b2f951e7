export { SharedSkinScreen as default } from '#/features/skin/SkinResultScreens';
