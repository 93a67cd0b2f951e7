/*
 * Plays out slow, broken and silent networks against createResilientFetch, on a fake clock that
 * makes every start and end exact to the millisecond. `network` takes a script with one step per
 * attempt and records the attempts and the reported events; `ending` lets the time run and tells
 * how a request ended and when. The tests go from a single read to reads that share an exchange,
 * then to the budget for further attempts and to requests that are sent once. A table of methods
 * and paths at the end fixes what may be repeated.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  createResilientFetch,
  DEFAULT_RESILIENT_FETCH_OPTIONS,
  isSafeToHedge,
  type NetworkEvent,
  type ResilientFetchOptions,
} from './resilient-fetch';

const POSTS = 'https://api.test/rest/v1/posts';

/** What the network does with one attempt: answers or breaks after a while, or never answers. */
type Step =
  { after: number; status: number; body?: string } | { after: number; error: string } | 'hang';

/**
 * `at` counts in milliseconds from the creation of the network, not from the start of the request.
 */
interface Attempt {
  at: number;
  url: string;
  init?: RequestInit;
}

/**
 * Steps are used up in the order in which attempts start, whichever request they belong to. A test
 * with several requests must therefore list them in the order of sending.
 */
function network(steps: Step[], options: Partial<ResilientFetchOptions> = {}) {
  const start = Date.now();
  const attempts: Attempt[] = [];
  const events: NetworkEvent[] = [];
  const base = (input: RequestInfo | URL, init?: RequestInit) => {
    attempts.push({ at: Date.now() - start, url: String(input), init });
    // An attempt beyond the script hangs, so an empty script is a network that doesn't answer at
    // all.
    const step = steps.shift() ?? 'hang';
    return new Promise<Response>((resolve, reject) => {
      const abort = () => reject(new DOMException('This operation was aborted', 'AbortError'));
      // A hanging attempt can end in no other way than by this signal.
      init?.signal?.addEventListener('abort', abort);
      if (step === 'hang') return;
      setTimeout(() => {
        if ('error' in step) return reject(new TypeError(step.error));
        // As in a browser, aborting an attempt breaks the body that was not read yet.
        const body = new ReadableStream(
          {
            start(controller) {
              // Without this, a winner that was aborted by mistake would still be readable, and
              // the tests would not notice.
              init?.signal?.addEventListener('abort', () => controller.error(new Error('aborted')));
            },
            // The text is handed out when somebody reads, not before: the stream keeps nothing
            // ready. An abort between the reply and the reading therefore still breaks the body.
            pull(controller) {
              controller.enqueue(new TextEncoder().encode(step.body ?? `reply ${step.status}`));
              controller.close();
            },
          },
          { highWaterMark: 0 },
        );
        resolve(new Response(body, { status: step.status }));
      }, step.after);
    });
  };
  const { fetch, forgetReads } = createResilientFetch(base, {
    ...DEFAULT_RESILIENT_FETCH_OPTIONS,
    isHedgeable: isSafeToHedge,
    // The options come after this, so a test that brings its own listener leaves `events` empty.
    onSettled: (event) => events.push(event),
    ...options,
  });
  // `startedAt` is a function because the list is still empty at this point.
  return { fetch, forgetReads, attempts, events, startedAt: () => attempts.map(({ at }) => at) };
}

