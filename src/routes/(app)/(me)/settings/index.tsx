export { SettingsHomeScreen as default } from '#/features/settings/SettingsHomeScreen';
