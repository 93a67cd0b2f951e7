/*
 * Checks the address rules that the app and the relay share, and then the fetch that sends
 * requests by way of the relay or past it. The rules are plain functions, tested with tables of
 * input and result. For the fetch, a mock plays both the relay and the backend, told apart by the
 * address. The recorded calls show which way a request took and how often it was sent, which
 * matters most for writes.
 */
import { describe, expect, test, vi } from 'vitest';
import {
  buildUpstreamHeaders,
  buildUpstreamUrl,
  isAllowedApiPath,
  isAllowedRelayOrigin,
  resolveApiBaseUrl,
  sessionStorageKey,
  stripRelayPrefix,
  toDirectUrl,
} from './relay';
import { createRelayAwareFetch } from './relay-fetch';
import type { Fetch } from './resilient-fetch';

const DIRECT = 'https://abcd.backend.test';
const RELAY = 'https://app.test/sb';

test.each([
  ['the relay that a deployment names', RELAY, RELAY],
  ['the backend where it names none', '', DIRECT],
  ['no relay without encryption', 'http://app.test/sb', DIRECT],
  ['a relay on this machine', 'http://127.0.0.1:8080/sb', 'http://127.0.0.1:8080/sb'],
])('the client uses %s', (_, relay, expected) => {
  expect(resolveApiBaseUrl(DIRECT, relay)).toBe(expected);
});

// The prefix counts at the start of a path, and as a whole segment: /sbx merely begins with the
// same letters.
test.each([
  ['/sb', '/'],
  ['/sb/rest/v1/posts', '/rest/v1/posts'],
  ['/sbx/rest', '/sbx/rest'],
  ['/rest/v1/sb/', '/rest/v1/sb/'],
])('%s reads %s behind the relay', (path, expected) => {
  expect(stripRelayPrefix(path)).toBe(expected);
});

test('a relay address turns into the direct one, and no other does', () => {
  // Slashes at the end of either base are dropped first, so none is doubled. The rest is cut out
  // as text and not parsed, which leaves %2F as it was.
  expect(toDirectUrl(`${RELAY}/rest/v1/a?b=%2F`, `${RELAY}/`, `${DIRECT}/`)).toBe(
    `${DIRECT}/rest/v1/a?b=%2F`,
  );
  expect(toDirectUrl('https://app.test/sbx/rest', RELAY, DIRECT)).toBeNull();
  expect(sessionStorageKey(DIRECT)).toBe('sb-abcd-auth-token');
});

// Prefixes are compared with their case and their last slash, so /REST/v1/posts and /rest/v1 both
// fail. Dots, slashes and backslashes in encoded form are refused in either case. The prefix
// /rest/v1/ has 9 characters, so the last two paths are 2048 and 2049 long, on both sides of the
// limit.
test.each([
  ['/rest/v1/posts', true],
  ['/storage/v1/object/a/b.c.jpg', true],
  ['/realtime/v1/websocket', true],
  ['/REST/v1/posts', false],
  ['/admin/v1/posts', false],
  ['/rest/v1', false],
  ['/rest/v1/../../admin', false],
  ['/rest/v1/%2E%2E/admin', false],
  ['/rest/v1/a%2fb', false],
  ['/rest/v1/a%5Cb', false],
  ['/rest/v1/a\\b', false],
  [`/rest/v1/${'a'.repeat(2048 - 9)}`, true],
  [`/rest/v1/${'a'.repeat(2049 - 9)}`, false],
])('the relay lets %.40s through: %s', (path, expected) => {
  expect(isAllowedApiPath(path)).toBe(expected);
});

test('the relay forwards to the backend alone, under the same path and query', () => {
  // The default base has a path of its own to show that just its origin is used.
  const upstream = (url: string, base = `${DIRECT}/ignored`) => buildUpstreamUrl(url, base);
  expect(upstream(`${RELAY}/rest/v1/posts?id=eq.1`)).toBe(`${DIRECT}/rest/v1/posts?id=eq.1`);
  expect(upstream(`${RELAY}/metrics`)).toBeNull();
  expect(upstream('/rest/v1/posts')).toBeNull();
  expect(upstream(`${RELAY}/rest/v1/posts`, 'file:///etc')).toBeNull();
  // A request without an origin passes. An allowed address that can't be parsed matches no origin
  // that a request names.
  expect(isAllowedRelayOrigin(null, RELAY)).toBe(true);
  expect(isAllowedRelayOrigin('https://app.test', RELAY)).toBe(true);
  expect(isAllowedRelayOrigin('https://evil.test', RELAY)).toBe(false);
  expect(isAllowedRelayOrigin('https://evil.test', 'nonsense')).toBe(false);
});

