export { PostStatsScreen as default } from '#/features/posts/detail/PostStatsScreen';
