/*
 * Drives `subscribeToChanges` through a fake client and fake timers, so that connections, closures
 * and row changes happen when a test says so. Subscribing puts a channel into the shared
 * `channels` list; a test then calls its `join`, its `close` or a listener's `tell`, moves the
 * clock and counts the reloads. Each test has to end its subscriptions, since the list is carried
 * over and the next test looks at its first channel.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { queryClient } from './query';
import { subscribeToChanges } from './realtime';

interface FakeChannel {
  name: string;
  listeners: { wanted: unknown; tell: () => void }[];
  /** The server accepts the channel. */
  join: () => void;
  /** The server closes it, as it does when the token ran out. */
  close: () => void;
}

/**
 * The mock's factory is moved above the imports, so what it uses has to be hoisted too.
 */
const { channels, forgetReads } = vi.hoisted(() => ({
  channels: [] as FakeChannel[],
  forgetReads: vi.fn(),
}));

vi.mock('./client', () => ({
  forgetReads,
  supabase: {
    channel(name: string) {
      const channel = {
        name,
        listeners: [] as FakeChannel['listeners'],
        on(_: string, wanted: unknown, tell: () => void) {
          channel.listeners.push({ wanted, tell });
        },
        // Until this runs, `join` and `close` do nothing; afterwards they hand a status to the
        // subscriber.
        subscribe(tell: (status: string) => void) {
          channel.join = () => tell('SUBSCRIBED');
          channel.close = () => tell('CLOSED');
        },
        join() {},
        close() {},
      };
      channels.push(channel);
      return channel;
    },
    // Leaving reports CLOSED as well, and a subscriber must not take that for a closure by the
    // server and join again.
    removeChannel: async (channel: FakeChannel) => {
      channels.splice(channels.indexOf(channel), 1);
      channel.close();
    },
  },
}));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a burst of changes causes one reload, 400 ms after the last, unless the screen is gone', () => {
  const reload = vi.fn();
  const end = subscribeToChanges(
    'thread',
    [
      { table: 'messages', filter: 'conversation_id=eq.1' },
      { table: 'reactions', event: 'INSERT' },
    ],
    reload,
  );
  const [messages, reactions] = channels[0]?.listeners ?? [];
  expect([messages?.wanted, reactions?.wanted]).toEqual([
    { event: '*', schema: 'public', table: 'messages', filter: 'conversation_id=eq.1' },
    { event: 'INSERT', schema: 'public', table: 'reactions' },
  ]);
  // Changes come at 0, 100 and 200 ms. The loop ends at 300, and 299 more make 599, one short of
  // 200 + 400.
  for (const listener of [messages, reactions, messages]) {
    listener?.tell();
    vi.advanceTimersByTime(100);
  }
  vi.advanceTimersByTime(299);
  expect(reload).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(reload).toHaveBeenCalledTimes(1);
  // Or the reload would join a read from before the change.
  expect(forgetReads).toHaveBeenCalled();
  messages?.tell();
  end();
  vi.advanceTimersByTime(1000);
  expect(reload).toHaveBeenCalledTimes(1);
  expect(channels).toEqual([]);
});

test('each connection reloads, for what changed before it, and a new one tells of news', () => {
  const [reload, announce] = [vi.fn(), vi.fn()];
  const ends = [
    subscribeToChanges('thread', [{ table: 'messages' }], reload),
    subscribeToChanges('news', [{ table: 'posts' }], announce, { onlyTells: true }),
  ];
  // In the first round only the screen that reads is called; in the second both are, as changes
  // may have been missed between the connections.
  for (const times of [1, 2]) {
    for (const channel of channels) channel.join();
    vi.advanceTimersByTime(1000);
    expect(reload).toHaveBeenCalledTimes(times);
    expect(announce).toHaveBeenCalledTimes(times - 1);
  }
  for (const end of ends) end();
});

test('a channel that the server closes is joined again, and one that was left is not', () => {
  const reload = vi.fn();
  const end = subscribeToChanges('thread', [{ table: 'messages' }], reload);
  channels[0]?.join();
  vi.advanceTimersByTime(1000);
  const before = channels[0]?.name;
  // Five closures, one for each letter; 6000 ms outlasts the 5000 ms before a new join.
  for (const _ of 'again') {
    channels[0]?.close();
    vi.advanceTimersByTime(6000);
  }
  expect(channels).toHaveLength(1);
  expect(channels[0]?.name).not.toBe(before);
  channels[0]?.join();
  vi.advanceTimersByTime(1000);
  // For what changed while nobody listened.
  expect(reload).toHaveBeenCalledTimes(2);
  end();
  vi.advanceTimersByTime(60_000);
  expect(channels).toEqual([]);
});

test('a change during a first read is read at once, and again after it', async () => {
  const [reload, announce] = [vi.fn(), vi.fn()];
  const ends = [
    subscribeToChanges('thread', [{ table: 'messages' }], reload),
    subscribeToChanges('news', [{ table: 'posts' }], announce, { onlyTells: true }),
  ];
  // The query replaces this with its resolver, so the read hangs until the test answers it.
  let answer = (_: string) => {};
  const firstRead = queryClient.fetchQuery({
    queryKey: ['thread'],
    queryFn: () => new Promise<string>((resolve) => (answer = resolve)),
  });
  for (const { listeners } of channels) listeners[0]?.tell();
  // The check at 400 ms reloads despite the hanging read; the later ones, every 400 ms, only wait
  // for its end.
  await vi.advanceTimersByTimeAsync(3000);
  expect(reload).toHaveBeenCalledTimes(1);
  answer('before the change');
  await firstRead;
  await vi.advanceTimersByTimeAsync(1000);
  expect(reload).toHaveBeenCalledTimes(2);
  // With `onlyTells`, reads under way don't count, so nothing is repeated.
  expect(announce).toHaveBeenCalledTimes(1);
  for (const end of ends) end();
});

test('two screens of one name never share a channel', () => {
  const ends = [1, 2].map(() => subscribeToChanges('thread', [{ table: 'messages' }], () => {}));
  expect(new Set(channels.map(({ name }) => name)).size).toBe(2);
  for (const end of ends) end();
});
