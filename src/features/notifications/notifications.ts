import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, recipientColumn } from '#/core/actor';
import { type AuthorInfo, type AuthorRef, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { queryClient, showWhileSaving } from '#/core/query';
import type { TemplateValues } from './notification-text';

const SHOWN = 50;

export type Notification = Awaited<ReturnType<typeof fetchNotifications>>[number];

const actorOf = (row: {
  actor_account_id: string | null;
  actor_page_id: string | null;
}): AuthorRef => ({ authorAccountId: row.actor_account_id, authorPageId: row.actor_page_id });

/** What kind of content each decision removed. */
async function fetchRemovedKinds(
  decisionIds: string[],
): Promise<Map<string | null, string | null>> {
  if (decisionIds.length === 0) return new Map();
  const { data } = await supabase.rpc('get_removal_context_batch', { p_decision_ids: decisionIds });
  // Without it, the texts say "content": no reason to hide the whole list.
  return new Map(data?.map((removal) => [removal.decision_id, removal.content_type]));
}

async function fetchNotifications(actor: ActiveActor) {
  const [column, id] = recipientColumn(actor);
  const rows = unwrap(
    await supabase
      .from('notifications')
      .select(
        'id, type, actor_account_id, actor_page_id, target_type, target_id, read_at, created_at, body_i18n',
      )
      .eq(column, id)
      .order('created_at', { ascending: false })
      .order('id')
      .limit(SHOWN),
  );
  const removals = rows.filter((row) => row.type === 'CONTENT_REMOVED');
  const [authors, removedKinds] = await Promise.all([
    fetchAuthorDirectory(rows.map(actorOf)),
    fetchRemovedKinds(removals.map((row) => row.target_id).filter(isId)),
  ]);
  return rows.map((row) => ({
    ...row,
    body_i18n: row.body_i18n as TemplateValues,
    /** Who caused it; null when it comes from the platform itself. */
    by: row.actor_account_id || row.actor_page_id ? actorOf(row) : null,
    author: authors[authorKey(actorOf(row))] as AuthorInfo | undefined,
    /** For what moderation removed: "comment", "post" or "product". */
    removedKind: removedKinds.get(row.target_id),
  }));
}

/** The newest notifications of the acting identity. */
export const notificationsQuery = (actor: ActiveActor) =>
  queryOptions({
    queryKey: ['notifications', 'list', recipientColumn(actor)[1]],
    queryFn: () => fetchNotifications(actor),
  });

/** Seen are all of them, also those beyond the list: the number at the bell goes. */
export async function markAllSeen(actor: ActiveActor): Promise<void> {
  const [column, id] = recipientColumn(actor);
  const seen = { seen_at: new Date().toISOString() };
  unwrap(await supabase.from('notifications').update(seen).eq(column, id).is('seen_at', null));
}

/** Reads one, or all of them, those beyond the list included. It shows at once. */
export async function markRead(actor: ActiveActor, only?: Notification): Promise<void> {
  const options = notificationsQuery(actor);
  const read_at = new Date().toISOString();
  const [column, id] = recipientColumn(actor);
  const unread = supabase
    .from('notifications')
    .update({ read_at })
    .eq(column, id)
    .is('read_at', null);
  try {
    await showWhileSaving<Notification[]>(
      options.queryKey,
      (shown) =>
        shown.map((row) =>
          row.read_at || (only && row.id !== only.id) ? row : { ...row, read_at },
        ),
      async () => unwrap(await (only ? unread.eq('id', only.id) : unread)),
    );
  } catch (error) {
    void queryClient.invalidateQueries(options);
    throw error;
  }
}
