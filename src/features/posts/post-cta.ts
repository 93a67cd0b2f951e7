import { type ActiveActor, actorColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import type { Post } from './posts';

/** Whether the Page is known to be suspended: false if that can't be read. */
export async function isPageSuspended(pageId: string): Promise<boolean> {
  const { data } = await supabase
    .from('pages')
    .select('verification_status')
    .eq('id', pageId)
    .maybeSingle();
  return data?.verification_status === 'SUSPENDED';
}

/** Counts a press of a post's button; never fails. */
export async function recordCtaClick(post: Post, actor: ActiveActor): Promise<void> {
  if (!post.cta_type) return;
  await supabase
    .from('post_cta_clicks')
    .insert({ ...actorColumns(actor), post_id: post.id, cta_type: post.cta_type });
}