/** How a request ends, in one word, and after how long. */
async function ending(request: Promise<Response>) {
  const start = Date.now();
  // Both outcomes are handled before the clock moves, so a request that fails on the way isn't
  // reported as an unhandled rejection. Reading the text is part of the result: a reply with a
  // broken body counts as an error.
  const result = request.then(
    async (reply) => `${reply.status} ${await reply.text()}`,
    (error) => `${error.name}: ${error.message}`,
  );
  let after: number | undefined;
  // Notes the time when the result arrives. After the next step the clock stands 30 seconds
  // further on, whatever happened.
  void result.then(() => {
    after = Date.now() - start;
  });
  // Longer than the deadline of 20 seconds and than the slowest step, which takes 25.
  await vi.advanceTimersByTimeAsync(30_000);
  return { result: await result, after };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const fails = (after: number, error = 'Failed to fetch'): Step => ({ after, error });
const answers = (after: number, status = 200): Step => ({ after, status });

describe('a read', () => {
  // `attempts` lists when each attempt starts, and `after` when the caller has the reply. With
  // three silent attempts, the fourth starts at 7000 and answers 100 later, at 7100. A lost
  // attempt is replaced at once if no other is under way: after a 503 at 300 the second starts at
  // 300, the clock adds the third at 1500, and its answer comes at 1700. A refusal is kept for the
  // case that nothing better arrives, so its body must still be readable at the deadline.
  test.each<{
    name: string;
    steps: Step[];
    attempts: number[];
    result: string;
    after: number;
    event: Partial<NetworkEvent>;
  }>([
    {
      name: 'that is answered in time is sent once',
      steps: [answers(1499)],
      attempts: [0],
      result: '200 reply 200',
      after: 1499,
      event: { outcome: 'ok', status: 200, attempts: 1, durationMs: 1499 },
    },
    {
      name: 'that hangs is attempted at 1.5, 3.5 and 7 s, and the first answer wins',
      steps: ['hang', 'hang', 'hang', answers(100)],
      attempts: [0, 1500, 3500, 7000],
      result: '200 reply 200',
      after: 7100,
      event: { outcome: 'ok', attempts: 4, durationMs: 7100 },
    },
    {
      name: 'whose only attempt is lost is attempted again at once, beside the clock',
      steps: [answers(300, 503), 'hang', answers(200)],
      attempts: [0, 300, 1500],
      result: '200 reply 200',
      after: 1700,
      event: { outcome: 'ok', attempts: 3 },
    },
    {
      name: 'that is refused every time gives the last refusal, readable',
      steps: [answers(10, 503), answers(10, 502), answers(10, 503), answers(10, 504)],
      attempts: [0, 10, 20, 30],
      result: '504 reply 504',
      after: 40,
      event: { outcome: 'http_error', status: 504, attempts: 4 },
    },
    {
      name: 'that fails every time gives the last failure',
      steps: [fails(10), fails(10), fails(10), fails(10, 'Load failed')],
      attempts: [0, 10, 20, 30],
      result: 'TypeError: Load failed',
      after: 40,
      event: { outcome: 'network_error', attempts: 4 },
    },
    {
      name: 'prefers a refusal to a later failure',
      steps: [answers(10, 502), fails(10), fails(10), fails(10)],
      attempts: [0, 10, 20, 30],
      result: '502 reply 502',
      after: 40,
      event: { outcome: 'http_error', attempts: 4 },
    },
    {
      name: 'that is never answered ends at the deadline',
      steps: [],
      attempts: [0, 1500, 3500, 7000],
      result: 'Error: ERR-NET-TIMEOUT',
      after: 20_000,
      event: { outcome: 'timeout', attempts: 4, durationMs: 20_000 },
    },
    {
      name: 'gives at the deadline the refusal that came before it, readable',
      steps: ['hang', answers(100, 504)],
      attempts: [0, 1500, 3500, 7000],
      result: '504 reply 504',
      after: 20_000,
      event: { outcome: 'http_error', status: 504 },
    },
    {
      name: 'answered with a server error is over: the backend has spoken',
      steps: [answers(10, 500)],
      attempts: [0],
      result: '500 reply 500',
      after: 10,
      event: { outcome: 'http_error', attempts: 1 },
    },
    {
      name: 'of something that is not there went well, as far as the network goes',
      steps: [answers(10, 404)],
      attempts: [0],
      result: '404 reply 404',
      after: 10,
      event: { outcome: 'ok', status: 404 },
    },
  ])('$name', async ({ steps, attempts, result, after, event }) => {
    const { fetch, startedAt, events } = network(steps);
    expect(await ending(fetch(POSTS))).toEqual({ result, after });
    expect(startedAt()).toEqual(attempts);
    // The list must have exactly one entry: a request is reported once, however many attempts it
    // took.
    expect(events).toEqual([expect.objectContaining({ url: POSTS, method: 'GET', ...event })]);
    // A timer left over from the deadline or from a planned attempt would show here.
    expect(vi.getTimerCount()).toBe(0);
  });

  test('aborts the slower attempts once one has won', async () => {
    const { fetch, attempts } = network(['hang', answers(100)]);
    await ending(fetch(POSTS));
    // The winner must stay unaborted, since the caller may not have read its body yet.
    expect(attempts.map(({ init }) => init?.signal?.aborted)).toEqual([true, false]);
  });
});

describe('equal reads', () => {
  test('under way share one exchange, and each can read its reply', async () => {
    const { fetch, attempts, events } = network([answers(100), answers(100)]);
    const first = fetch(POSTS, { headers: { apikey: 'k', prefer: 'p' } });
    // The same headers in another order and with other capitals still make an equal request.
    const second = fetch(POSTS, { headers: { Prefer: 'p', ApiKey: 'k' } });
    expect((await ending(first)).result).toBe('200 reply 200');
    // The first reply has been read by now, so this one needs a body of its own.
    expect((await ending(second)).result).toBe('200 reply 200');
    expect([attempts.length, events.length]).toEqual([1, 1]);
    // The exchange is over, so the same question goes out anew: replies are shared, not stored.
    await ending(fetch(POSTS, { headers: { apikey: 'k', prefer: 'p' } }));
    expect(attempts.length).toBe(2);
  });

  test('are only equal for the same person, question and body', async () => {
    const { fetch, attempts } = network([]);
    const rpc = 'https://api.test/rest/v1/rpc/get_feed';
    const requests: [string, RequestInit][] = [
      [POSTS, { headers: { authorization: 'Bearer a' } }],
      [POSTS, { headers: { authorization: 'Bearer b' } }],
      [`${POSTS}?limit=1`, { headers: { authorization: 'Bearer a' } }],
      [rpc, { method: 'POST', body: '{"p":1}' }],
      [rpc, { method: 'POST', body: '{"p":2}' }],
    ];
    // All of these hang and end with an error at the deadline, which nobody awaits; unhandled, it
    // would fail the run.
    for (const [url, init] of requests) fetch(url, init).catch(() => undefined);
    // Counted before the clock moves, so each is a first attempt. Further ones would start at 1500
    // and blur the number.
    expect(attempts.length).toBe(requests.length);
    // Brings the requests to their deadline, so that they end within this test.
    await vi.advanceTimersByTimeAsync(20_000);
  });

  test('can be left by one caller without harm to the other', async () => {
    const { fetch, events } = network([answers(500)]);
    const leaving = new AbortController();
    const left = ending(fetch(POSTS, { signal: leaving.signal }));
    const stays = ending(fetch(POSTS));
    // The shared exchange must outlive the caller who started it. The one who leaves gets an error
    // at once, at 0 ms, and the single event reports the exchange that went on to succeed.
    leaving.abort();
    expect(await left).toEqual({ result: 'AbortError: Aborted', after: 0 });
    expect(await stays).toEqual({ result: '200 reply 200', after: 500 });
    expect(events.map(({ outcome }) => outcome)).toEqual(['ok']);
  });

  test('are not joined across a write: the older one may hold what the write changed', async () => {
    // The old read answers at 1000 and the write at 100. The new read starts at 100, while the old
    // one is still under way, and answers at 200. If it joined the old one, it would get the state
    // from before the write.
    const { fetch, attempts } = network([
      { after: 1000, status: 200, body: 'before' },
      answers(100, 201),
      { after: 100, status: 200, body: 'after' },
    ]);
    const before = fetch(POSTS);
    const write = fetch(POSTS, { method: 'POST', body: '{}' });
    await vi.advanceTimersByTimeAsync(100);
    await write;
    const after = fetch(POSTS);
    expect((await ending(after)).result).toBe('200 after');
    expect((await ending(before)).result).toBe('200 before');
    expect(attempts.length).toBe(3);
  });

  test('are not joined once something is known to have changed', async () => {
    const { fetch, forgetReads, attempts } = network([answers(100), answers(100)]);
    const before = ending(fetch(POSTS));
    // Does for a change that didn't pass through this fetch what a write does by itself: the next
    // read starts its own exchange, and the one under way still ends normally.
    forgetReads();
    await ending(fetch(POSTS));
    await before;
    expect(attempts.length).toBe(2);
  });
});

test('further attempts are paid from one budget, which reads fill up slowly', async () => {
  // Each attempt fails after 1 ms, long before the clock would add one, so further attempts come
  // from losses alone. Twenty steps are more than the six that are used; a missing one would hang
  // and change the result.
  const lost = () => fails(1);
  const { fetch, attempts } = network(Array.from({ length: 20 }, lost), {
    retryBudget: { initial: 1.5, max: 2, perRequest: 0.5 },
  });
  const attemptsOf = async (url: string) => {
    const before = attempts.length;
    expect((await ending(fetch(url))).result).toBe('TypeError: Failed to fetch');
    return attempts.length - before;
  };
  // 1.5 + 0.5 pays for two more; then two halves pay for one.
  expect(await attemptsOf(POSTS)).toBe(3);
  // The first read left nothing, and half an attempt doesn't pay for one. The half is kept, which
  // lets the next read try twice.
  expect(await attemptsOf(POSTS)).toBe(1);
  expect(await attemptsOf(POSTS)).toBe(2);
});

test('whatever is not a plain read is sent once, as it is, without a deadline', async () => {
  // The first step belongs to the form, which is still waiting at the end and so reports no event.
  // The second fails at 25 seconds, after the deadline that a read would have.
  const { fetch, attempts, events } = network(['hang', fails(25_000)]);
  const signal = new AbortController().signal;
  // get_feed may be repeated by its name, so it is the form as a body that makes this request go
  // out once.
  const form = { method: 'POST', body: new FormData() };
  void fetch('https://api.test/rest/v1/rpc/get_feed', form);
  const init = { method: 'patch', body: '{}', signal };
  expect(await ending(fetch(POSTS, init))).toEqual({
    result: 'TypeError: Failed to fetch',
    after: 25_000,
  });
  // The options reach the network as they were given, with the method still in small letters and
  // the caller's own signal. The event below names the method in capitals.
  expect(attempts.map((attempt) => attempt.init)).toEqual([form, init]);
  expect(events).toEqual([
    { url: POSTS, method: 'PATCH', durationMs: 25_000, attempts: 1, outcome: 'network_error' },
  ]);
});

test('a failing listener costs no request', async () => {
  const { fetch } = network([answers(10)], {
    // Stands for a listener that breaks while it takes the event. Its error must not replace the
    // reply that the caller is waiting for.
    onSettled: () => {
      throw new Error('full');
    },
  });
  expect((await ending(fetch(POSTS))).result).toBe('200 reply 200');
});

// A GET alone is not enough: those for auth and storage are refused. For a procedure the name
// decides, and a beginning like get_ has to be followed by more, in small letters and up to the
// end of the path. get_account_friends is refused although it begins that way, so a new name
// should get a row of its own here. The relay's prefix makes no difference, while /sbx is not that
// prefix.
test.each([
  ['GET', '/rest/v1/posts?select=*', true],
  ['HEAD', '/rest/v1/posts', true],
  ['get', '/sb/rest/v1/posts', true],
  ['POST', '/rest/v1/rpc/get_feed', true],
  ['POST', '/sb/rest/v1/rpc/admin_list_members', true],
  ['POST', '/rest/v1/rpc/are_friends', true],
  ['POST', '/rest/v1/rpc/get_account_friends', false],
  ['POST', '/rest/v1/rpc/get_', false],
  ['POST', '/rest/v1/rpc/get_Feed', false],
  ['POST', '/rest/v1/rpc/create_order', false],
  ['POST', '/rest/v1/rpc/forget_me', false],
  ['POST', '/rest/v1/rpc/get_feed/more', false],
  ['POST', '/rest/v1/posts', false],
  ['PATCH', '/rest/v1/posts', false],
  ['DELETE', '/rest/v1/posts', false],
  ['GET', '/auth/v1/user', false],
  ['GET', '/storage/v1/object/public/a.jpg', false],
  ['GET', '/sbx/rest/v1/posts', false],
])('%s %s may be sent several times: %s', (method, path, expected) => {
  expect(isSafeToHedge(method, `https://api.test${path}`)).toBe(expected);
});
