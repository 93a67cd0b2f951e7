import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { updatePage } from './page';

/** The avatars and covers that a Page had before, the latest first. */
export const pagePhotoHistoryQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page', pageId, 'photos'],
    queryFn: async () =>
      unwrap(await supabase.rpc('get_page_photo_history', { p_page_id: pageId })),
  });

/** Shows another photo, or none. The database keeps the former one among those that the Page had. */
export const setPagePhoto = (pageId: string, kind: 'avatar' | 'cover', photo: string | null) =>
  updatePage(pageId, kind === 'avatar' ? { avatar_url: photo } : { cover_url: photo });

export async function deleteFormerPhoto(pageId: string, photoId: string) {
  const deleted_at = new Date().toISOString();
  unwrap(
    await supabase
      .from('page_photo_history')
      .update({ deleted_at })
      .eq('id', photoId)
      .select('id')
      .single(),
  );
  await queryClient.invalidateQueries(pagePhotoHistoryQuery(pageId));
}
