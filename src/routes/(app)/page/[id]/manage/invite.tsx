export { PageManageInviteScreen as default } from '#/features/pages/team/PageManageInviteScreen';
