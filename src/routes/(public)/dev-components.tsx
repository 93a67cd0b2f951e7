export { ComponentsScreen as default } from '#/ui/showcase/ComponentsScreen';
