/*
 * Checks how ingredient names that sellers type by hand become entries of a catalog, and how staff
 * edit those entries. A seller's products carry free names; staff search the waiting ones and
 * either create an ingredient or link an existing one, which settles the name in the products that
 * use it. The staff member is made once, while seller and shop are new for each test. Products are
 * not deleted in between, but their ingredient rows are, since the waiting names are counted over
 * the whole database.
 */
import { beforeEach, expect, it } from 'vitest';
import { makePage, makePerson, makeStaff, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
const staff = await makeStaff(backend, 'MODERATOR');
let seller: Person;
let shop: string;

beforeEach(async () => {
  // The links go before the ingredients that they point to. Anything left over would change the
  // counts below.
  await backend.db.query('delete from product_ingredients');
  await backend.db.query('delete from ingredients');
  seller = await makePerson(backend);
  shop = await makePage(backend, seller);
});

/** A product with these names typed by hand. */
async function addProduct(...names: string[]): Promise<string> {
  const { data } = await seller.client
    .from('products')
    .insert({ page_id: shop, name: 'Savon', categories: ['SAVON'] })
    .select('id')
    .single();
  // Turns plain names into the form of change_composition, where suggested_name marks an entry
  // without a catalog ingredient.
  await compose(data!.id, ...names.map((suggested_name) => ({ suggested_name })));
  return data!.id;
}

/**
 * Adds to a formula and removes nothing, so it can be called again for a product that has
 * ingredients already. A refusal is handed back, not thrown.
 */
const compose = (product: string, ...added: object[]) =>
  seller.client.rpc('change_composition', {
    p_product_id: product,
    p_removed_ids: [],
    p_added: added,
  });

/** The result of a procedure, or the message of its refusal. */
async function call(name: string, args: object = {}, who = staff) {
  // Putting errors and results into one value lets a test compare either. A procedure that returns
  // nothing gives null, so null in the checks below means that it went through.
  const { data, error } = await who.client.rpc(name, args);
  return error ? error.message : data;
}

/**
 * Shortens every row to name, number of products and number of names found in total. The last is
 * repeated on each row. A refusal is a string and would make map throw.
 */
const waiting = async (p_query: string | null = null) =>
  (await call('admin_search_pending_ingredients', { p_query })).map(
    (row: { suggested_name: string; product_count: number; total_count: number }) => [
      row.suggested_name,
      row.product_count,
      row.total_count,
    ],
  );

/**
 * Name and INCI name are the same unless more says otherwise, because it is spread last.
 */
const create = (name: string, more: object = {}) =>
  call('admin_create_ingredient_and_resolve', {
    p_suggested_name: name,
    p_inci_name: name,
    p_description: 'Une huile.',
    p_common_names: ['Baobab'],
    ...more,
  });

const safetyOf = async (product: string) =>
  (await seller.client.from('products').select('safety_status').eq('id', product).single()).data
    ?.safety_status;

// Three spellings that differ in capitals count as one name, so a single act of staff settles
// three products.
it('gathers a name over all products, and gives all of them their ingredient at once', async () => {
  const products = [
    await addProduct('Huile de baobab', 'Zinc'),
    await addProduct('huile de BAOBAB'),
    await addProduct('Huile de baobab'),
  ];
  // Zinc is typed in two products, but one of them is deleted and must not be counted. That is why
  // it stands at 1 below.
  const gone = await addProduct('Zinc');
  await seller.client.rpc('delete_product', { p_product_id: gone });
  expect(await waiting()).toEqual([
    ['Huile de baobab', 3, 2],
    ['Zinc', 1, 2],
  ]);
  // A percent sign is searched for as it stands. Taken as a wildcard it would match both names.
  expect(await waiting('%')).toEqual([]);
  expect(
    await call('admin_get_pending_ingredient_products', { p_suggested_name: 'huile de baobab' }),
  ).toHaveLength(3);

  const red = { p_risk_level: 'RED' };
  // A risk level needs a reason, and a blank isn't one. The two names still waiting afterwards
  // show that the refusal left nothing half done.
  expect(await create('Huile de baobab', { ...red, p_reason: ' ' })).toMatch('permission denied');
  expect(await waiting()).toHaveLength(2);
  expect(await create('Huile de baobab', { ...red, p_reason: 'Interdite' })).toEqual([
    { resolved_count: 3 },
  ]);
  // The risk of the new ingredient reaches the products in the same step: RED makes all three
  // DANGEROUS.
  for (const product of products) expect(await safetyOf(product)).toBe('DANGEROUS');
  expect(await waiting()).toEqual([['Zinc', 1, 1]]);
  // A colleague was faster: no second ingredient comes of it.
  expect(await create('Huile de baobab')).toMatch('duplicate key');
  // Another INCI name avoids the duplicate key, but the typed name is no longer waiting, so there
  // is nothing to resolve.
  expect(await create('Huile de baobab', { p_inci_name: 'Adansonia' })).toMatch('ERR-CATALOG-008');
  expect(await call('list_ingredients_catalog')).toMatchObject([
    { inci_name: 'Huile de baobab', common_names: ['Baobab'], worst_risk_level: 'RED' },
  ]);
});

// The product gets the ingredient through one name, then a second name for the same thing is
// linked to it as well. One row has to remain.
it('a formula that has the ingredient already does not name it twice', async () => {
  const product = await addProduct('Karité');
  await create('Karité');
  // The search finds Karité without its accent.
  const [{ id }] = await call('list_ingredients_catalog', { p_query: 'karite' });
  await compose(product, { suggested_name: 'Beurre de karité' });
  const link = () =>
    call('admin_resolve_pending_ingredient_existing', {
      p_suggested_name: 'Beurre de karité',
      p_ingredient_id: id,
    });
  // The first call settles one product. The second finds the name gone from the waiting ones and
  // is refused.
  expect(await link()).toBe(1);
  expect(await link()).toMatch('ERR-CATALOG-008');
  const { data } = await seller.client
    .from('product_ingredients')
    .select('ingredient_id')
    .eq('product_id', product);
  expect(data).toEqual([{ ingredient_id: id }]);
});

it('a text keeps its translations until it is changed', async () => {
  const texts = { fr: 'Une cire.', en: 'A wax.' };
  // Makes the ingredient and its flag in one statement, with the same two languages for both
  // texts.
  const { rows } = await backend.db.query<{ id: string; flag: string }>(
    `with made as (
       insert into ingredients (inci_name, description_i18n) values ('Cera Alba', $1) returning id)
     insert into ingredient_flags (ingredient_id, risk_level, reason_i18n) select id, 'ORANGE', $1 from made
     returning ingredient_id as id, id as flag`,
    [texts],
  );
  const { id, flag } = rows[0]!;
  const stored = async () =>
    (
      await seller.client
        .from('ingredients')
        .select('inci_name, description_i18n, ingredient_flags(reason_i18n)')
        .eq('id', id)
        .single()
    ).data;
  const save = (p_description: string, p_inci_name = 'Cera') =>
    call('admin_update_ingredient', { p_ingredient_id: id, p_inci_name, p_description });
  // The French text is sent back unchanged while the name changes. That counts as no change of
  // text, so the English one survives.
  expect(await save('Une cire.')).toBeNull();
  expect(await stored()).toMatchObject({ inci_name: 'Cera', description_i18n: texts });
  await save('Une cire d’abeille.');
  await call('admin_update_ingredient_flag_reason', { p_flag_id: flag, p_reason: 'Allergène' });
  expect(await stored()).toMatchObject({
    description_i18n: { fr: 'Une cire d’abeille.' },
    ingredient_flags: [{ reason_i18n: { fr: 'Allergène' } }],
  });
  expect(await save('  ')).toMatch('permission denied');
});

// An editor sends along what was on the screen as p_seen. It is compared with what is stored, so a
// save based on an old state can be noticed.
it('what a colleague changed meanwhile is not overwritten unseen', async () => {
  const { rows } = await backend.db.query<{ id: string; flag: string }>(
    `with made as (
       insert into ingredients (inci_name, description_i18n) values ('Talc', '{"fr": "Une poudre."}') returning id)
     insert into ingredient_flags (ingredient_id, risk_level, reason_i18n)
     select id, 'ORANGE', '{"fr": "Poussière"}' from made returning ingredient_id as id, id as flag`,
  );
  const { id, flag } = rows[0]!;
  const seen = { inci_name: 'Talc', common_names: [], description_i18n: { fr: 'Une poudre.' } };
  const save = (p_description: string, p_seen: object) =>
    call('admin_update_ingredient', {
      p_ingredient_id: id,
      p_inci_name: 'Talc',
      p_description,
      p_seen,
    });
  expect(await save('Un minéral.', seen)).toBeNull();
  // The same once more was sent twice by a bad network.
  expect(await save('Un minéral.', seen)).toBeNull();
  // By now the stored text is 'Un minéral.', while seen still holds 'Une poudre.', and the new
  // text is a third one. With the current text in p_seen, the same save goes through below.
  expect(await save('Une roche.', seen)).toMatch('ERR-SETTING-005');
  expect(await save('Une roche.', { ...seen, description_i18n: { fr: 'Un minéral.' } })).toBeNull();

  // p_seen is fixed to the first reason. The first call matches it; the second comes after
  // 'Irritant' was stored and is refused.
  const explain = (p_reason: string) =>
    call('admin_update_ingredient_flag_reason', {
      p_flag_id: flag,
      p_reason,
      p_seen: { reason_i18n: { fr: 'Poussière' } },
    });
  expect(await explain('Irritant')).toBeNull();
  expect(await explain('Allergène')).toMatch('ERR-SETTING-005');
});
