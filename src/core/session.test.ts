/*
 * Runs the real session store against a scripted auth client, scripted table rows and an in-memory
 * `localStorage`. A test first fills the rows and the storage, then `start` loads fresh modules
 * that read them and subscribe to auth events. From there `backend.emit` plays the auth client,
 * `isDown` cuts the network, and `holdBack` delays one reply so that answers arrive in a chosen
 * order. `settled` has to run before results of unawaited work are checked.
 */
import type { Session } from '@supabase/supabase-js';
import { beforeEach, expect, test, vi } from 'vitest';

type Row = Record<string, unknown> | null;
type Reply = { data: Row; error: { message: string } | null };

// The auth client and the rows that the session store depends on, as a test scripts them.
const backend = vi.hoisted(() => ({
  rows: {} as Record<string, Row>,
  isDown: false,
  /** Holds back the next read of a table, to be answered late. */
  late: null as { table: string; reply: Promise<Reply> } | null,
  // Does nothing until the session store subscribes; then the mock puts the store's listener here,
  // so events emitted before `start` are lost.
  emit: (_event: string, _session: unknown) => {},
}));

vi.mock('#/platform/device-language', () => ({ deviceLanguage: () => 'fr' }));
vi.mock('./client', () => {
  const unreachable = { message: 'Failed to fetch' };
  const read = async (table: string, id: string): Promise<Reply> => {
    const { late } = backend;
    // A held reply serves one read only. It is cleared before it is returned, so the next read of
    // the same table is answered at once and can overtake it.
    if (late?.table === table) {
      backend.late = null;
      return late.reply;
    }
    if (backend.isDown) return { data: null, error: unreachable };
    // A row stored under table and id wins over one stored under the table alone, which answers
    // for everybody.
    return { data: backend.rows[`${table} ${id}`] ?? backend.rows[table] ?? null, error: null };
  };
  return {
    supabase: {
      auth: {
        async signOut() {
          // Offline, the sign-out fails only while a session is stored. That lets the store's
          // second attempt succeed once it has removed the key itself.
          if (backend.isDown && localStorage.getItem(KEY)) return { error: unreachable };
          localStorage.removeItem(KEY);
          backend.emit('SIGNED_OUT', null);
          return { error: null };
        },
        onAuthStateChange(listener: typeof backend.emit) {
          backend.emit = listener;
        },
      },
      // Stands in for the status function by joining two tables: `has_profile` comes from whether
      // a profile row exists, and a missing account gives null data. Holding back `accounts`
      // delays the whole answer.
      rpc: () => ({
        async maybeSingle() {
          const [account, profile] = await Promise.all([
            read('accounts', ''),
            read('profiles', ''),
          ]);
          const data = account.data && { ...account.data, has_profile: !!profile.data };
          return { data, error: account.error };
        },
      }),
      from: (table: string) => ({
        select: () => ({
          eq: (_column: string, id: string) => ({ maybeSingle: () => read(table, id) }),
        }),
      }),
    },
  };
});

/**
 * Has to equal the key that the session store derives from the configured backend address, or
 * stored sessions would not be found.
 */
const KEY = 'sb-localhost-auth-token';
const LOCK = 'dedevav:sessionLocked:v1';
const IDENTITY = 'dedevav:activeIdentity';
const PAGE = { type: 'PAGE', pageId: 'p1', pageName: 'Nia', pageAvatarUrl: null };

const sessionOf = (id: string) => ({ access_token: `${id}-token`, user: { id } }) as Session;
const store = (key: string, value: unknown) => localStorage.setItem(key, JSON.stringify(value));

/**
 * Returns the function that answers the held read. The promise runs its executor at once, so
 * `answer` is already the real resolver when it is returned.
 */
function holdBack(table: string) {
  let answer = (_row: Row) => {};
  const reply = new Promise<Reply>((resolve) => {
    answer = (data) => resolve({ data, error: null });
  });
  backend.late = { table, reply };
  return answer;
}

