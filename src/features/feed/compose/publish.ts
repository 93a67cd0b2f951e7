import { randomUUID } from 'expo-crypto';
import { supabase } from '#/core/client';
import { BackendError } from '#/core/errors';
import type { ActiveActor } from '#/core/identity';
import type { CompressedImage } from '#/ui/media/image-compression';
import { uploadPostImage, withTimeout } from '#/ui/media/upload';
import type { PostCtaType } from '../post-rules';
import { deletePost, type PostVisibility } from '../posts';
import { authorColumns } from '../writer';

export interface NewPost {
  type: 'TEXT' | 'IMAGE';
  body: string;
  visibility: PostVisibility;
  ctaType: PostCtaType | null;
  ctaProductId: string | null;
  /** Photos to send, or the references of a product's photos, which are stored already. */
  photos: readonly (CompressedImage | string)[];
}

/** How far a post got over all the tries to send it. Belongs to one post, and is kept with it. */
export interface Delivery {
  id?: string;
  /** What was sent under that id. */
  content?: string;
  /** Its removal was asked for, and may still arrive: the id must not be used again. */
  withdrawn?: boolean;
}

interface StoredPhoto {
  url: string;
  width?: number;
  height?: number;
}

/** More at once would each be so slow on a poor network that all of them run out of time. */
const UPLOADS_AT_ONCE = 3;
const WRITE_TIMEOUT = 30_000;

const uploads = new WeakMap<CompressedImage, Promise<string>>();

/** Sends a photo once: later tries share the upload under way, or its result. */
function uploadOnce(photo: CompressedImage, accountId: string): Promise<string> {
  const known = uploads.get(photo);
  if (known) return known;
  const upload = uploadPostImage(accountId, photo.base64, photo.mimeType, 'POST');
  uploads.set(photo, upload);
  upload.catch(() => uploads.delete(photo));
  return upload;
}

async function storePhotos(
  photos: NewPost['photos'],
  accountId: string,
  onProgress: (done: number) => void,
): Promise<StoredPhoto[]> {
  const stored: StoredPhoto[] = [];
  let next = 0;
  let done = 0;
  const work = async () => {
    while (next < photos.length) {
      const place = next++;
      const photo = photos[place]!;
      if (typeof photo === 'string') {
        stored[place] = { url: photo };
        continue;
      }
      try {
        const url = await uploadOnce(photo, accountId);
        stored[place] = { url, width: photo.width, height: photo.height };
        onProgress(++done);
      } catch (error) {
        // The others end what they have begun, and begin nothing more.
        next = photos.length;
        throw error;
      }
    }
  };
  await Promise.all(Array.from({ length: UPLOADS_AT_ONCE }, work));
  return stored;
}

const inTime = <T>(request: PromiseLike<T>) =>
  withTimeout(request, WRITE_TIMEOUT, () => new Error('ERR-NET-TIMEOUT: publication trop longue'));

/** A row that is there already came with an earlier try, whose answer was lost. */
async function insertOnce(table: 'posts' | 'post_media', rows: object): Promise<void> {
  const { error } = await inTime(supabase.from(table).insert(rows, { defaultToNull: true }));
  if (error && error.code !== '23505') throw new BackendError(error);
}

async function withdraw(delivery: Delivery): Promise<void> {
  if (!delivery.id) return;
  delivery.withdrawn = true;
  await inTime(deletePost(delivery.id));
  delete delivery.id;
  delivery.withdrawn = false;
}

/** Takes back what failed tries may have left, once nobody will try again. */
export const abandon = (delivery: Delivery) => withdraw(delivery).catch(() => undefined);

/**
 * Publishes a post with its photos, or fails. Trying again with the same `delivery` goes on where
 * the last try stopped, and never makes a second post.
 */
export async function publishPost(
  post: NewPost,
  {
    actor,
    accountId,
    delivery,
    onProgress,
  }: {
    actor: ActiveActor;
    accountId: string;
    delivery: Delivery;
    /** Hears how many photos have been sent. */
    onProgress: (done: number) => void;
  },
): Promise<void> {
  const photos = await storePhotos(post.photos, accountId, onProgress);
  const row = {
    ...authorColumns(actor),
    type: post.type,
    body: post.body.trim() || null,
    visibility: post.visibility,
    status: 'PUBLISHED',
    cta_type: post.ctaType,
    cta_product_id: post.ctaProductId,
  };
  const content = JSON.stringify([row, photos]);
  if (delivery.withdrawn || delivery.content !== content) await withdraw(delivery);
  delivery.id ??= randomUUID();
  delivery.content = content;

  const id = delivery.id;
  await insertOnce('posts', { id, ...row });
  if (photos.length === 0) return;
  try {
    await insertOnce(
      'post_media',
      photos.map((photo, position) => ({ post_id: id, position, ...photo })),
    );
  } catch (error) {
    // Nobody should find the post without its photos.
    await abandon(delivery);
    throw error;
  }
}
