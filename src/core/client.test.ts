import { QueryObserver } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const DIRECT = 'https://abcd.backend.test';
const stale = () => Response.json({ message: 'JWT expired' }, { status: 401 });
const fine = () => Response.json([]);
const http = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.resetModules();
  http.mockReset().mockImplementation(async () => fine());
  vi.stubGlobal('fetch', http);
  vi.stubGlobal('dedevavConfig', { backendUrl: DIRECT, anonKey: 'key' });
  const kept = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
    removeItem: (key: string) => void kept.delete(key),
  });
});

afterEach(() => void vi.useRealTimers());

async function loadClient() {
  const { supabase } = await import('./client');
  return { supabase, signOut: vi.spyOn(supabase.auth, 'signOut') };
}

test('a dead session is ended once, however many replies show it, and again later', async () => {
  const { supabase, signOut } = await loadClient();
  let finish = (_: { error: null }) => {};
  signOut.mockImplementation(() => new Promise((resolve) => (finish = resolve)));
  http.mockImplementation(async () => stale());
  const replies = await Promise.all(
    (['posts', 'pages', 'shares'] as const).map((table) => supabase.from(table).select()),
  );
  expect(replies.map(({ error }) => error?.message)).toEqual(Array(3).fill('JWT expired'));
  expect(signOut).toHaveBeenCalledTimes(1);
  finish({ error: null });
  await expect
    .poll(async () => {
      await supabase.from('comments').select();
      return signOut.mock.calls.length;
    })
    .toBe(2);
});

test('a late reply to a former session does not end the one that followed', async () => {
  const { supabase, signOut } = await loadClient();
  const session = (access_token: string) =>
    ({ data: { session: { access_token } }, error: null }) as never;
  vi.spyOn(supabase.auth, 'getSession')
    .mockResolvedValue(session('new'))
    .mockResolvedValueOnce(session('old'));
  signOut.mockResolvedValue({ error: null });
  http.mockImplementation(async () => stale());
  await supabase.from('posts').select();
  expect(signOut).not.toHaveBeenCalled();
  await supabase.from('posts').select();
  await expect.poll(() => signOut.mock.calls.length).toBe(1);
});

test('only REST replies that say so end the session', async () => {
  const { supabase, signOut } = await loadClient();
  http.mockImplementation(async () => stale());
  await supabase.functions.invoke('media-upload', { body: {} });
  await supabase.storage.from('a').list();
  for (const reply of [
    () => new Response('<html>JWT expired', { status: 500 }),
    () => Response.json({ message: 'permission denied' }, { status: 403 }),
    () => Response.json(null, { status: 500 }),
  ]) {
    http.mockImplementation(async () => reply());
    await supabase.from('posts').select();
  }
  expect(signOut).not.toHaveBeenCalled();
});

test('a read that goes on failing is not tried again by the library on top', async () => {
  const { supabase } = await loadClient();
  http.mockImplementation(async () => new Response('', { status: 503 }));
  const { status } = await supabase.from('posts').select();
  expect(status).toBe(503);
  expect(http).toHaveBeenCalledTimes(4);
});

test('a change that is never answered ends by saying that nobody knows, and is sent once', async () => {
  vi.useFakeTimers();
  try {
    const { supabase } = await loadClient();
    http.mockImplementation(() => new Promise(() => {}));
    const saving = supabase.from('posts').update({ body: 'Bonjour' }).eq('id', '1').then();
    await vi.advanceTimersByTimeAsync(60_000);
    expect((await saving).error?.message).toContain('ERR-NET-UNANSWERED');
    expect(http).toHaveBeenCalledTimes(1);
  } finally {
    vi.useRealTimers();
  }
});

const KEY = 'sb-abcd-auth-token';
const HOUR = 3600;
const person = { id: '11111111-1111-4111-8111-111111111111' };
const grant = (serverTime = Date.now()) => ({
  access_token: 'fresh',
  refresh_token: 'next',
  expires_in: HOUR,
  expires_at: Math.round(serverTime / 1000) + HOUR,
  user: person,
});
/** A session whose token ran out. */
const keepOldSession = () => {
  const old = { ...grant(), access_token: 'old', expires_at: Math.round(Date.now() / 1000) - 60 };
  localStorage.setItem(KEY, JSON.stringify(old));
};
const page = (status: number) => () => new Response('<html>Too many requests', { status });
const told = (status: number, body: unknown) => () => Response.json(body, { status });

/** Who asked for posts in the end, and whether there is still a session. */
async function askForPosts(renewal: () => Response) {
  const { supabase } = await loadClient();
  keepOldSession();
  const asked: (string | null)[] = [];
  http.mockImplementation(async (input, init) => {
    const url = String(input);
    if (url.includes('grant_type=refresh_token')) return renewal();
    if (url.includes('/rest/v1/posts')) asked.push(new Headers(init?.headers).get('authorization'));
    return fine();
  });
  vi.useFakeTimers({ now: Date.now() });
  const asking = supabase.from('posts').select().then();
  await vi.advanceTimersByTimeAsync(40_000);
  const { error } = await asking;
  return { supabase, asked, error: error?.message, isKept: localStorage.getItem(KEY) !== null };
}

