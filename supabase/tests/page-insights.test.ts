import { beforeEach, describe, expect, it } from 'vitest';
import { makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let owner: Person;
let visitor: Person;
let page: string;
let cream: string;
let soap: string;

beforeEach(async () => {
  owner = await makePerson(backend);
  visitor = await makePerson(backend);
  page = await makePage(backend, owner, { category: 'MARQUE', tier: 'BRAND' });
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into products (page_id, name) values ($1, 'Crème 100'), ($1, 'Savon') returning id`,
    [page],
  );
  [cream, soap] = rows.map(({ id }) => id) as [string, string];
});

const happen = (type: string, at: string, product: string | null = null) =>
  backend.db.query(
    `insert into page_events (page_id, event_type, occurred_at, product_id, actor_id) values ($1, $2, $3, $4, $5)`,
    [page, type, at, product, visitor.id],
  );
const list = (filters = '', params: unknown[] = [], by = owner) =>
  act<{
    event_type: string;
    occurred_at: Date;
    total_count: number;
    product_name: string;
    detail: unknown;
  }>(backend, by, `select * from get_page_rt_insights_events($1${filters})`, [page, ...params]);
const counts = async (filters = '', params: unknown[] = []) =>
  Object.fromEntries(
    (
      await act<{ event_type: string; event_count: number }>(
        backend,
        owner,
        `select * from get_page_rt_insights_summary($1${filters})`,
        [page, ...params],
      )
    ).map((row) => [row.event_type, Number(row.event_count)]),
  );

it('lists what visitors do, and nothing that the team does', async () => {
  for (const person of [owner, visitor]) {
    await act(backend, person, 'select record_product_view($1)', [cream]);
    await act(backend, person, `select record_page_view($1, 'SHOP')`, [page]);
  }
  const add = 'select add_to_cart($1, null, 3)';
  await act(backend, visitor, add, [cream]);
  await act(backend, visitor, 'update cart_items set quantity = 1');
  await act(backend, visitor, 'delete from cart_items');
  await act(backend, visitor, 'insert into bookmarks (account_id, target_id) values ($1, $2)', [
    visitor.id,
    soap,
  ]);
  // In the name of somebody else's Page nothing is recorded.
  await act(backend, visitor, `select record_page_view($1, 'PAGE', $2)`, [
    page,
    await makePage(backend, await makePerson(backend)),
  ]);
  expect((await list()).map((row) => [row.event_type, row.product_name, row.detail])).toEqual([
    ['BOOKMARK_ADD', 'Savon', null],
    ['CART_REMOVE', 'Crème 100', 1],
    ['CART_REMOVE', 'Crème 100', 2],
    ['CART_ADD', 'Crème 100', 3],
    ['SHOP_VIEW', null, null],
    ['PRODUCT_VIEW', 'Crème 100', null],
  ]);
  expect(await counts()).toMatchObject({ SHOP_VIEW: 1, CART_REMOVE: 2 });
});

it('nobody makes up a crowd, or is kept from shopping for it', async () => {
  const visits = `select count(record_page_view($1, 'PAGE')) from generate_series(1, 300)`;
  await act(backend, visitor, visits, [page]);
  await act(backend, visitor, 'select add_to_cart($1, null, 3)', [cream]);
  expect(await act(backend, visitor, 'select quantity from cart_items')).toEqual([{ quantity: 3 }]);
  expect(await counts()).toEqual({ PAGE_VIEW: 100 });

  const suspended = await makePerson(backend);
  await backend.db.query(`update accounts set status = 'SUSPENDED' where id = $1`, [suspended.id]);
  await act(backend, suspended, visits, [page]);
  expect(await counts()).toEqual({ PAGE_VIEW: 100 });
});

it('is no obstacle to erasing an account whose products people kept', async () => {
  await act(backend, visitor, 'select add_to_cart($1, null, 3)', [cream]);
  await act(backend, visitor, 'insert into bookmarks (account_id, target_id) values ($1, $2)', [
    visitor.id,
    soap,
  ]);
  await backend.db.query('delete from auth.users where id = $1', [owner.id]);
  expect((await backend.db.query('select from pages where id = $1', [page])).rows).toEqual([]);
});

it('tells shops of scans in which their products were found', async () => {
  await backend.db.query(
    `with scan as (
       insert into product_authenticity_scans
         (account_id, storage_path, decision, confidence, verification_tier, quality)
       values ($1, 'a.jpg', 'AUTHENTIC', 0.9, 'N0', 'GO') returning id)
     insert into product_authenticity_scan_matches (scan_id, product_id, page_id, similarity_score)
     select id, $2, $3, 0.874 from scan`,
    [visitor.id, cream, page],
  );
  expect(await list()).toMatchObject([
    { event_type: 'AUTHENTICITY_MATCH', product_name: 'Crème 100', detail: 87 },
  ]);
  // There alone: a Page without insights has none of it.
  const matches = 'select from product_authenticity_scan_matches';
  expect(await act(backend, owner, matches)).toEqual([]);
  expect(await act(backend, visitor, matches)).toHaveLength(1);
});

it('pages through days in both directions, with every filter', async () => {
  for (let n = 0; n < 24; n++) {
    const at = new Date(Date.UTC(2026, 2, 1 + (n % 5), n, 30)).toISOString();
    await happen(n % 3 ? 'PRODUCT_VIEW' : 'CART_ADD', at, n % 2 ? cream : soap);
  }
  const walk = async (filters = '', params: unknown[] = []) => {
    const seen: number[] = [];
    for (let offset = 0; ; offset += 5) {
      const rows = await list(`, p_limit => 5, p_offset => ${offset}${filters}`, params);
      if (rows.length === 0) return seen;
      expect(Number(rows[0]!.total_count)).toBeGreaterThanOrEqual(offset + rows.length);
      seen.push(...rows.map((row) => row.occurred_at.getTime()));
    }
  };
  const newest = await walk();
  expect(newest).toHaveLength(24);
  expect(newest).toEqual([...newest].sort((a, b) => b - a));
  expect(await walk(`, p_sort_dir => 'ASC'`)).toEqual([...newest].reverse());
  expect(await walk(`, p_event_types => '{CART_ADD}'`)).toHaveLength(8);
  expect(await walk(`, p_event_types => '{}'`)).toEqual([]);
  expect(await walk(', p_search => $2', ['creme'])).toHaveLength(12);
  expect(await walk(', p_search => $2', ['CRÈME 100'])).toHaveLength(12);
  expect(await walk(', p_search => $2', ['_'])).toEqual([]);
});

it('begins and ends days where the reader is', async () => {
  await happen('PAGE_VIEW', '2026-03-10T23:30:00Z');
  await happen('PAGE_VIEW', '2026-03-11T12:00:00Z');
  await happen('PAGE_VIEW', '2026-03-11T23:30:00Z');
  const on = async (from: string, to: string, zone: string | null) =>
    (await counts(', p_start_date => $2, p_end_date => $3, p_timezone => $4', [from, to, zone]))
      .PAGE_VIEW;
  expect(await on('2026-03-11', '2026-03-11', null)).toBe(2);
  // An hour ahead, the last half hour of the 10th is already the 11th, and that of the 11th the 12th.
  expect(await on('2026-03-11', '2026-03-11', 'Africa/Douala')).toBe(2);
  expect(await on('2026-03-10', '2026-03-10', 'Africa/Douala')).toBeUndefined();
  expect(await on('2026-03-10', '2026-03-12', 'Africa/Douala')).toBe(3);
  expect(await on('2026-03-11', '2026-03-11', 'Nowhere/Land')).toBe(2);
});

describe('who did it', () => {
  it('is told to nobody, and forgotten in time, as the events are', async () => {
    await happen('PAGE_VIEW', '2026-01-01T12:00:00Z');
    await expect(act(backend, owner, 'select actor_id from page_events')).rejects.toThrow(
      'permission denied',
    );
    const state = async (now: string) => {
      await backend.db.query('select jobs.forget_page_events($1)', [now]);
      const { rows } = await backend.db.query<{ known: boolean }>(
        'select actor_id is not null as known from page_events where page_id = $1',
        [page],
      );
      return [rows.map(({ known }) => known), await counts()];
    };
    expect(await state('2026-03-01T00:00:00Z')).toEqual([[true], { PAGE_VIEW: 1 }]);
    expect(await state('2026-06-01T00:00:00Z')).toEqual([[false], { PAGE_VIEW: 1 }]);
    expect(await state('2027-01-03T00:00:00Z')).toEqual([[], {}]);
  });

  it.each([
    ['a stranger', 'BRAND', false],
    ['the team on a lower plan', 'BUSINESS', true],
  ])('is not for %s to list', async (_, tier, isTeam) => {
    await backend.db.query('update pages set subscription_tier = $2 where id = $1', [page, tier]);
    await happen('PAGE_VIEW', '2026-01-01T12:00:00Z');
    const person = isTeam ? owner : visitor;
    await expect(list('', [], person)).rejects.toThrow('permission denied');
    expect(await act(backend, person, 'select id from page_events')).toEqual([]);
  });
});

it('sums up a Page for its team', async () => {
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into posts (author_page_id, type, body, visibility) values ($1, 'TEXT', 'Ouvert', 'PUBLIC') returning id`,
    [page],
  );
  const post = rows[0]!.id;
  await act(
    backend,
    visitor,
    'insert into follows (follower_account_id, target_page_id) values ($1, $2)',
    [visitor.id, page],
  );
  await act(
    backend,
    visitor,
    `insert into reactions (target_type, target_id, account_id, reaction_type) values ('post', $1, $2, 'LOVE')`,
    [post, visitor.id],
  );
  await backend.db.query(`update profiles set city = 'Douala' where account_id = $1`, [visitor.id]);
  const stats = (person: Person) => act(backend, person, 'select get_page_stats($1) as s', [page]);
  expect((await stats(owner))[0]!.s).toEqual({
    ...{ postCount: 1, followerCount: 1, totalReactions: 1, totalComments: 0 },
    ...{ totalShares: 0, totalViews: 0, topCities: [{ city: 'Douala', count: 1 }] },
    topPosts: [{ id: post, body: 'Ouvert', totalInteractions: 1 }],
  });
  await expect(stats(visitor)).rejects.toThrow('permission denied');
});
