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

/** The oldest first: a second one may fail before the first was looked at. */
let unsent: readonly UnsentPost[] = [];

export const unsentPostOf = (owner: string) => unsent.find((post) => post.owner === owner) ?? null;

export function keepUnsentPost(post: UnsentPost): void {
  unsent = [...unsent, post];
}

export function dropUnsentPost(post: UnsentPost | null): void {
  unsent = unsent.filter((other) => other !== post);
}

onPersonLeaves(() => {
  unsent = [];
});
