export { ModalStack as default } from '#/core/stacks';
