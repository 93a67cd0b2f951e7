import { onlineManager } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { create } from 'zustand';
import type { ActiveActor } from '#/core/actor';
import { classifySupabaseError } from '#/core/errors';
import { queryClient } from '#/core/query';
import { onPersonLeaves, PERSONAL_KEY } from '#/core/sign-out';
import { storage } from '#/platform/storage';
import type { CompressedImage } from '#/ui/media/image-compression';
import { uploadPostImage } from '#/ui/media/upload';
import { sendMessage } from '../send';

export interface Outgoing {
  /** Chosen here and kept by every further try, so that a message never arrives twice. */
  id: string;
  conversationId: string;
  sender: ActiveActor;
  body: string;
  photo?: Pick<CompressedImage, 'uri' | 'base64' | 'mimeType'>;
  /** Where the photo is stored, once it is. */
  attachmentUrl?: string;
  replyToId?: string;
  written_at: string;
  state: 'sending' | 'sent' | 'failed';
  /** Why it failed, as the backend told. */
  failure?: string;
}

const STORAGE_KEY = `${PERSONAL_KEY}outgoing-messages`;

/** What was written here and is not yet seen to have arrived; it outlives the screen and the app. */
export const useOutbox = create<{ outgoing: Outgoing[] }>(() => ({ outgoing: [] }));

const change = (to: (outgoing: Outgoing[]) => Outgoing[]) =>
  useOutbox.setState(({ outgoing }) => ({ outgoing: to(outgoing) }));
const update = (id: string, part: Partial<Outgoing>) =>
  change((all) => all.map((message) => (message.id === id ? { ...message, ...part } : message)));
const find = (id: string) => useOutbox.getState().outgoing.find((message) => message.id === id);

const sentPhotos = new Map<string, string>();

/** What was sent from here is shown from here, in place of being loaded again. */
export const localPhoto = (attachmentUrl: string) => sentPhotos.get(attachmentUrl) ?? attachmentUrl;

const RETRY_MS = 15_000;
let retryTimer: ReturnType<typeof setTimeout> | undefined;

/** Messages to one conversation go one after the other, and so arrive in their order. */
const queues = new Map<string, Promise<void>>();

async function deliver(id: string): Promise<void> {
  const message = find(id);
  if (!message) return;
  const { conversationId, sender, photo, body, replyToId } = message;
  try {
    let { attachmentUrl } = message;
    if (photo && !attachmentUrl) {
      const { base64, mimeType } = photo;
      attachmentUrl = await uploadPostImage(sender.accountId, base64, mimeType, 'MESSAGE');
      sentPhotos.set(attachmentUrl, photo.uri);
      update(id, { attachmentUrl });
    }
    await sendMessage({
      id,
      conversationId,
      type: attachmentUrl ? 'IMAGE' : 'TEXT',
      body,
      attachmentUrl,
      replyToId,
      ...(sender.kind === 'PAGE'
        ? { senderPageId: sender.pageId }
        : { senderAccountId: sender.accountId }),
    });
  } catch (error) {
    update(id, { state: 'failed', failure: String(error) });
    clearTimeout(retryTimer);
    retryTimer = setTimeout(retryUnsent, RETRY_MS);
    return;
  }
  update(id, { state: 'sent' });
  void queryClient.invalidateQueries({ queryKey: ['thread', conversationId] });
  void queryClient.invalidateQueries({ queryKey: ['conversations'] });
}

function enqueue({ id, conversationId }: Outgoing): void {
  const before = queues.get(conversationId) ?? Promise.resolve();
  queues.set(
    conversationId,
    before.then(() => deliver(id)),
  );
}

export function send(
  message: Pick<Outgoing, 'conversationId' | 'sender' | 'body' | 'photo' | 'replyToId'>,
): void {
  const outgoing: Outgoing = {
    ...message,
    id: randomUUID(),
    written_at: new Date().toISOString(),
    state: 'sending',
  };
  change((all) => [...all, outgoing]);
  enqueue(outgoing);
}

export function sendAgain(message: Outgoing): void {
  if (find(message.id)?.state !== 'failed') return;
  update(message.id, { state: 'sending', failure: undefined });
  enqueue(message);
}

export const discard = (id: string) => change((all) => all.filter((message) => message.id !== id));

/** The messages that the next reading of a conversation is sure to bring. */
export const sentIn = (conversationId: string): string[] =>
  useOutbox
    .getState()
    .outgoing.filter(
      (message) => message.conversationId === conversationId && message.state === 'sent',
    )
    .map(({ id }) => id);

export function settleSent(ids: string[]): void {
  if (ids.length > 0) change((all) => all.filter(({ id }) => !ids.includes(id)));
}

/** Sends again what only the network held up. */
export function retryUnsent(): void {
  for (const message of useOutbox.getState().outgoing) {
    if (message.state === 'failed' && classifySupabaseError(message.failure) === 'network') {
      sendAgain(message);
    }
  }
}
onlineManager.subscribe((online) => {
  if (online) retryUnsent();
});

// Photos are too large for this storage: they wait only as long as the app runs.
useOutbox.subscribe(({ outgoing }) => {
  const kept = outgoing.filter(({ photo, state }) => !photo && state !== 'sent');
  const stored =
    kept.length > 0
      ? storage.setItem(STORAGE_KEY, JSON.stringify(kept))
      : storage.removeItem(STORAGE_KEY);
  stored.catch(() => undefined);
});

let restored = false;

/** Takes up what the app had not sent when it was last closed. */
export async function restoreOutbox(accountId: string): Promise<void> {
  if (restored) return;
  restored = true;
  const stored = await storage.getItem(STORAGE_KEY).catch(() => null);
  if (!stored) return;
  const unsent = (JSON.parse(stored) as Outgoing[]).filter(
    ({ id, sender }) => sender.accountId === accountId && !find(id),
  );
  change((all) => [
    ...unsent.map(
      (message): Outgoing => ({ ...message, state: 'failed', failure: 'ERR-NET-FAILED' }),
    ),
    ...all,
  ]);
  retryUnsent();
}

onPersonLeaves(() => {
  sentPhotos.clear();
  change(() => []);
});
