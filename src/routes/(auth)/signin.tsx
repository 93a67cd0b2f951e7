export { EntryScreen as default } from '#/features/auth/EntryScreen';
