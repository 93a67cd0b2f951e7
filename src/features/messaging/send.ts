import { isId } from '#/core/ids';
import { insertOnce } from '#/core/sending-ids';
import { isStoredMediaValue } from '#/ui/media/stored-media';

export const MESSAGE_BODY_MAX_LENGTH = 1000;

export interface NewMessage {
  /** The writer's choice, kept by every further try: see `insertOnce`. */
  id: string;
  conversationId: string;
  type: 'TEXT' | 'IMAGE';
  body?: string | null;
  /** The photo as it is stored: bucket and path. */
  attachmentUrl?: string | null;
  replyToId?: string;
  /** Who writes: an account, or a Page in its place. */
  senderAccountId?: string;
  senderPageId?: string;
  forwarded?: boolean;
  /** What the message is about. */
  sourceProductId?: string;
  sourceOrderId?: string;
  sourcePostId?: string;
}

/** Why a message can't be sent, or nothing. By hand, so that the feed loads no validation library. */
function faultOf({ conversationId, body, attachmentUrl }: NewMessage): string | undefined {
  if (!isId(conversationId)) return 'ERR-MESSAGING-003: conversation inconnue';
  if (body && body.length > MESSAGE_BODY_MAX_LENGTH) {
    return `ERR-MESSAGING-001: message trop long (${MESSAGE_BODY_MAX_LENGTH} caractères maximum)`;
  }
  if (attachmentUrl && !isStoredMediaValue(attachmentUrl)) return 'URL de pièce jointe invalide';
  if (!body?.trim() && !attachmentUrl) {
    return 'ERR-MESSAGING-002: un message doit contenir un texte ou une pièce jointe';
  }
}

export async function sendMessage(message: NewMessage): Promise<void> {
  const fault = faultOf(message);
  if (fault) throw new Error(fault);
  await insertOnce('messages', {
    ...(message.senderPageId
      ? { sender_page_id: message.senderPageId }
      : { sender_account_id: message.senderAccountId }),
    id: message.id,
    conversation_id: message.conversationId,
    type: message.type,
    body: message.body || null,
    attachment_url: message.attachmentUrl ?? null,
    reply_to_id: message.replyToId ?? null,
    forwarded: message.forwarded ?? false,
    source_product_id: message.sourceProductId ?? null,
    source_order_id: message.sourceOrderId ?? null,
    source_post_id: message.sourcePostId ?? null,
  });
}
