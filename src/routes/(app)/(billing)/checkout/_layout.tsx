export { PlainStack as default } from '#/core/stacks';
