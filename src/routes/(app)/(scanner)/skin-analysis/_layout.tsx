export { PlainStack as default } from '#/ui/stacks';
