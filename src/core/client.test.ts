import { beforeEach, expect, test, vi } from 'vitest';

const DIRECT = 'https://abcd.backend.test';
const stale = () => Response.json({ message: 'JWT expired' }, { status: 401 });
const fine = () => Response.json([]);
const http = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.resetModules();
  http.mockReset().mockImplementation(async () => fine());
  vi.stubGlobal('fetch', http);
  vi.stubGlobal('dedevavConfig', { backendUrl: DIRECT, anonKey: 'key' });
});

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
  expect(signOut).toHaveBeenCalledTimes(1);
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
