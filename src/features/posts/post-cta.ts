import { type ActiveActor, actorColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import type { Post } from './posts';

/** Whether the Page is known to sell nothing now: false if that can't be read. */
export async function isShopClosed(pageId: string): Promise<boolean> {
  const { data } = await supabase.rpc('get_closed_pages', { p_page_ids: [pageId] });
  return !!data?.length;
}

/** Counts a press of a post's button; never fails. */
export async function recordCtaClick(post: Post, actor: ActiveActor): Promise<void> {
  if (!post.cta_type) return;
  await supabase
    .from('post_cta_clicks')
    .insert({ ...actorColumns(actor), post_id: post.id, cta_type: post.cta_type });
}
