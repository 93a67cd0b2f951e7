import { randomUUID } from 'expo-crypto';
import { type ActiveActor, idColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import { isAnswerLost, unwrap } from '#/core/errors';
import { withTimeout } from '#/core/with-timeout';
import type { CompressedImage } from '#/ui/media/image-compression';
import { uploadPostImage } from '#/ui/media/upload';
import type { PostCtaType } from '../post-rules';
import { deletePost, type PostVisibility } from '../posts';

interface NewPost {
  type: 'TEXT' | 'IMAGE';
  body: string;
  visibility: PostVisibility;
  ctaType: PostCtaType | null;
  ctaProductId: string | null;
  /** Photos to send, or the references of a product's photos, which are stored already. */
  photos: readonly (CompressedImage | string)[];
}

/** What earlier tries to send a post have achieved. Kept with the post. */
export interface Delivery {
  id?: string;
  /** What was sent under that id. */
  content?: string;
}

interface StoredPhoto {
  url: string;
  width?: number;
  height?: number;
}

/** More uploads at once would all time out on a slow network. */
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
  let hasFailed = false;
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
        done++;
        if (!hasFailed) onProgress(done);
      } catch (error) {
        // Uploads that have started go on, unseen; no other one starts.
        hasFailed = true;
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

async function withdraw(delivery: Delivery): Promise<void> {
  // The deletion may arrive late, so this id is never used again.
  delivery.content = undefined;
  if (delivery.id) await inTime(deletePost(delivery.id));
  delivery.id = undefined;
}

/** Takes back what failed tries may have left, once nobody will try again. */
export const abandon = (delivery: Delivery) => withdraw(delivery).catch(() => undefined);

/** Nobody can tell whether the post has come out. */
export class PostInDoubt extends Error {}

/** Sends the post. Where the answer was lost on its way, the feed knows. */
async function send(id: string, request: PromiseLike<Parameters<typeof unwrap>[0]>) {
  try {
    unwrap(await inTime(request));
  } catch (error) {
    if (!isAnswerLost(error)) throw error;
    const found = await supabase.from('posts').select('id').eq('id', id).maybeSingle();
    if (found.error) throw new PostInDoubt(String(error));
    if (!found.data) throw error;
  }
}

/**
 * Publishes a post with its photos, or fails. Trying again with the same `delivery` goes on where
 * the last try stopped, and never makes a second post.
 */
export async function publishPost(
  post: NewPost,
  {
    actor,
    delivery,
    onProgress,
  }: {
    actor: ActiveActor;
    delivery: Delivery;
    /** Called with how many photos have been sent. */
    onProgress: (done: number) => void;
  },
): Promise<void> {
  const photos = await storePhotos(post.photos, actor.accountId, onProgress);
  const row = {
    ...idColumns(actor, 'author_'),
    type: post.type,
    body: post.body.trim() || null,
    visibility: post.visibility,
    cta_type: post.ctaType,
    cta_product_id: post.ctaProductId,
  };
  const content = JSON.stringify([row, photos]);
  if (delivery.content !== content) {
    await withdraw(delivery);
    delivery.id = randomUUID();
    delivery.content = content;
  }
  const id = delivery.id!;
  await send(id, supabase.rpc('publish_post', { p_post: { id, ...row }, p_photos: photos }));
}
