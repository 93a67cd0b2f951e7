/*
 * Holds the limits and rules of a support ticket, for the form and for the check before sending.
 * Each refusal carries its own code in the message, which the tests match on.
 */
import { z } from 'zod';
import { atLeast, atMost } from '#/core/text-length';

export const SUPPORT_TICKET_MAX_PHOTOS = 2;
export const LONGEST_TITLE = 120;
export const LONGEST_DESCRIPTION = 2000;

/**
 * Trimming comes first, so blanks alone count as length 0 and are refused, and blanks at the ends
 * don't use up the limit.
 */
export const supportTicketTitleSchema = z
  .string()
  .trim()
  .refine(atLeast(1), 'ERR-SUPPORT-002: titre requis')
  .refine(
    atMost(LONGEST_TITLE),
    `ERR-SUPPORT-003: titre trop long (${LONGEST_TITLE} caractères maximum)`,
  );

export const supportTicketDescriptionSchema = z
  .string()
  .trim()
  .refine(atLeast(1), 'ERR-SUPPORT-004: description requise')
  .refine(
    atMost(LONGEST_DESCRIPTION),
    `ERR-SUPPORT-005: description trop longue (${LONGEST_DESCRIPTION} caractères maximum)`,
  );

/**
 * Not trimmed: without the `m` flag `$` matches only at the very end, so `delete` followed by a
 * line break is refused.
 */
export const supportTopicKeySchema = z
  .string()
  .regex(/^[a-z0-9_]{1,60}$/, 'ERR-SUPPORT-009: identifiant de sujet invalide');

export const submitSupportTicketSchema = z.object({
  title: supportTicketTitleSchema,
  description: supportTicketDescriptionSchema,
  topicKey: supportTopicKeySchema.optional(),
  storagePaths: z
    .array(z.string())
    .max(SUPPORT_TICKET_MAX_PHOTOS, `ERR-SUPPORT-006: ${SUPPORT_TICKET_MAX_PHOTOS} images maximum`)
    .optional(),
});
