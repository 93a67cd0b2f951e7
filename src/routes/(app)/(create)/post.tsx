export { ComposePostScreen as default } from '#/features/posts/compose/ComposePostScreen';
