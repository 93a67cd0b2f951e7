import { onlineManager } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { create } from 'zustand';
import type { ActiveActor } from '#/core/actor';
import { isAnswerLost } from '#/core/errors';
import { queryClient } from '#/core/query';
import { onPersonLeaves } from '#/core/sign-out';
import { storage } from '#/platform/storage';
import type { CompressedImage } from '#/ui/media/image-compression';
import { uploadPostImage } from '#/ui/media/upload';
import { sendMessage } from '../send';
import { UNSENT_KEY } from '../unsent';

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

/** What was written here and is not yet seen to have arrived; it outlives the screen and the app. */
export const useOutbox = create<{ outgoing: Outgoing[] }>(() => ({ outgoing: [] }));

const change = (to: (outgoing: Outgoing[]) => Outgoing[]) =>
  useOutbox.setState(({ outgoing }) => ({ outgoing: to(outgoing) }));
const update = (id: string, part: Partial<Outgoing>) =>
  change((all) => all.map((message) => (message.id === id ? { ...message, ...part } : message)));
const find = (id: string) => useOutbox.getState().outgoing.find((message) => message.id === id);

const sentPhotos = new Map<string, string>();

/** The photo on this device for one that was sent from here, which saves loading it. */
export const localPhoto = (attachmentUrl: string) => sentPhotos.get(attachmentUrl) ?? attachmentUrl;

const RETRY_MS = 15_000;

/** A photo that was stored and not sent is deleted after a week. */
const UNUSED_PHOTO_MS = 6 * 24 * 3_600_000;
let retryTimer: ReturnType<typeof setTimeout> | undefined;

/** Messages to one conversation go one after the other, and so arrive in their order. */
const queues = new Map<string, Promise<void>>();

/** Whether only the network failed: then it is sent again without being asked. */
export const isHeldUp = ({ state, failure }: Outgoing) =>
  state === 'failed' && isAnswerLost(failure);

/** An earlier text of the conversation that waits for the network. Photos take too long to be waited for. */
function textBefore({ id, conversationId }: Outgoing): Outgoing | undefined {
  const { outgoing } = useOutbox.getState();
  return outgoing
    .slice(
      0,
      outgoing.findIndex((message) => message.id === id),
    )
    .find(
      (message) => message.conversationId === conversationId && !message.photo && isHeldUp(message),
    );
}

async function deliver(id: string): Promise<void> {
  const message = find(id);
  if (!message) return;
  const before = textBefore(message);
  if (before) {
    update(id, { state: 'failed', failure: before.failure });
    return;
  }
  const { conversationId, sender, photo, body, replyToId } = message;
  try {
    let { attachmentUrl } = message;
    const isKept = Date.now() - Date.parse(message.written_at) < UNUSED_PHOTO_MS;
    if (photo && !(attachmentUrl && isKept)) {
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

function resend(message: Outgoing): void {
  update(message.id, { state: 'sending', failure: undefined });
  enqueue(message);
}

/** Sends again what only the network held up, in the order in which it was written. */
function retryUnsent(): void {
  for (const message of useOutbox.getState().outgoing) if (isHeldUp(message)) resend(message);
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
  // Whoever writes on has a connection again, or thinks so.
  retryUnsent();
  change((all) => [...all, outgoing]);
  enqueue(outgoing);
}

export function sendAgain({ id }: Outgoing): void {
  const message = find(id);
  if (message?.state !== 'failed') return;
  if (isHeldUp(message)) retryUnsent();
  else resend(message);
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

onlineManager.subscribe((online) => {
  if (online) retryUnsent();
});

/** The photo's file may be gone when the app starts again: its content is kept, not its address. */
const keep = (message: Outgoing) =>
  storage
    .setItem(
      UNSENT_KEY + message.id,
      JSON.stringify(message, (name, value) => (name === 'uri' ? undefined : value)),
    )
    .catch(() => undefined);
const forget = ({ id }: Outgoing) => storage.removeItem(UNSENT_KEY + id).catch(() => undefined);

// Each has an entry of its own: other tabs have theirs, and devices refuse large ones.
useOutbox.subscribe(({ outgoing }, { outgoing: before }) => {
  const waiting = new Set(outgoing.filter(({ state }) => state !== 'sent').map(({ id }) => id));
  const known = new Set(before.map(({ id }) => id));
  for (const message of before) if (!waiting.has(message.id)) void forget(message);
  for (const message of outgoing) if (!known.has(message.id)) void keep(message);
});

let restored = false;

/** Takes up what the app had not sent when it was last closed. */
export async function restoreOutbox(accountId: string): Promise<void> {
  if (restored) return;
  restored = true;
  const stored = await storage.getAll(UNSENT_KEY).catch(() => []);
  const unsent = stored
    .map((message) => JSON.parse(message) as Outgoing)
    .filter(({ id, sender }) => sender.accountId === accountId && !find(id))
    .sort((one, other) => one.written_at.localeCompare(other.written_at));
  if (unsent.length === 0) return;
  change((all) => [
    ...unsent.map(
      ({ photo, ...message }): Outgoing => ({
        ...message,
        photo: photo && { ...photo, uri: `data:${photo.mimeType};base64,${photo.base64}` },
        state: 'failed',
        failure: 'ERR-NET-FAILED',
      }),
    ),
    ...all,
  ]);
  retryUnsent();
}

onPersonLeaves(() => {
  sentPhotos.clear();
  change(() => []);
});
