import { cutText } from '#/core/text-length';
import type { CompressedImage } from '#/ui/media/image-compression';
import { maxPostBodyLength, type PostAuthorType, type PostCtaType } from '../post-rules';

export const MAX_POST_IMAGES = 6;

/** A post as far as it is written. */
export interface Draft {
  type: 'TEXT' | 'IMAGE';
  text: string;
  /** For whom a person writes; Pages always write for everybody. */
  audience: 'MEMBERS' | 'FRIENDS';
  photos: CompressedImage[];
  ctaType: PostCtaType | null;
  productId: string | null;
  /** The product's own photos take the place of `photos`. */
  usesProductPhotos: boolean;
}

export const EMPTY_DRAFT: Draft = {
  type: 'TEXT',
  text: '',
  audience: 'MEMBERS',
  photos: [],
  ctaType: null,
  productId: null,
  usesProductPhotos: false,
};

export const bodyLimit = (author: PostAuthorType, type: Draft['type']) =>
  maxPostBodyLength(author, type === 'IMAGE');

/** The draft after a change, with all that follows from it. */
export function changeDraft(draft: Draft, change: Partial<Draft>, author: PostAuthorType): Draft {
  const next = { ...draft, ...change };
  if (next.ctaType !== 'BUY_NOW') next.productId = null;
  // The photos were chosen for one product; choosing any asks again.
  if (!next.productId || change.productId) next.usesProductPhotos = false;
  if (change.usesProductPhotos && next.usesProductPhotos) next.type = 'IMAGE';
  next.text = cutText(next.text, bodyLimit(author, next.type));
  return next;
}

export function isReady(draft: Draft, photoCount: number): boolean {
  if (draft.ctaType === 'BUY_NOW' && !draft.productId) return false;
  return draft.type === 'TEXT' ? draft.text.trim() !== '' : photoCount > 0;
}
