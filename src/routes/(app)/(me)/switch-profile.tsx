export { SwitchProfileScreen as default } from '#/features/pages/SwitchProfileScreen';
