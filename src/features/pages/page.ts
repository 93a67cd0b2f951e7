import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorKey, actorPageId, idColumns } from '#/core/actor';
import { authorChanged } from '#/core/authors';
import type { SharedChange } from '#/core/changes-since';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { formerPhotosQuery } from '#/features/profiles/photos/former-photos';
import { fetchHiddenPageIds } from './managed-pages';

// A type and not an interface, so that it passes for JSON.
export type PageAddress = {
  street?: string | null;
  city?: string | null;
  country?: string | null;
};

export type Page = NonNullable<Awaited<ReturnType<typeof fetchPage>>>;

async function fetchPage(pageId: string) {
  const page = unwrap(
    await supabase
      .from('pages')
      .select(
        'id, name, handle, category, description, avatar_url, cover_url, verification_status, email, address, beauty_tags, subscription_tier',
      )
      .eq('id', pageId)
      // Staff read deleted ones, too.
      .is('deleted_at', null)
      .maybeSingle(),
  );
  return page && { ...page, address: page.address as PageAddress | null };
}

/** A Page; null when there is none. */
export const pageQuery = (pageId: string) =>
  queryOptions({ queryKey: ['page', pageId], queryFn: () => fetchPage(pageId) });

/** The number of a Page, for its team alone. */
export const fetchPagePhone = async (pageId: string): Promise<string | null> =>
  unwrap(await supabase.rpc('get_page_phone', { p_page_id: pageId }));

async function fetchEditedPage(pageId: string) {
  const [page, phone] = await Promise.all([fetchPage(pageId), fetchPagePhone(pageId)]);
  return page && { ...page, phone };
}

export type EditedPage = NonNullable<Awaited<ReturnType<typeof fetchEditedPage>>>;

/** A Page as its editor starts from it; null when there is none. */
export const editedPageQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page', pageId, 'edited'],
    queryFn: () => fetchEditedPage(pageId),
  });

/** The id of the Page with this handle, however it is written; null when there is none. */
export const pageIdQuery = (handle: string) =>
  queryOptions({
    queryKey: ['page-id', handle],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('pages')
          .select('id')
          .eq('handle', handle.toLowerCase())
          .is('deleted_at', null)
          .maybeSingle(),
      )?.id ?? null,
  });

/** Reloads what screens show of a Page, without waiting for it. */
export function refreshPage(pageId: string) {
  const keys = [
    ['page', pageId],
    formerPhotosQuery({ authorPageId: pageId }).queryKey,
    ['page-membership'],
    ['managed-pages'],
    ['page-limits'],
  ];
  for (const queryKey of keys) void queryClient.invalidateQueries({ queryKey });
}

export const pageCountsQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page', pageId, 'counts'],
    queryFn: async () => {
      const [followers, posts] = await Promise.all([
        supabase.rpc('get_page_follower_count', { p_page_id: pageId }),
        supabase.rpc('get_page_post_count', { p_page_id: pageId }),
      ]);
      return { followers: unwrap(followers) ?? 0, posts: unwrap(posts) ?? 0 };
    },
  });

/** Whether a Page is hidden, because its owner has more of them than the plan allows. */
export const pageIsHiddenQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page', pageId, 'hidden'],
    queryFn: async () => (await fetchHiddenPageIds([pageId])).length > 0,
  });

/** Which of these Pages others can't turn to: suspended, hidden, or with nobody left to answer. */
export async function fetchClosedPageIds(pageIds: string[]): Promise<string[]> {
  return unwrap(await supabase.rpc('get_closed_pages', { p_page_ids: pageIds }));
}

export const pageIsClosedQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page', pageId, 'closed'],
    queryFn: async () => (await fetchClosedPageIds([pageId])).length > 0,
  });

/** Whether the acting identity follows a Page. */
export const isFollowingQuery = (actor: ActiveActor, pageId: string) =>
  queryOptions({
    queryKey: ['page', pageId, 'following', actorKey(actor)],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('follows')
          .select('id')
          .match(idColumns(actor, 'follower_'))
          .eq('target_page_id', pageId)
          .maybeSingle(),
      ) !== null,
  });

export async function setFollowing(actor: ActiveActor, pageId: string, follow: boolean) {
  const follows = supabase.from('follows');
  const follower = idColumns(actor, 'follower_');
  const { error } = follow
    ? await follows.insert({ ...follower, target_page_id: pageId })
    : await follows.delete().match(follower).eq('target_page_id', pageId);
  // Followed already, when the answer to an earlier try was lost.
  if (error?.code !== '23505') unwrap({ data: null, error });
  queryClient.setQueryData(isFollowingQuery(actor, pageId).queryKey, follow);
  queryClient.setQueryData(
    pageCountsQuery(pageId).queryKey,
    (counts) =>
      counts && { ...counts, followers: Math.max(0, counts.followers + (follow ? 1 : -1)) },
  );
  void queryClient.invalidateQueries({ queryKey: ['follows'] });
}

/** Deletes a Page with all that it shows; for its owner. */
export async function deletePage(pageId: string) {
  unwrap(await supabase.rpc('delete_page', { p_page_id: pageId }));
  refreshPage(pageId);
  authorChanged();
}

type PageChange = Database['public']['Tables']['pages']['Update'];

/** `known` is what a form knew of lists and the address: see `sharedChangesSince`. */
export async function updatePage(
  pageId: string,
  change: PageChange,
  known: SharedChange<PageChange>['known'] = {},
) {
  if (Object.keys(change).length === 0) return;
  unwrap(
    await supabase.rpc('update_page', { p_page_id: pageId, p_change: change, p_known: known }),
  );
  refreshPage(pageId);
  authorChanged();
}

/** Records a visit for the Page's team; never fails. */
export async function recordPageView(
  pageId: string,
  context: 'PAGE' | 'SHOP',
  actor: ActiveActor,
): Promise<void> {
  await supabase.rpc('record_page_view', {
    p_page_id: pageId,
    p_context: context,
    p_actor_page_id: actorPageId(actor),
  });
}
