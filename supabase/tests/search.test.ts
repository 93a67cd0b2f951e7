/*
 * Runs the search functions through a signed-in person's client and checks which rows come back
 * and in what order. One backend, searcher, seller and shop are made once and shared, so the tests
 * depend on what earlier ones leave behind. Setup changes go straight through the database, while
 * the searches pass through find, which reduces the rows to their visible text. Plans, blocks,
 * account status and Page status are then varied to see results appear and vanish.
 */
import { beforeAll, expect, it } from 'vitest';
import { makePage, makePerson, type Person, publishPost } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let me: Person;
let seller: Person;
let shop: string;

beforeAll(async () => {
  me = await makePerson(backend);
  seller = await makePerson(backend);
  shop = await makePage(backend, seller, { name: 'Crèmerie Élégance', tier: 'BUSINESS' });
  // The discounts come from a price of 750: 1000 before is 25 percent off, 760 is about 1.3
  // percent, and null means no earlier price. The place column sets created_at one, two and three
  // minutes back, so the rows have distinct ages.
  await backend.db.query(
    `insert into products (page_id, name, brand, price_amount, compare_at_price_amount, skin_types, created_at)
     select $1, name, brand, 750, before, skin, now() - place * interval '1 minute'
     from (values ('Crème Éclat', 'Ndolo', 1000, '{SECHE}'::text[], 1), ('Crème 100 karité', null, null, '{}', 2),
       ('Savon noir', 'Crésus', 760, '{SECHE,GRASSE}', 3)) p (name, brand, before, skin, place)`,
    [shop],
  );
});

/**
 * An rpc call hands back its error as a value, so it is thrown here to let tests expect a
 * rejection. Rows are named by the first of name, body and display_name that is present, which
 * lets one helper serve Pages, products, posts and accounts.
 */
const find = async (section: string, text: string, more: object = {}, by = me) => {
  const { data, error } = await by.client.rpc(section, { p_query: text, ...more });
  if (error) throw new Error(error.message);
  return data.map((row: Record<string, string>) => row.name ?? row.body ?? row.display_name);
};

// Savon noir answers to "cr" only through its brand Crésus, and comes after both names that hold
// it. "cr%e" would match Crème Éclat if the percent sign acted as a wildcard, so the empty result
// shows that it is taken literally.
it.each([
  ['without accents', 'creme', ['Crème Éclat', 'Crème 100 karité']],
  ['in capitals', 'ÉCLAT', ['Crème Éclat']],
  ['by their brand', 'cresus', ['Savon noir']],
  ['with a typing error', 'savoom', ['Savon noir']],
  ['by two letters', 'cr', ['Crème Éclat', 'Crème 100 karité', 'Savon noir']],
  ['never by wildcards', 'cr%e', []],
  ['never by one letter', 'c', []],
  ['never by what they are not', 'xylophone', []],
])('products are found %s', async (_, text, found) => {
  expect(await find('search_products', text)).toEqual(found);
});

it('pages through what it finds', async () => {
  // Three products match, so skipping two leaves the third, and an offset past the end gives an
  // empty list, not an error.
  expect(await find('search_products', 'cr', { p_limit: 2, p_offset: 2 })).toEqual(['Savon noir']);
  expect(await find('search_products', 'cr', { p_limit: 2, p_offset: 4 })).toEqual([]);
});

it('looks for no more than a search field takes', async () => {
  const name = 'É'.repeat(110);
  await backend.db.query('insert into products (page_id, name) values ($1, $2)', [shop, name]);
  // The query has 5000 letters against 110 in the name, and must still find it.
  expect(await find('search_products', 'e'.repeat(5000))).toEqual([name]);
  await backend.db.query('delete from products where name = $1', [name]);
});

