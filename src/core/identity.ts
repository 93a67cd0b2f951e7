import { type ActiveIdentity, useIdentityStore } from './active-identity';
import { useSessionStore } from './session';

export { type ActiveIdentity, useIdentityStore };

/** The same choice as rows name it: the Page's id in the Page column, else the account's. */
export type ActiveActor =
  | { kind: 'PAGE'; pageId: string; pageName: string; pageAvatarUrl: string | null }
  | { kind: 'ACCOUNT'; accountId: string };

export function isActingAsPage(identity: ActiveIdentity, pageId: string | null | undefined) {
  return identity.type === 'PAGE' && !!pageId && identity.pageId === pageId;
}

/** None until both the session and the stored identity are known. */
export function useActiveActor(): ActiveActor | null {
  const accountId = useSessionStore((state) => state.session?.user.id);
  const { active, hydrated } = useIdentityStore();
  if (!accountId || !hydrated) return null;
  if (active.type === 'PROFILE') return { kind: 'ACCOUNT', accountId };
  const { pageId, pageName, pageAvatarUrl } = active;
  return { kind: 'PAGE', pageId, pageName, pageAvatarUrl };
}

export function actorPageId(actor: ActiveActor | null | undefined): string | null {
  return actor?.kind === 'PAGE' ? actor.pageId : null;
}

export function isOwnedByActor(
  actor: ActiveActor | null | undefined,
  owner: { accountId?: string | null; pageId?: string | null },
): boolean {
  if (!actor) return false;
  return actor.kind === 'PAGE'
    ? owner.pageId === actor.pageId
    : owner.accountId === actor.accountId;
}
