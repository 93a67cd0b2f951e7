export { SkinResultScreen as default } from '#/features/skin/SkinResultScreens';
