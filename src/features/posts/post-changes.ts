import type { Query } from '@tanstack/react-query';
import { queryClient } from '#/core/query';
import { changeFeedCache } from '../feed/feed-cache';
import type { FullPost } from './posts';

/**
 * Changes posts in everything that was read. The keys of all queries that hold posts begin with
 * "posts"; a post may stand anywhere in their data, and is known by its id.
 */
const POSTS = 'posts';

/** A post as some list holds it, perhaps with more than this, or without its photos. */
type ShownPost = Pick<FullPost, 'id' | 'body' | 'engagement'>;

/** Must return the same for a post that it has changed already. */
type PostChange = <P extends ShownPost>(post: P) => P;

interface Change {
  postId: string;
  /** Null takes the post away. */
  make: PostChange | null;
}

const GONE = Symbol('gone');

/** The data after a change; the same object where nothing changed. */
function applyTo(data: unknown, change: Change): unknown {
  if (typeof data !== 'object' || data === null) return data;
  if (Array.isArray(data)) {
    const next = data.map((part) => applyTo(part, change)).filter((part) => part !== GONE);
    const isSame = next.length === data.length && next.every((part, i) => part === data[i]);
    return isSame ? data : next;
  }
  if ('id' in data && data.id === change.postId) {
    if (!change.make) return GONE;
    return isPost(data) ? change.make(data) : data;
  }
  if (isPost(data)) return data;
  const next: Record<string, unknown> = {};
  let isSame = true;
  for (const [name, part] of Object.entries(data)) {
    next[name] = applyTo(part, change);
    // What is about the post, such as a repost, goes with it.
    if (next[name] === GONE) return GONE;
    isSame &&= next[name] === part;
  }
  return isSame ? data : next;
}

const isPost = (data: object): data is ShownPost => 'engagement' in data;

function applyAll(query: Query, changes: Iterable<Change>) {
  const before = query.state.data;
  let data = before;
  for (const change of changes) {
    data = applyTo(data, change);
    // The query was about this post alone.
    if (data === GONE) data = null;
  }
  if (data !== before) query.setData(data, { updatedAt: query.state.dataUpdatedAt, manual: true });
}

const queries = queryClient.getQueryCache();
/** Changes made while a query was loading: its result may be from before them. */
const missedBy = new WeakMap<Query, Change[]>();
/** Changes that are shown but not stored yet: no result includes them. */
const unsaved = new Set<Change>();

queries.subscribe((event) => {
  if (event.type !== 'updated' || event.query.queryKey[0] !== POSTS) return;
  const { action, query } = event;
  if (action.type === 'fetch') missedBy.set(query, [...unsaved]);
  if (action.type === 'success' && !action.manual) {
    const missed = missedBy.get(query) ?? [];
    missedBy.delete(query);
    applyAll(query, missed);
  }
});

function show(change: Change) {
  for (const query of queries.findAll({ queryKey: [POSTS] })) {
    if (query.state.fetchStatus !== 'idle') {
      missedBy.set(query, [...(missedBy.get(query) ?? []), change]);
    }
    // Unsaved changes are applied again, in case the data was read after they were made.
    applyAll(query, [change, ...unsaved]);
  }
  void changeFeedCache((items) => applyTo(items, change) as unknown[]);
}

/**
 * Changes a post wherever it is shown, also in lists that are loading. Where the change is shown
 * before it is stored, `saving` is the write.
 */
export function changePost(postId: string, make: PostChange, saving?: Promise<unknown>): void {
  const change = { postId, make };
  if (saving) {
    unsaved.add(change);
    const forget = () => void unsaved.delete(change);
    saving.then(forget, forget);
  }
  show(change);
}

/** Takes a deleted post out of everything that is shown. */
export const removePost = (postId: string) => show({ postId, make: null });

/** A post that some list has read already. */
export function findPost(postId: string): FullPost | undefined {
  let found: FullPost | undefined;
  const look: PostChange = (post) => {
    if ('media' in post) found ??= post as unknown as FullPost;
    return post;
  };
  for (const { state } of queries.findAll({ queryKey: [POSTS] })) {
    applyTo(state.data, { postId, make: look });
    if (found) break;
  }
  return found;
}