test('the backend hears the address that the relay saw, never the one that a caller claims', () => {
  const claimed = new Headers({
    cookie: 'a=b',
    'x-forwarded-for': '6.6.6.6',
    'sb-forwarded-for': '6.6.6.6',
    'cf-connecting-ip': '6.6.6.6',
    authorization: 'Bearer t',
  });
  const forwarded = (address?: string) =>
    Object.fromEntries(buildUpstreamHeaders(claimed, address));
  const seen = { 'sb-forwarded-for': '2001:db8::1', 'x-forwarded-for': '2001:db8::1' };
  expect(forwarded('2001:db8::1')).toEqual({ authorization: 'Bearer t', ...seen });
  // The check looks at characters and length, not at the form of an address, so a port passes
  // along with it.
  expect(forwarded('10.0.0.1:443')['x-forwarded-for']).toBe('10.0.0.1:443');
  // One character is too short and 46 are too long, even where each is a hexadecimal digit. The
  // address headers are then left out, and those of the caller stay removed.
  for (const unusable of [undefined, '', '1', 'unknown', 'a'.repeat(46)]) {
    expect(forwarded(unusable)).toEqual({ authorization: 'Bearer t' });
  }
});

describe('a request by way of the relay', () => {
  // The header is what tells a reply of the relay from one that something else gave in its place.
  const marked = (status = 200) => new Response('', { status, headers: { 'x-orv-relay': '1' } });
  const aborted = AbortSignal.abort();
  // One shared error, so that `toBe` can show that the caller gets this very object and not a new
  // one.
  const lost = new TypeError('Failed to fetch');
  const viaRelay = `${RELAY}/rest/v1/posts`;
  const viaDirect = `${DIRECT}/rest/v1/posts`;

  test('a read does not wait for a relay that hangs, and a write does', async () => {
    vi.useFakeTimers();
    const http = vi.fn<Fetch>((url) =>
      String(url).startsWith(RELAY) ? new Promise(() => {}) : Promise.resolve(new Response('')),
    );
    const send = createRelayAwareFetch(http, RELAY, DIRECT);
    const read = send(viaRelay);
    void send(viaRelay, { method: 'POST' });
    // 6000 ms is past the 5000 that a read waits for the relay. The read is then sent directly as
    // well, and the write is still waiting: it has no third call of its own.
    await vi.advanceTimersByTimeAsync(6000);
    expect((await read).status).toBe(200);
    expect(http.mock.calls.map(([url]) => url)).toEqual([viaRelay, viaRelay, viaDirect]);
    vi.useRealTimers();
  });

  // Both calls are POST requests, so the name of the procedure decides. get_feed may be repeated
  // and goes directly; add_comment may have arrived, so its error is passed on.
  test('a procedure that only reads goes on when the relay is out of reach', async () => {
    const http = vi.fn(async (url: RequestInfo | URL) => {
      if (String(url).startsWith(RELAY)) throw lost;
      return marked();
    });
    const send = createRelayAwareFetch(http, RELAY, DIRECT);
    const call = { method: 'POST', body: '{}' };
    expect((await send(`${RELAY}/rest/v1/rpc/get_feed`, call)).status).toBe(200);
    await expect(send(`${RELAY}/rest/v1/rpc/add_comment`, call)).rejects.toBe(lost);
  });

  // Each row gives the request, what the first call comes to, and the addresses called in order.
  // An unmarked reply sends even a write on, because the relay didn't answer it; a lost connection
  // does so for reads alone. A stream is used up by the first sending, so its unmarked reply is
  // accepted as it is.
  test.each<[string, RequestInit | undefined, Response | Error, string[]]>([
    ['is answered by the backend, whatever it says', undefined, marked(500), [viaRelay]],
    [
      'goes on past a relay that does not answer itself',
      undefined,
      new Response(),
      [viaRelay, viaDirect],
    ],
    [
      'goes on also with a write',
      { method: 'POST', body: '{}' },
      new Response(),
      [viaRelay, viaDirect],
    ],
    ['goes on when a read cannot reach the relay', { method: 'head' }, lost, [viaRelay, viaDirect]],
    [
      'ends when a write cannot reach it: it may have arrived',
      { method: 'POST' },
      lost,
      [viaRelay],
    ],
    ['ends when its caller has left', { signal: aborted }, lost, [viaRelay]],
    [
      'is sent once when its body cannot be read again',
      { method: 'POST', body: new ReadableStream() },
      new Response(),
      [viaRelay],
    ],
  ])('%s', async (_, init, first, expected) => {
    const http = vi.fn(async (_url: RequestInfo | URL, _init?: RequestInit) => marked());
    // This covers the first call; a second one gets the marked reply.
    http.mockImplementationOnce(async () => {
      if (first instanceof Error) throw first;
      return first;
    });
    const request = createRelayAwareFetch(http, RELAY, DIRECT)(viaRelay, init);
    // An error with a single address means that nothing was tried after it, so the caller must see
    // it.
    if (first instanceof Error && expected.length === 1) await expect(request).rejects.toBe(first);
    else await request;
    // The direct request must carry the same method, headers and body, so the options are compared
    // for both calls.
    expect(http.mock.calls).toEqual(expected.map((url) => [url, init]));
  });

  test('is only what goes to the backend', async () => {
    const http = vi.fn(async () => new Response());
    // The first address lies outside the relay, and in the second case relay and backend are the
    // same. Both replies are unmarked, so a request wrongly treated as relayed would be sent again
    // and raise the count above two.
    await createRelayAwareFetch(http, RELAY, DIRECT)('https://images.test/a.jpg');
    await createRelayAwareFetch(http, DIRECT, DIRECT)(viaDirect);
    expect(http).toHaveBeenCalledTimes(2);
  });
});
