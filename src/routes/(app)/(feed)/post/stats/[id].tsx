export { PostStatsScreen as default } from '#/features/feed/post/PostStatsScreen';
