import { beforeAll, expect, it } from 'vitest';
import { makePage, makePerson, makeStaff, type Person, publishPost } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
const query = async <Row = Record<string, unknown>>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

let staff: Person;
let awa: Person;
let shop: string;
let post: string;
let comment: string;
let soap: string;

beforeAll(async () => {
  staff = await makeStaff(backend, 'MODERATOR');
  awa = await makePerson(backend);
  await query(
    `update profiles set display_name = 'Awa Bio', handle = 'a.wa_bio' where account_id = $1`,
    [awa.id],
  );
  await query(`update accounts set declared_phone = '+242065123456' where id = $1`, [awa.id]);
  shop = await makePage(backend, awa, { name: 'Éclat du Sud', tier: 'PRO' });
  post = await publishPost(awa, 'Mon savon préféré');
  const said = { post_id: post, author_account_id: awa.id, body: 'Au beurre de karité' };
  comment = (await awa.client.from('comments').insert(said).select('id').single()).data!.id;
  const made = await query<{ id: string }>(
    `insert into products (page_id, name, brand) values ($1, 'Savon noir', 'Kéré') returning id`,
    [shop],
  );
  soap = made[0]!.id;
});

const found = async (procedure: string, text: string | null, more = {}, by = staff) => {
  const { data, error } = await by.client.rpc(procedure, { p_query: text, p_limit: 20, ...more });
  if (error) throw new Error(error.message);
  return data.map((row: { id?: string; account_id?: string }) => row.id ?? row.account_id);
};

it('accounts are found by staff in any state and by phone, by members by their name alone', async () => {
  const search = 'search_profiles_by_name_or_handle';
  await query(`update accounts set status = 'BANNED' where id = $1`, [awa.id]);
  for (const text of ['awa', 'wa_b', '06 512 34 56', '+242 06 512', '512-34-56']) {
    expect(await found(search, text), text).toEqual([awa.id]);
  }
  expect(await found(search, 'a_wa')).toEqual([]);
  await query(`update accounts set status = 'ACTIVE' where id = $1`, [awa.id]);
  const member = await makePerson(backend);
  expect(await found(search, 'awa', {}, member)).toEqual([awa.id]);
  expect(await found(search, '06 512 34 56', {}, member)).toEqual([]);
});

it('Pages are found by name and handle, by any paid plan, and without a text', async () => {
  const find = (text: string | null, more = {}) => found('admin_search_pages', text, more);
  expect(await find('eclat')).toEqual([shop]);
  expect(await find('eclat', { p_subscription_tier: 'PREMIUM' })).toEqual([shop]);
  expect(await find('eclat', { p_subscription_tier: 'FREE' })).toEqual([]);
  expect(await find(null, { p_verification_status: 'SUSPENDED' })).toEqual([]);
  await query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [shop]);
  expect(await find(null, { p_verification_status: 'SUSPENDED' })).toEqual([shop]);
  await query(`update pages set verification_status = 'UNVERIFIED' where id = $1`, [shop]);
});

it('contents are found by text, by who wrote them and by id', async () => {
  for (const text of ['prefere', 'awa', post]) {
    expect(await found('admin_search_posts', text), text).toEqual([post]);
  }
  for (const text of ['karite', '@awa', comment.toUpperCase()]) {
    expect(await found('admin_search_comments', text), text).toEqual([comment]);
  }
  for (const text of ['savon n', 'kere', 'eclat', soap]) {
    expect(await found('admin_search_products', text), text).toEqual([soap]);
  }
  expect(await found('admin_search_posts', '%%')).toEqual([]);
  await query(`update posts set status = 'REMOVED' where id = $1`, [post]);
  expect(await found('admin_search_posts', 'prefere')).toEqual([]);
  expect(await found('admin_search_posts', post)).toEqual([post]);
});

it.each(['RECENT', 'NAME'])('browsing by %s shows everybody once', async (order) => {
  // All of the same moment, and one who has not chosen a name yet.
  await query(`update accounts set created_at = '2026-01-01'`);
  await query(
    `delete from profiles where account_id = (select id from accounts where id <> all ($1) limit 1)`,
    [[staff.id, awa.id]],
  );
  const everybody = (await query('select id from accounts')).length;
  const seen = [];
  for (let offset = 0; offset < everybody; offset += 2) {
    const page = { p_offset: offset, p_limit: 2, p_order: order };
    seen.push(...(await staff.client.rpc('admin_list_accounts_page', page)).data!);
  }
  expect(new Set(seen.map(({ id }) => id)).size).toBe(everybody);
  if (order === 'NAME') expect(seen[0]).toMatchObject({ id: awa.id, display_name: 'Awa Bio' });
});

it('counts what stands', async () => {
  const { data } = await staff.client.rpc('admin_account_page_stats');
  expect(data.pages).toEqual({
    total: 1,
    verified: 0,
    suspended: 0,
    newThisWeek: 1,
    newPreviousWeek: 0,
  });
});
