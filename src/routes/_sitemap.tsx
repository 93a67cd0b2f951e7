export { RouteNotFound as default } from '#/core/RouteNotFound';
