export { RouteNotFound as default } from '#/ui/RouteNotFound';
