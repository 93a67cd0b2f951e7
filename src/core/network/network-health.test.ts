/*
 * Feeds finished requests into NetworkHealthAggregator and checks the counters that come out, then
 * tests the timed report and the search for the edge location. `event` builds the requests and
 * `bucket` the counters, each with defaults that a test overrides. A drain removes what it
 * returns, so several tests also look at what is left behind. The report runs on fake timers: a
 * minute passes when the test says so, and the backend's next reply is set between two minutes.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { classifyRoute, NetworkHealthAggregator, type NetworkHealthBucket } from './network-health';
import { createColoProbe, createReporter, parseColo } from './network-report';
import type { NetworkEvent } from './resilient-fetch';

/**
 * The changes are spread last, so a `url` among them replaces the one built from `path`.
 */
const event = (changes: Partial<NetworkEvent> & { path?: string } = {}): NetworkEvent => ({
  url: `https://api.test${changes.path ?? '/rest/v1/posts'}`,
  method: 'GET',
  durationMs: 100,
  attempts: 1,
  outcome: 'ok',
  ...changes,
});

const bucket = (
  route: string,
  changes: Partial<NetworkHealthBucket> = {},
): NetworkHealthBucket => ({
  route,
  req_total: 1,
  req_stalled: 0,
  req_slow: 0,
  req_failed: 0,
  max_ms: 0,
  sum_ms: 0,
  ...changes,
});

// A hyphen makes a procedure fall under other, since its pattern wants word characters up to the
// end of the path. A server function may have one, which becomes an underscore, and what follows
// its name is ignored. Names are cut at 50 characters.
test.each([
  ['/sb/rest/v1/posts?select=*', 'table:posts'],
  ['/rest/v1/rpc/get_feed', 'rpc:get_feed'],
  ['/rest/v1/rpc/GET-feed', 'other'],
  ['/functions/v1/product-lookup/extra', 'fn:product_lookup'],
  [`/functions/v1/${'a'.repeat(60)}`, `fn:${'a'.repeat(50)}`],
  ['/auth/v1/token', 'auth'],
  ['/storage/v1/object/a/b.jpg', 'storage'],
  ['/elsewhere', 'other'],
])('%s counts under %s', (path, route) => {
  expect(classifyRoute(`https://api.test${path}`)).toBe(route);
});

describe('the aggregator', () => {
  test('counts what went slowly, needed more than one attempt, or failed', () => {
    const aggregator = new NetworkHealthAggregator();
    // 2999.6 rounds to 3000 and so counts as slow; 500,000 is cut to 120,000, and -5 is raised to
    // 0. The sum is 3000 + 120,000 + 0 = 123,000. The aborted request and the report's own call
    // leave no trace.
    aggregator.record(event({ durationMs: 2999.6, attempts: 2 }));
    aggregator.record(event({ durationMs: 500_000, outcome: 'timeout' }));
    aggregator.record(event({ durationMs: -5, outcome: 'http_error' }));
    aggregator.record(event({ outcome: 'aborted' }));
    aggregator.record(event({ path: '/rest/v1/rpc/record_network_health' }));
    aggregator.record(event({ url: 'nonsense' }));
    expect(aggregator.drain()).toEqual([
      bucket('table:posts', {
        req_total: 3,
        req_stalled: 1,
        req_slow: 2,
        req_failed: 2,
        max_ms: 120_000,
        sum_ms: 123_000,
      }),
      bucket('other', { max_ms: 100, sum_ms: 100 }),
    ]);
    expect(aggregator.size).toBe(0);
  });

  test('never grows past its limits', () => {
    const aggregator = new NetworkHealthAggregator();
    for (let i = 0; i < 130; i++) aggregator.record(event({ path: `/rest/v1/t${i}` }));
    for (let i = 0; i < 4100; i++) aggregator.record(event({ path: '/rest/v1/t0' }));
    expect(aggregator.size).toBe(120);
    const first = aggregator.drain();
    // t0 was requested 4101 times and stands at its limit of 4000. With 39 routes of one request
    // each the report reaches 4039, so it is the limit of 40 counters that ends it.
    expect([first.length, first[0]?.req_total, aggregator.size]).toEqual([40, 4000, 80]);
  });

  test('reports what fits, and keeps the rest', () => {
    const aggregator = new NetworkHealthAggregator();
    const totals: [string, number][] = [
      ['a', 4000],
      ['b', 1500],
      ['c', 900],
    ];
    aggregator.restore(totals.map(([route, req_total]) => bucket(route, { req_total })));
    // 4000 + 1500 would exceed 5000, so b is passed over, while c still fits with 4900 in all.
    expect(aggregator.drain().map(({ route }) => route)).toEqual(['a', 'c']);
    expect(aggregator.drain().map(({ route }) => route)).toEqual(['b']);
  });

  test('takes back what was not sent, beside what was counted meanwhile', () => {
    const aggregator = new NetworkHealthAggregator();
    // 3500 + 1000 is cut to 4000, and the 4400 slow ones to the same total, so that a part can't
    // exceed the whole.
    aggregator.restore([bucket('a', { req_total: 3500, req_slow: 3500, max_ms: 9, sum_ms: 20 })]);
    aggregator.restore([bucket('a', { req_total: 1000, req_slow: 900, max_ms: 7, sum_ms: 10 })]);
    expect(aggregator.drain()).toEqual([
      bucket('a', { req_total: 4000, req_slow: 4000, max_ms: 9, sum_ms: 30 }),
    ]);
  });
});

