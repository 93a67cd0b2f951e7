export { DeviceReverifyScreen as default } from '#/features/auth/DeviceReverifyScreen';
