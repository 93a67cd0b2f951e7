import { type ActiveIdentity, useIdentityStore } from './active-identity';
import type { AuthorRef } from './authors';
import { useAccountId } from './session';

export { type ActiveIdentity, useIdentityStore };

/** Whom the signed-in person acts as. `accountId` is the person, also while they act as a Page. */
export type ActiveActor = { accountId: string } & (
  | { kind: 'ACCOUNT' }
  | { kind: 'PAGE'; pageId: string; pageName: string; pageAvatarUrl: string | null }
);

/** Null until both the session and the stored identity are known. */
export function useActiveActor(): ActiveActor | null {
  const accountId = useAccountId();
  const { active, hydrated } = useIdentityStore();
  if (!accountId || !hydrated) return null;
  if (active.type === 'PROFILE') return { kind: 'ACCOUNT', accountId };
  const { pageId, pageName, pageAvatarUrl } = active;
  return { kind: 'PAGE', accountId, pageId, pageName, pageAvatarUrl };
}

/** Tells identities apart: for query keys, caches and React keys. */
export const actorKey = (actor: ActiveActor): string =>
  actor.kind === 'PAGE' ? `${actor.accountId}:${actor.pageId}` : actor.accountId;

/** The id of the Page or the account itself. */
export const actorId = (actor: ActiveActor): string =>
  actor.kind === 'PAGE' ? actor.pageId : actor.accountId;

/** The id for a procedure's parameter "as which Page": null for the person. */
export function actorPageId(actor: ActiveActor | null | undefined): string | null {
  return actor?.kind === 'PAGE' ? actor.pageId : null;
}

export function isActingAsPage(identity: ActiveIdentity, pageId: string | null | undefined) {
  return identity.type === 'PAGE' && !!pageId && identity.pageId === pageId;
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

/** A row that names its author by `author_account_id` or `author_page_id`. */
interface Authored {
  author_account_id: string | null;
  author_page_id: string | null;
}

export const authorRef = (row: Authored): AuthorRef => ({
  authorAccountId: row.author_account_id,
  authorPageId: row.author_page_id,
});

export const isWrittenByActor = (actor: ActiveActor | null | undefined, row: Authored): boolean =>
  isOwnedByActor(actor, { accountId: row.author_account_id, pageId: row.author_page_id });

type IdColumns<Prefix extends string> = {
  [Column in `${Prefix}account_id` | `${Prefix}page_id`]?: string;
};

/**
 * The column that names the acting identity, with its id, to insert a row or to find it with `match`:
 * `account_id` or `page_id`, after what both begin with in that table, such as "follower_".
 */
export const idColumns = <Prefix extends string = ''>(
  actor: ActiveActor,
  prefix: Prefix = '' as Prefix,
) =>
  ({
    [`${prefix}${actor.kind === 'PAGE' ? 'page_id' : 'account_id'}`]: actorId(actor),
  }) as IdColumns<Prefix>;

/** The same for shares and reactions, whose columns have names of their own. */
export const actorColumns = (actor: ActiveActor) =>
  actor.kind === 'PAGE' ? { actor_page_id: actor.pageId } : { account_id: actor.accountId };

/** The column, and its value, by which notifications name the acting identity as their reader. */
export const recipientColumn = (actor: ActiveActor) =>
  actor.kind === 'PAGE'
    ? (['recipient_page_id', actor.pageId] as const)
    : (['account_id', actor.accountId] as const);
