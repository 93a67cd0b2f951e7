/*
 * Calls `recordPresence` at set times on a fake clock and notes how often each call reaches the
 * mocked database client.
 */
import { expect, test, vi } from 'vitest';
import { recordPresence } from './platform-presence';

const { rpc } = vi.hoisted(() => ({ rpc: vi.fn(async () => ({ error: null })) }));
vi.mock('#/core/client', () => ({ supabase: { rpc } }));

test('an account is counted once in six hours, another one at once', () => {
  vi.useFakeTimers({ now: 0 });
  const HOUR = 3_600_000;
  // The order matters, since each call is measured against the last one counted: a millisecond
  // short of six hours is dropped, six hours exactly is not.
  const calls = [
    ['awa', 0],
    ['awa', 6 * HOUR - 1],
    ['awa', 6 * HOUR],
    ['nia', 6 * HOUR],
  ] as const;
  const counted = calls.map(([account, at]) => {
    rpc.mockClear();
    vi.setSystemTime(at);
    recordPresence(account);
    return rpc.mock.calls.length;
  });
  vi.useRealTimers();
  expect(counted).toEqual([1, 0, 1, 1]);
  expect(rpc).toHaveBeenCalledWith('record_platform_presence', { p_platform: 'web' });
});
