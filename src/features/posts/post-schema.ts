import { z } from 'zod';
import { atLeast, atMost } from '../../core/text-length.ts';
import { maxPostBodyLength, POST_CTA_TYPES, type PostAuthorType } from './post-rules.ts';

const BODY_REQUIRED = 'ERR-CONTENT-001: le contenu de la publication est requis';
const bodyTooLong = (limit: number) =>
  `ERR-CONTENT-002: le contenu de la publication dépasse ${limit} caractères`;

export function postBodySchemaFor(author: PostAuthorType, withMedia: boolean) {
  const limit = maxPostBodyLength(author, withMedia);
  return z.string().refine(atLeast(1), BODY_REQUIRED).refine(atMost(limit), bodyTooLong(limit));
}

/** Apart from the other rules, so that screens that only need a limit load no validation. */
export const createPostSchema = z
  .object({
    authorType: z.enum(['PROFILE', 'PAGE'], 'ERR-CONTENT-006: type d’auteur requis'),
    type: z.enum(['TEXT', 'IMAGE', 'VIDEO'], 'ERR-CONTENT-003: type de publication requis'),
    body: z.string().optional(),
    locale: z.string().optional(),
    visibility: z.enum(['MEMBERS', 'PUBLIC', 'FRIENDS']).optional(),
    placeId: z.uuid().optional(),
    productId: z.uuid().optional(),
    ctaType: z.enum(POST_CTA_TYPES).optional(),
    ctaProductId: z.uuid().optional(),
  })
  .superRefine(({ authorType, type, body = '', ctaType, ctaProductId }, context) => {
    const fail = (field: string, message: string) =>
      context.addIssue({ code: 'custom', path: [field], message });
    if (type === 'TEXT' && !body.trim()) fail('body', BODY_REQUIRED);
    const limit = maxPostBodyLength(authorType, type !== 'TEXT');
    if (!atMost(limit)(body)) fail('body', bodyTooLong(limit));
    if ((ctaType === 'BUY_NOW') !== (ctaProductId !== undefined)) {
      fail(
        'ctaProductId',
        'ERR-CONTENT-005: un produit doit être choisi pour le bouton « Achète maintenant »',
      );
    }
  });
