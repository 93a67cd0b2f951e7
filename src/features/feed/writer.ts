import type { ActiveActor } from '#/core/identity';

/** Names the acting identity as the author of a post or comment. */
export function authorColumns(actor: ActiveActor) {
  return actor.kind === 'PAGE'
    ? { author_page_id: actor.pageId }
    : { author_account_id: actor.accountId };
}

/** Names the acting identity as whoever shares, reacts or presses. */
export function actorColumns(actor: ActiveActor) {
  return actor.kind === 'PAGE' ? { actor_page_id: actor.pageId } : { account_id: actor.accountId };
}
