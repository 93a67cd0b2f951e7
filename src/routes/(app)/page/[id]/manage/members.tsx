export { PageManageMembersScreen as default } from '#/features/pages/team/PageManageMembersScreen';
