import { isId } from '#/core/ids';
import { insertOnce } from '#/core/sending-ids';

export const MESSAGE_BODY_MAX_LENGTH = 1000;

export interface NewMessage {
  /** Made on the device: see `createSendingIds`. */
  id: string;
  conversationId: string;
  type: 'TEXT';
  body: string;
  /** Who writes: an account, or a Page in its place. */
  senderAccountId?: string;
  senderPageId?: string;
  /** The post that the message is about. */
  sourcePostId?: string;
}

export async function sendMessage(message: NewMessage): Promise<void> {
  const body = message.body.trim();
  if (!isId(message.conversationId)) throw new Error('ERR-MESSAGING-003: conversation inconnue');
  if (body.length > MESSAGE_BODY_MAX_LENGTH) {
    throw new Error(
      `ERR-MESSAGING-001: message trop long (${MESSAGE_BODY_MAX_LENGTH} caractères maximum)`,
    );
  }
  if (!body) {
    throw new Error('ERR-MESSAGING-002: un message doit contenir un texte ou une pièce jointe');
  }
  const sender = message.senderPageId
    ? { sender_page_id: message.senderPageId }
    : { sender_account_id: message.senderAccountId };
  await insertOnce('messages', {
    ...sender,
    id: message.id,
    conversation_id: message.conversationId,
    type: message.type,
    body,
    source_post_id: message.sourcePostId ?? null,
  });
}