describe('the report', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  test('waits for somebody to be signed in, and tries again after a failure', async () => {
    const aggregator = new NetworkHealthAggregator();
    const isSignedIn = vi.fn(async () => false);
    const send = vi.fn(async (_: NetworkHealthBucket[]) => true);
    const keepReporting = createReporter(aggregator, { isSignedIn, send });
    keepReporting();
    // The second call must not start a second interval, or the sign-in would be asked for twice in
    // the first minute.
    keepReporting();
    aggregator.record(event());
    const minute = () => vi.advanceTimersByTimeAsync(60_000);
    await minute();
    expect(isSignedIn).toHaveBeenCalledTimes(1);
    expect(send).not.toHaveBeenCalled();
    isSignedIn.mockResolvedValue(true);
    send.mockResolvedValueOnce(false);
    await minute();
    aggregator.record(event());
    send.mockRejectedValueOnce(new Error('offline'));
    await minute();
    await minute();
    await minute();
    // The refused report of 1 comes back and grows to 2, fails again, and is accepted in the
    // fourth minute; the fifth has nothing to send. The first call still shows 1 because `restore`
    // stores a copy, which later counting changes instead of the array that the mock remembers.
    expect(send.mock.calls.map(([buckets]) => buckets[0]?.req_total)).toEqual([1, 2, 2]);
  });

  test('names the edge location, which is asked for until it is known, three times at most', async () => {
    expect(parseColo('ip=1.2.3.4\ncolo=cdg\nloc=FR')).toBe('CDG');
    // The first line doesn't start with the key, and the second has a code of four letters.
    expect(parseColo('xcolo=cdg\ncolo=cdgx')).toBe('UNK');
    const fetch = vi.fn<() => Promise<Response>>(
      async () => new Response('colo=CDG', { status: 500 }),
    );
    const unlucky = createColoProbe(fetch, 'https://app.test/cdn-cgi/trace');
    // The replies have status 500, so their bodies are not read. After three of them the probe
    // stays at UNK without asking.
    for (let i = 0; i < 5; i++) expect(await unlucky()).toBe('UNK');
    expect(fetch).toHaveBeenCalledTimes(3);
    // All later calls share one Response, whose body can be read once. That is enough: ABJ is
    // known after the first reading, and no request follows. These two and the three before make
    // five.
    fetch.mockRejectedValueOnce(new Error('offline')).mockResolvedValue(new Response('colo=ABJ'));
    const lucky = createColoProbe(fetch, 'https://app.test/cdn-cgi/trace');
    expect([await lucky(), await lucky(), await lucky()]).toEqual(['UNK', 'ABJ', 'ABJ']);
    expect(fetch).toHaveBeenCalledTimes(5);
  });
});
