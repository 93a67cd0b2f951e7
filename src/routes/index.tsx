export { StartScreen as default } from '#/features/auth/StartScreen';
