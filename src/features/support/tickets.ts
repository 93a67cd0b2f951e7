import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import type { PickedAsset } from '#/platform/image-types';
import { MAX_SUPPORT_IMAGE_DIMENSION, resizeToNearestPreset } from '#/ui/media/image-compression';
import { resolveSignedImageUrl } from '#/ui/media/stored-media';
import { createSupportMediaSignedUrl, uploadSupportMedia } from '#/ui/media/upload';

export type SupportTicketStatus = Database['public']['Tables']['support_tickets']['Row']['status'];

/** One of the person's tickets. The database shows it to them and to the staff: for all others there is none. */
export const ticketQuery = (id: string) =>
  queryOptions({
    queryKey: ['support', 'ticket', id],
    queryFn: async () => {
      if (!isId(id)) return null;
      return unwrap(
        await supabase
          .from('support_tickets')
          .select(
            'id, title, description, status, created_at, media:support_ticket_media(storage_path)',
          )
          .eq('id', id)
          .order('position', { referencedTable: 'media' })
          .maybeSingle(),
      );
    },
  });

/** Addresses of a ticket's photos, good for an hour. One that is gone is left out. */
export const ticketPhotosQuery = (paths: readonly string[]) =>
  queryOptions({
    queryKey: ['support', 'photos', paths],
    staleTime: 50 * 60_000,
    queryFn: async () => {
      const addresses = await Promise.all(
        paths.map((path) =>
          createSupportMediaSignedUrl(path).catch((error: Error) => {
            if (/not found/i.test(error.message)) return null;
            throw error;
          }),
        ),
      );
      return addresses.flatMap((address) => resolveSignedImageUrl(address) ?? []);
    },
  });

// What was sent stays there when something after it fails: trying again costs no second upload.
const storedPhotos = new WeakMap<PickedAsset, string>();

async function storePhoto(accountId: string, photo: PickedAsset): Promise<string> {
  const stored = storedPhotos.get(photo);
  if (stored) return stored;
  const { base64, mimeType } = await resizeToNearestPreset(
    photo.uri,
    photo.width,
    photo.height,
    'SUPPORT',
    MAX_SUPPORT_IMAGE_DIMENSION,
  );
  const path = await uploadSupportMedia(accountId, base64, mimeType);
  storedPhotos.set(photo, path);
  return path;
}

/** Sends a ticket with its photos, and returns its id. It comes from the person, also while they act as a Page. */
export async function submitTicket(
  accountId: string,
  ticket: { title: string; description: string; topicKey?: string },
  photos: readonly PickedAsset[],
): Promise<string> {
  const paths = await Promise.all(photos.map((photo) => storePhoto(accountId, photo)));
  return unwrap(
    await supabase.rpc('submit_support_ticket', {
      p_title: ticket.title,
      p_description: ticket.description,
      p_storage_paths: paths,
      p_topic_key: ticket.topicKey ?? null,
    }),
  );
}
