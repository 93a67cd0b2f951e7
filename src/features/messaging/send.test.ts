import { beforeEach, expect, it, vi } from 'vitest';
import { type NewMessage, sendMessage } from './send';

const insertOnce = vi.hoisted(() => vi.fn());
vi.mock('#/core/sending-ids', () => ({ insertOnce }));
beforeEach(() => insertOnce.mockClear());

const message: NewMessage = {
  id: '6f2d3f6e-0000-4000-8000-000000000001',
  conversationId: '6f2d3f6e-0000-4000-8000-000000000002',
  type: 'TEXT',
  senderAccountId: 'a',
};

it.each<[Partial<NewMessage>, string]>([
  [{ body: 'x'.repeat(1001) }, 'ERR-MESSAGING-001'],
  [{ body: '  ' }, 'ERR-MESSAGING-002'],
  [{ attachmentUrl: 'https://x.example/a.jpg' }, 'URL de pièce jointe invalide'],
  [{ attachmentUrl: 'post-media/../a.jpg' }, 'URL de pièce jointe invalide'],
  [{ conversationId: 'x', body: 'x'.repeat(1001) }, 'ERR-MESSAGING-003'],
])('refuses %o before it is sent', async (part, error) => {
  await expect(sendMessage({ ...message, ...part })).rejects.toThrow(error);
  expect(insertOnce).not.toHaveBeenCalled();
});

it('sends a photo alone, as the Page where there is one', async () => {
  await sendMessage({ ...message, attachmentUrl: 'post-media/a.jpg', senderPageId: 'p' });
  const [, row] = insertOnce.mock.calls[0]!;
  expect(row).toMatchObject({ body: null, sender_page_id: 'p', forwarded: false });
  expect(row).not.toHaveProperty('sender_account_id');
});
