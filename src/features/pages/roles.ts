import type { PageMemberRole } from './manage-access';

const ROLE_TEXTS = {
  OWNER: 'manage.roleOwner',
  ADMIN: 'manage.roleAdmin',
  EDITOR: 'manage.roleEditor',
  MODERATOR: 'manage.roleModerator',
  ANALYST: 'manage.roleAnalyst',
  VIEWER: 'manage.roleViewer',
} as const satisfies Record<PageMemberRole, string>;

/** The text, below "pages:", that names a role. */
export const roleText = (role: PageMemberRole) => ROLE_TEXTS[role] ?? ROLE_TEXTS.VIEWER;
