export { PageInvitesScreen as default } from '#/features/pages/team/PageInvitesScreen';
