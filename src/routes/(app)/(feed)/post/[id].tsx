export { PostDetailScreen as default } from '#/features/posts/detail/PostDetailScreen';
