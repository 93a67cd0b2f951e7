export { ComposePostScreen as default } from '#/features/feed/compose/ComposePostScreen';
