export { redirectSystemPath } from '#/core/incoming-link';