it('shows nothing deleted, suspended or kept apart by a block', async () => {
  const other = await makePage(backend, seller, { name: 'Institut Voilé' });
  await backend.db.query(`insert into products (page_id, name) values ($1, 'Voile de nuit')`, [
    other,
  ]);
  expect(await find('search_pages', 'voile')).toEqual(['Institut Voilé']);
  // Suspending the Page hides its products as well as the Page itself.
  await backend.db.query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [
    other,
  ]);
  expect(await find('search_pages', 'voile')).toEqual([]);
  expect(await find('search_products', 'voile')).toEqual([]);

  await backend.db.query(`update profiles set display_name = 'Zénobie Mba' where account_id = $1`, [
    seller.id,
  ]);
  // The searcher is no friend of the seller, so of the two posts only the second may be found.
  await publishPost(seller, 'Une pensée pour Zanzibar', { visibility: 'FRIENDS' });
  await publishPost(seller, 'Le marché de Zanzibar');
  expect(await find('search_discoverable_accounts', 'zenobi')).toEqual(['Zénobie Mba']);
  expect(await find('search_discoverable_accounts', 'mb')).toEqual(['Zénobie Mba']);
  expect(await find('search_posts', 'zanzibar')).toEqual(['Le marché de Zanzibar']);
  // That somebody is locked out is nobody else's business; that they are suspended, is.
  const setStatus = (status: string) =>
    backend.db.query('update accounts set status = $2 where id = $1', [seller.id, status]);
  await setStatus('EMAIL_UNVERIFIED_LOCKED');
  expect(await find('search_discoverable_accounts', 'zenobi')).toEqual(['Zénobie Mba']);
  await setStatus('SUSPENDED');
  expect(await find('search_discoverable_accounts', 'zenobi')).toEqual([]);
  // Back to active first, or the empty results below could come from the suspension and not from
  // the block.
  await setStatus('ACTIVE');
  await backend.db.query(
    'insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)',
    [seller.id, me.id],
  );
  for (const section of ['search_discoverable_accounts', 'search_posts']) {
    expect(await find(section, section.endsWith('posts') ? 'zanzibar' : 'zenobie')).toEqual([]);
  }
  // A block between the two accounts also hides what the seller's shop sells.
  expect(await find('search_products', 'savon noir')).toEqual([]);
  // The filter test further down searches this shop as the same person, and would find nothing
  // with the block still in place.
  await backend.db.query('delete from blocks');
});

it('puts Pages with a plan first among equal matches', async () => {
  for (const [name, tier] of [
    ['Baobab Azur', 'FREE'],
    ['Baobab Zen', 'PRO'],
    ['Aux Baobabs', 'BRAND'],
  ] as const) {
    await makePage(backend, await makePerson(backend), { name, tier });
  }
  // Both names that begin with the word come first, and among them the paid plan wins, though Azur
  // precedes Zen in the alphabet. Aux Baobabs has a plan too, but stays behind the free Page
  // because its match is weaker.
  expect(await find('search_pages', 'baobab')).toEqual([
    'Baobab Zen',
    'Baobab Azur',
    'Aux Baobabs',
  ]);
});

it('filters products for those with a plan', async () => {
  const advanced = (asked: object, by = me) => find('search_products_advanced', 'cr', asked, by);
  await expect(advanced({})).rejects.toThrow('permission denied');
  await backend.db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [
    me.id,
  ]);
  await backend.db.query(
    `update pages set address = '{"city": "Pointe-Noire", "country": "Congo"}' where id = $1`,
    [shop],
  );
  // With a threshold of 10 and no comparator, the 25 percent product is found; LTE turns this
  // round and gives the 1.3 percent one. Crème 100 karité has no earlier price and appears in
  // neither. City and brand ignore case, and part of a city name is enough.
  const cases: [object, string[]][] = [
    [{ p_discount_threshold: 10 }, ['Crème Éclat']],
    [{ p_discount_threshold: 10, p_discount_comparator: 'LTE' }, ['Savon noir']],
    [{ p_skin_types: ['GRASSE'] }, ['Savon noir']],
    [{ p_city: 'pointe', p_country: 'Congo', p_brand: 'NDOLO' }, ['Crème Éclat']],
    [{ p_country: 'Gabon' }, []],
  ];
  for (const [asked, found] of cases)
    expect(await advanced(asked), JSON.stringify(asked)).toEqual(found);
  // Their own plan doesn't count while they act as a Page of others.
  await expect(advanced({ p_page_id: shop })).rejects.toThrow('permission denied');
});