/** The app as it starts: fresh modules over whatever the device has stored. */
async function start() {
  // Without the reset, `init` would return the promise of an earlier test, and the last user id
  // and registered clearers would carry over.
  vi.resetModules();
  const session = await import('./session');
  // Imported after the reset, so that this is the same store instance that the fresh session
  // module works with.
  const { useIdentityStore } = await import('./actor');
  await session.useSessionStore.getState().init();
  await settled();
  return {
    ...session,
    state: session.useSessionStore.getState,
    identity: useIdentityStore.getState,
  };
}
/**
 * A timer fires after the pending promise callbacks, which gives status reads and storage writes
 * that nobody awaits the time to finish.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 5));

beforeEach(() => {
  // A browser's storage lists its keys as its own properties.
  const methods = {
    getItem: { value: (key: string) => kept[key] ?? null },
    setItem: {
      value: (key: string, value: string) => {
        kept[key] = value;
      },
    },
    removeItem: { value: (key: string) => void delete kept[key] },
  };
  // Properties made from descriptors are not enumerable, so listing the keys of `kept` yields the
  // stored entries without the three methods.
  const kept: Record<string, string> = Object.create({}, methods);
  vi.stubGlobal('localStorage', kept);
  // An active account with a profile resolves to `ready`; tests change only what they need to
  // differ.
  backend.rows = { accounts: { status: 'ACTIVE' }, profiles: { account_id: 'any' } };
  backend.isDown = false;
  backend.late = null;
  backend.emit = () => {};
});

test('starts with the stored session, also without a network', async () => {
  store(KEY, sessionOf('awa'));
  backend.isDown = true;
  const app = await start();
  // What the client says when it could not refresh the token.
  backend.emit('INITIAL_SESSION', null);
  await settled();
  expect(app.state()).toMatchObject({ isLoading: false, accountStatus: 'unknown' });
  expect(app.state().session?.user.id).toBe('awa');
  // An unread status does not shut the app: `knownStatus` is still `unknown` after a start, and
  // only the listed closing or sanctioned statuses keep people out.
  expect(app.mayEnterApp(app.state())).toBe(true);
});

test('a damaged store counts as signed out and still lets people sign in', async () => {
  // Cut off in the middle, so `JSON.parse` throws while the store starts.
  localStorage.setItem(KEY, '{"user":');
  const app = await start();
  expect(app.state()).toMatchObject({ isLoading: false, session: null });
  backend.emit('SIGNED_IN', sessionOf('awa'));
  await settled();
  expect(app.state()).toMatchObject({ accountStatus: 'ready' });
});

// With `true` the start must end the session even offline and then drop the flag; with `false`
// both the session and the flag stay.
test.each(['true', 'false'])('a lock flag %s at the start, offline', async (flag) => {
  store(KEY, sessionOf('awa'));
  localStorage.setItem(LOCK, flag);
  backend.isDown = true;
  const app = await start();
  const locked = flag === 'true';
  expect(!app.state().session).toBe(locked);
  expect(!localStorage.getItem(KEY)).toBe(locked);
  expect(localStorage.getItem(LOCK)).toBe(locked ? null : flag);
});

test('signing out offline leaves no session behind', async () => {
  store(KEY, sessionOf('awa'));
  const app = await start();
  app.identity().setActive(PAGE as never);
  backend.isDown = true;
  await app.state().signOut();
  await settled();
  expect(app.state().session).toBeNull();
  expect(localStorage.getItem(KEY)).toBeNull();
  expect(localStorage.getItem(IDENTITY)).toBeNull();
  expect(app.identity().active).toEqual({ type: 'PROFILE' });
});

// The two ways take different paths: `signOut` forgets the person, while the bare event only
// removes stored content. The theme survives both, since its key lacks the personal prefix.
test.each(['here', 'in another tab'])(
  'a sign-out %s removes what only members may read',
  async (where) => {
    store(KEY, sessionOf('awa'));
    const app = await start();
    store('dedevav:person:posts', ['for members']);
    store('dedevav:theme', 'dark');
    if (where === 'here') await app.state().signOut();
    else backend.emit('SIGNED_OUT', null);
    await settled();
    expect(localStorage.getItem('dedevav:person:posts')).toBeNull();
    expect(localStorage.getItem('dedevav:theme')).not.toBeNull();
  },
);

// A locking status outweighs the profile: `BANNED` without a profile gives `suspended`, not
// `onboarding`.
test.each([
  [{ accounts: null }, 'missing'],
  [{ accounts: { status: 'DELETED' } }, 'deleted'],
  [{ accounts: { status: 'BANNED' }, profiles: null }, 'suspended'],
  [{ accounts: { status: 'EMAIL_UNVERIFIED_LOCKED' } }, 'email_locked'],
  [{ accounts: { status: 'DEVICE_REVERIFICATION_REQUIRED' } }, 'device_locked'],
  [{ profiles: null }, 'onboarding'],
  [{}, 'ready'],
])('rows %j make the account %s', async (rows, status) => {
  Object.assign(backend.rows, rows);
  store(KEY, sessionOf('awa'));
  const app = await start();
  expect(app.state().accountStatus).toBe(status);
  expect(app.mayEnterApp(app.state())).toBe(status === 'ready');
});

test('a late answer never replaces a newer one, or speaks for somebody else', async () => {
  const app = await start();
  // The sign-in takes the held reply and the token refresh asks again, getting `ACTIVE` at once.
  // The late `SUSPENDED` then belongs to an outdated request number.
  let answer = holdBack('accounts');
  backend.emit('SIGNED_IN', sessionOf('awa'));
  backend.emit('TOKEN_REFRESHED', sessionOf('awa'));
  await settled();
  answer({ status: 'SUSPENDED' });
  await settled();
  expect(app.state().accountStatus).toBe('ready');

  // This time no newer request follows, as a sign-out asks for no status. The answer is dropped
  // because its user is no longer the signed-in one.
  answer = holdBack('accounts');
  backend.emit('TOKEN_REFRESHED', sessionOf('awa'));
  backend.emit('SIGNED_OUT', null);
  answer({ status: 'SUSPENDED' });
  await settled();
  expect(app.state().accountStatus).toBe('unknown');
});

test('a refreshed token neither opens nor closes an area', async () => {
  backend.rows.accounts = { status: 'SUSPENDED' };
  const app = await start();
  // Records every change of the store, so that even a brief opening between two states would show.
  const open: boolean[] = [];
  app.useSessionStore.subscribe((state) => open.push(app.mayEnterApp(state)));
  backend.emit('SIGNED_IN', sessionOf('awa'));
  await settled();
  backend.isDown = true;
  backend.emit('TOKEN_REFRESHED', sessionOf('awa'));
  await settled();
  // A failed read resets `accountStatus` but teaches nothing new, so `knownStatus` keeps the
  // suspension and the app stays closed.
  expect(app.state()).toMatchObject({ accountStatus: 'unknown', knownStatus: 'suspended' });
  expect(open).not.toContain(true);
});

test('only the same person finds their Page identity again', async () => {
  store(KEY, sessionOf('awa'));
  store(IDENTITY, PAGE);
  let app = await start();
  expect(app.identity().active).toEqual(PAGE);
  // The backend ended the session, and the same person comes back.
  backend.emit('SIGNED_OUT', null);
  // Events are followed synchronously, so nothing needs to settle. The last user id outlives the
  // sign-out and is compared with the next one: `awa` keeps the identity, `nia` clears it.
  backend.emit('SIGNED_IN', sessionOf('awa'));
  expect(app.identity().active).toEqual(PAGE);
  backend.emit('SIGNED_OUT', null);
  backend.emit('SIGNED_IN', sessionOf('nia'));
  expect(app.identity().active).toEqual({ type: 'PROFILE' });

  // A start without a session has no earlier person to compare with, so it forgets the identity
  // straight away.
  localStorage.removeItem(KEY);
  store(IDENTITY, PAGE);
  app = await start();
  expect(app.identity()).toMatchObject({ active: { type: 'PROFILE' }, hydrated: true });
  expect(localStorage.getItem(IDENTITY)).toBeNull();
});

test("the account's language is taken over, but not over a newer choice", async () => {
  backend.rows.account_settings = { language: 'en', theme: 'mauve' };
  store(KEY, sessionOf('awa'));
  await start();
  const { default: i18n, setAppLanguage } = await import('#/i18n');
  // Polled, because the settings are read and applied after the status without anyone waiting for
  // them.
  await expect.poll(() => localStorage.getItem('dedevav:language')).toBe('en');
  expect(i18n.language).toBe('en');
  // Keeps the settings request open, so that the switch to `fr` falls between the question and its
  // answer.
  const answer = holdBack('account_settings');
  backend.emit('TOKEN_REFRESHED', sessionOf('awa'));
  await settled();
  await setAppLanguage('fr');
  answer({ language: 'en' });
  await settled();
  expect(i18n.language).toBe('fr');
});

// The return path counts only for a `ready` account, and an unsafe or absent one falls back to the
// feed.
test.each([
  ['ACTIVE', '/cart', '/cart'],
  ['ACTIVE', '//evil.example', '/(app)/(feed)'],
  ['ACTIVE', undefined, '/(app)/(feed)'],
  ['SUSPENDED', '/cart', '/(auth)/suspended'],
  ['EMAIL_UNVERIFIED_LOCKED', '/cart', '/email-reverify'],
])('after signing in, %s with %s opens %s', async (status, returnTo, route) => {
  backend.rows.accounts = { status };
  const app = await start();
  const replace = vi.fn();
  await app.routeAfterAuthenticated(sessionOf('awa'), returnTo, { replace });
  // Comparing the whole call list also proves that the router was called exactly once.
  expect(replace.mock.calls).toEqual([[route]]);
  expect(localStorage.getItem(LOCK)).toBe('false');
});
