export { ModalStack as default } from '#/ui/stacks';
