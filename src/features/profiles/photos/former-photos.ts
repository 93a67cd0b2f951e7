import { queryOptions } from '@tanstack/react-query';
import { type AuthorRef, authorKey } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';

export type PhotoKind = 'avatar' | 'cover';

/** The avatars and covers that a person or Page had before, the latest first. */
export const formerPhotosQuery = (owner: AuthorRef) =>
  queryOptions({
    queryKey: ['former-photos', authorKey(owner)],
    queryFn: async () =>
      unwrap(
        owner.authorPageId
          ? await supabase.rpc('get_page_photo_history', { p_page_id: owner.authorPageId })
          : await supabase.rpc('get_account_photo_history', {
              p_account_id: owner.authorAccountId ?? '',
            }),
      ),
  });

export async function deleteFormerPhoto(owner: AuthorRef, photoId: string) {
  const deleted = { deleted_at: new Date().toISOString() };
  unwrap(
    await supabase
      .from(owner.authorPageId ? 'page_photo_history' : 'profile_photo_history')
      .update(deleted)
      .eq('id', photoId)
      .select('id')
      .single(),
  );
  await queryClient.invalidateQueries(formerPhotosQuery(owner));
}
