import { onPersonLeaves } from '#/core/sign-out';
import type { Draft } from './draft';
import type { Delivery } from './publish';

/** A post that failed after its writer had gone on to something else. */
interface UnsentPost {
  /** The identity that wrote it. */
  owner: string;
  draft: Draft;
  delivery: Delivery;
  error: unknown;
}

let unsent: UnsentPost | null = null;

export const unsentPostOf = (owner: string) => (unsent?.owner === owner ? unsent : null);

export function keepUnsentPost(post: UnsentPost | null): void {
  unsent = post;
}

onPersonLeaves(() => keepUnsentPost(null));
