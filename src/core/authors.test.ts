import i18next from 'i18next';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import {
  authorKey,
  clearAuthorDirectoryCache,
  fetchAuthorDirectory,
  getAllCachedAuthors,
  getCachedAuthorInfo,
} from './authors';

type Answer = (ids: string[]) => unknown;

const { answers, calls } = vi.hoisted(() => ({
  answers: {} as Record<string, Answer | undefined>,
  calls: [] as [name: string, ids: string[]][],
}));

vi.mock('./client', () => {
  const call = async (name: string, ids: string[]) => {
    calls.push([name, ids]);
    const data = answers[name]?.(ids);
    return data === undefined
      ? { data: null, error: { message: 'failed' } }
      : { data, error: null };
  };
  return {
    supabase: {
      from: (table: string) => ({
        select: () => ({ in: (_: string, ids: string[]) => call(table, ids) }),
      }),
      rpc: (name: string, args: Record<string, string[]>) =>
        call(name, Object.values(args)[0] ?? []),
    },
  };
});

const profiles: Answer = (ids) =>
  ids.map((id) => ({ account_id: id, display_name: `Nom ${id}`, handle: id }));
const accounts =
  (status: string, subscription_tier = 'PREMIUM'): Answer =>
  (ids) =>
    ids.map((id) => ({ id, status, subscription_tier }));

beforeAll(() =>
  i18next.init({
    lng: 'fr',
    resources: { fr: { common: { deletedAccountName: 'Compte supprimé' } } },
  }),
);

beforeEach(() => {
  calls.length = 0;
  clearAuthorDirectoryCache();
  answers.profiles = profiles;
  answers.get_accounts_author_info_batch = accounts('ACTIVE');
  answers.get_account_photos_batch = () => ({ a: { avatar_url: 'profile-media/a.jpg' } });
});

test.each([
  [{ authorAccountId: 'a', authorPageId: 'p' }, 'account:a'],
  [{ authorAccountId: '', authorPageId: 'p' }, 'page:p'],
  [{ authorAccountId: null }, 'unknown'],
])('%j has the key %s', (ref, key) => {
  expect(authorKey(ref)).toBe(key);
});

test('everybody is asked for once, in calls of a bearable length', async () => {
  const refs = Array.from({ length: 150 }, (_, i) => ({ authorAccountId: `a${i}` }));
  const authors = await fetchAuthorDirectory([...refs, ...refs, {}]);
  expect(Object.keys(authors)).toHaveLength(150);
  const asked = calls.filter(([name]) => name === 'profiles').map(([, ids]) => ids.length);
  expect(asked).toEqual([100, 50]);
  expect(calls.some(([name]) => name === 'get_pages_author_info')).toBe(false);
});

test.each([
  ['ACTIVE', { name: 'Nom a', suspended: false, isPremium: true }],
  ['BANNED', { name: 'Nom a', suspended: true, isPremium: false }],
  ['DELETED', { name: 'Compte supprimé', suspended: true, isPremium: false }],
])('a person whose account is %s', async (status, expected) => {
  answers.get_accounts_author_info_batch = accounts(status);
  await fetchAuthorDirectory([{ authorAccountId: 'a' }]);
  expect(getCachedAuthorInfo({ authorAccountId: 'a' })).toEqual({
    handle: 'a',
    avatarUrl: 'profile-media/a.jpg',
    isPage: false,
    ...expected,
  });
});

test('a Page is premium on every paid tier, unless it is suspended', async () => {
  const page = { handle: 'h', name: 'Boutique', avatar_url: null };
  answers.get_pages_author_info = () => [
    { ...page, id: 'pro', verification_status: 'VERIFIED', subscription_tier: 'PRO' },
    { ...page, id: 'free', verification_status: 'NONE', subscription_tier: 'FREE' },
    { ...page, id: 'none', verification_status: 'NONE', subscription_tier: null },
    { ...page, id: 'bad', verification_status: 'SUSPENDED', subscription_tier: 'PRO' },
  ];
  const authors = await fetchAuthorDirectory([{ authorPageId: 'pro' }]);
  const premium = Object.entries(authors).filter(([, { isPremium }]) => isPremium);
  expect(premium.map(([key]) => key)).toEqual(['page:pro']);
  expect(authors['page:bad']?.suspended).toBe(true);
});

test('a failed call leaves out what it would have told, and undoes nothing known', async () => {
  answers.get_accounts_author_info_batch = accounts('DELETED');
  await fetchAuthorDirectory([{ authorAccountId: 'a' }]);
  answers.get_accounts_author_info_batch = undefined;
  answers.get_account_photos_batch = undefined;
  const authors = await fetchAuthorDirectory([{ authorAccountId: 'a' }, { authorAccountId: 'b' }]);
  expect(authors['account:a']).toMatchObject({
    name: 'Compte supprimé',
    suspended: true,
    avatarUrl: 'profile-media/a.jpg',
  });
  expect(authors['account:b']).toMatchObject({ name: 'Nom b', suspended: false, avatarUrl: null });
  answers.profiles = undefined;
  expect(await fetchAuthorDirectory([{ authorAccountId: 'c' }])).toEqual({});
  expect(Object.keys(getAllCachedAuthors())).toEqual(['account:a', 'account:b']);
});

test('an answer that comes after its caller has left is not kept for the next person', async () => {
  const asked = fetchAuthorDirectory([{ authorAccountId: 'a' }]);
  clearAuthorDirectoryCache();
  expect(await asked).toHaveProperty('account:a');
  expect(getAllCachedAuthors()).toEqual({});
});
