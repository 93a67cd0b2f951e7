import type { ActiveActor } from '#/core/actor';

/** Whose cart is meant: the Page that an address names, else the acting identity. */
export const buyerOf = (actor: ActiveActor, pageId: string | undefined): ActiveActor =>
  pageId
    ? { kind: 'PAGE', accountId: actor.accountId, pageId, pageName: '', pageAvatarUrl: null }
    : actor;
