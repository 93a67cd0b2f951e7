export { redirectSystemPath } from '#/shell/incoming-link';
