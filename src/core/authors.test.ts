import i18next from 'i18next';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import {
  authorKey,
  clearAuthorDirectoryCache,
  fetchAuthorDirectory,
  getAllCachedAuthors,
  getCachedAuthorInfo,
} from './authors';

const { read } = vi.hoisted(() => ({ read: vi.fn() }));
vi.mock('./client', () => ({
  supabase: { rpc: async (_: string, ids: object) => ({ data: await read(ids) }) },
}));

const account = (id: string, status = 'ACTIVE') => ({
  ...{ id, name: `Nom ${id}`, handle: id, avatar_url: 'profile-media/a.jpg' },
  ...{ status, subscription_tier: 'PREMIUM' },
});

beforeAll(() =>
  i18next.init({
    lng: 'fr',
    resources: { fr: { common: { deletedAccountName: 'Compte supprimé' } } },
  }),
);

beforeEach(() => {
  read.mockReset();
  clearAuthorDirectoryCache();
});

test.each([
  [{ authorAccountId: 'a', authorPageId: 'p' }, 'account:a'],
  [{ authorAccountId: '', authorPageId: 'p' }, 'page:p'],
  [{ authorAccountId: null }, 'unknown'],
])('%j has the key %s', (ref, key) => {
  expect(authorKey(ref)).toBe(key);
});

test('everybody is asked for once, and nobody without an id', async () => {
  await fetchAuthorDirectory([{ authorAccountId: 'a' }, { authorPageId: 'p' }, {}]);
  await fetchAuthorDirectory([{ authorAccountId: 'a' }, { authorAccountId: 'a' }]);
  await fetchAuthorDirectory([{}]);
  expect(read.mock.calls).toEqual([
    [{ p_account_ids: ['a'], p_page_ids: ['p'] }],
    [{ p_account_ids: ['a'], p_page_ids: [] }],
  ]);
});

test.each([
  ['ACTIVE', { name: 'Nom a', suspended: false, isPremium: true }],
  ['BANNED', { name: 'Nom a', suspended: true, isPremium: false }],
  ['DELETED', { name: 'Compte supprimé', suspended: true, isPremium: false }],
])('a person whose account is %s', async (status, expected) => {
  read.mockResolvedValue({ accounts: [account('a', status)], pages: [] });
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
  const pages = [
    { ...page, id: 'pro', verification_status: 'VERIFIED', subscription_tier: 'PRO' },
    { ...page, id: 'free', verification_status: 'NONE', subscription_tier: 'FREE' },
    { ...page, id: 'none', verification_status: 'NONE', subscription_tier: null },
    { ...page, id: 'bad', verification_status: 'SUSPENDED', subscription_tier: 'PRO' },
  ];
  read.mockResolvedValue({ accounts: [], pages });
  const authors = await fetchAuthorDirectory([{ authorPageId: 'pro' }]);
  const premium = Object.entries(authors).filter(([, { isPremium }]) => isPremium);
  expect(premium.map(([key]) => key)).toEqual(['page:pro']);
  expect(authors['page:bad']?.suspended).toBe(true);
});

test('a failed read undoes nothing known', async () => {
  read.mockResolvedValueOnce({ accounts: [account('a')], pages: [] }).mockResolvedValue(null);
  await fetchAuthorDirectory([{ authorAccountId: 'a' }]);
  expect(await fetchAuthorDirectory([{ authorAccountId: 'a' }])).toEqual({});
  expect(getCachedAuthorInfo({ authorAccountId: 'a' })?.name).toBe('Nom a');
});

test('authors who come after the person has left are not remembered for the next one', async () => {
  read.mockImplementation(async () => {
    clearAuthorDirectoryCache();
    return { accounts: [account('a')], pages: [] };
  });
  await fetchAuthorDirectory([{ authorAccountId: 'a' }]);
  expect(getAllCachedAuthors()).toEqual({});
});
