export { ProSpaceScreen as default } from '#/features/pages/pro-space/ProSpaceScreen';