test.each([
  ['an operator that limits its network', page(429), 1],
  ['a page of a server on the way', page(404), 8],
  ['a page that forbids', page(403), 8],
  ['a gateway that knows no session', told(401, { message: 'Invalid API key' }), 8],
  ['a captive portal', page(200), 8],
  ['a reply without a session', told(200, {}), 8],
])('%s ends no session, and nobody is asked as a visitor', async (_, answer, mostTries) => {
  const renewal = vi.fn(answer);
  const { asked, error, isKept } = await askForPosts(renewal);
  expect({ asked, isKept }).toEqual({ asked: [], isKept: true });
  expect(error).toContain('Network request failed');
  expect(renewal.mock.calls.length).toBeLessThanOrEqual(mostTries);
});

test.each([403, 429, 511])(
  'a page with status %i refuses no code and no password',
  async (status) => {
    const { supabase } = await loadClient();
    http.mockImplementation(async () => page(status)());
    const email = 'awa@example.com';
    for (const { error } of [
      await supabase.auth.verifyOtp({ email, token: '123456', type: 'email' }),
      await supabase.auth.signInWithPassword({ email, password: 'x' }),
    ]) {
      expect(error?.name).toBe('AuthRetryableFetchError');
    }
  },
);

test('who was out of reach can go on as soon as the network is back', async () => {
  let isBack = false;
  const { supabase, asked } = await askForPosts(() =>
    isBack ? Response.json(grant()) : page(502)(),
  );
  isBack = true;
  const { error } = await supabase.from('posts').select();
  expect({ error, asked }).toEqual({ error: null, asked: ['Bearer fresh'] });
});

test('the service ends a session by its own word', async () => {
  const over = told(400, { code: 'refresh_token_not_found', message: 'Invalid Refresh Token' });
  expect(await askForPosts(over)).toMatchObject({ isKept: false, asked: ['Bearer key'] });
});

test.each([-HOUR, 180, HOUR])('a clock that is %i s behind renews a token once', async (behind) => {
  const renewal = vi.fn(() => Response.json(grant(Date.now() + behind * 1000)));
  const { supabase, asked } = await askForPosts(renewal);
  await supabase.from('posts').select();
  expect(asked).toEqual(['Bearer fresh', 'Bearer fresh']);
  expect(renewal).toHaveBeenCalledTimes(1);
  // Renewed in time, too: by the device's clock it ends an hour after it came.
  const { expires_at } = JSON.parse(localStorage.getItem(KEY) ?? '');
  expect(Math.abs(expires_at - Date.now() / 1000 - HOUR)).toBeLessThan(60);
});

test.each([
  ['stands', fine, true],
  ['is over', told(403, { error_code: 'session_not_found', message: 'Session not found' }), false],
  ['is unknown', page(502), true],
])('a row that is gone signs nobody out whose session %s', async (_, whoAmI, isKept) => {
  const { supabase } = await loadClient();
  localStorage.setItem(KEY, JSON.stringify(grant()));
  http.mockImplementation(async (input) => {
    const url = String(input);
    if (url.includes('/auth/v1/user')) return whoAmI();
    return url.includes('/rest/')
      ? Response.json({ message: 'violates foreign key constraint "views_post"' }, { status: 409 })
      : fine();
  });
  await supabase.from('posts').select();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(localStorage.getItem(KEY) !== null).toBe(isKept);
});

test('a clock that was set back shows what it asked with a token that had run out', async () => {
  const { supabase } = await loadClient();
  const { queryClient } = await import('./query');
  const later = { expires_at: Math.round(Date.now() / 1000) + 9 * HOUR };
  localStorage.setItem(KEY, JSON.stringify({ ...grant(), access_token: 'old', ...later }));
  http.mockImplementation(async (input, init) => {
    const url = String(input);
    if (url.includes('grant_type=refresh_token')) return Response.json(grant());
    if (new Headers(init?.headers).get('authorization') === 'Bearer fresh') return fine();
    return url.includes('/auth/')
      ? Response.json({ code: 'bad_jwt', message: 'token is expired' }, { status: 403 })
      : stale();
  });
  const screen = new QueryObserver(queryClient, {
    queryKey: ['posts'],
    queryFn: async () => {
      const { data, error } = await supabase.from('posts').select();
      if (error) throw error;
      return data;
    },
  });
  const leave = screen.subscribe(() => undefined);
  await expect.poll(() => screen.getCurrentResult().data).toEqual([]);
  leave();
});

test.each([200, 404])('a reply %i that stops half-way ends', async (status) => {
  const { supabase } = await loadClient();
  vi.useFakeTimers({ now: Date.now() });
  http.mockImplementation(async () => {
    const start = new TextEncoder().encode('[{"id":');
    return new Response(new ReadableStream({ start: (it) => it.enqueue(start) }), { status });
  });
  const answer = vi.fn();
  void supabase.from('posts').select().then(answer);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(answer.mock.calls[0]?.[0].error?.message).toContain('ERR-NET-TIMEOUT');
});

test('a renewal without an answer ends', async () => {
  const { supabase } = await loadClient();
  vi.useFakeTimers({ now: Date.now() });
  keepOldSession();
  http.mockImplementation(() => new Promise(() => {}));
  const renewing = supabase.auth.refreshSession();
  await vi.advanceTimersByTimeAsync(31_000);
  expect((await renewing).error?.message).toContain('ERR-NET-UNANSWERED');
  expect(localStorage.getItem(KEY)).not.toBeNull();
});
