/*
 * Tests the rules of the catalog: who may write products and ranges, how many a plan allows, how
 * simultaneous edits are merged, and what composition, cart and statistics report. Requests go
 * through the clients of a seller and a buyer, so permissions are tested along with the results,
 * while direct SQL sets up what neither would do themselves. Several procedures take both the
 * wanted list and the list the sender knew, and from the two the database works out what was added
 * and removed. Each test gets new people and a new shop.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import {
  PRODUCT_AGE_GROUPS,
  PRODUCT_SKIN_TYPES,
} from '../../src/features/catalog/product-options.ts';
import { joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let seller: Person;
let buyer: Person;
let shop: string;

// Rows of earlier tests stay in the database. They do no harm as long as a test reads by its own
// ids or people.
beforeEach(async () => {
  seller = await makePerson(backend);
  buyer = await makePerson(backend);
  shop = await makePage(backend, seller);
});

/**
 * The defaults are evaluated at call time, so they mean the current test's shop and seller.
 * Throwing the message lets a test match the ERR code of a refused insert.
 */
const addProduct = async (name = 'Savon noir', page = shop, by = seller): Promise<string> => {
  const { data, error } = await by.client
    .from('products')
    .insert({ page_id: page, name, categories: ['SAVON'] })
    .select('id')
    .single();
  if (error) throw new Error(error.message);
  return data.id;
};

const join = (person: Person, role: string) => joinTeam(backend, shop, person, role);

describe('a product', () => {
  it('is written by the catalog team, and others are told no', async () => {
    const product = await addProduct();
    // Asks for the changed row back, so that success can be told from an update that matched
    // nothing.
    const rename = (person: Person) =>
      person.client.from('products').update({ name: 'Savon doux' }).eq('id', product).select('id');
    // 42501 is PostgreSQL's code for insufficient privilege. An update that row-level rules merely
    // filter out would end without an error and with no rows, and the person would not learn that
    // they were refused.
    expect((await rename(buyer)).error?.code).toBe('42501');
    await join(buyer, 'VIEWER');
    expect((await rename(buyer)).error?.code).toBe('42501');
    expect((await buyer.client.rpc('delete_product', { p_product_id: product })).error?.code).toBe(
      '42501',
    );
    // Only the role changes, from VIEWER to EDITOR, so the rename that now succeeds is owed to the
    // role and not to membership as such.
    await backend.db.query(`update page_members set role = 'EDITOR' where account_id = $1`, [
      buyer.id,
    ]);
    expect((await rename(buyer)).data).toHaveLength(1);
  });

  // Ties the lists offered in the app to what the database accepts: an option added only in the
  // app makes this insert fail.
  it('may have every skin type and age group that the app offers', async () => {
    const { error } = await seller.client.from('products').insert({
      page_id: shop,
      name: 'Savon',
      skin_types: PRODUCT_SKIN_TYPES,
      age_groups: PRODUCT_AGE_GROUPS,
    });
    expect(error).toBeNull();
  });

  it.each([
    ['a promotion without a price', { compare_at_price_amount: 1000 }],
    ['a former price that is no higher', { price_amount: 1000, compare_at_price_amount: 1000 }],
    ['a count although out of stock', { in_stock: false, stock_quantity: 3 }],
    ['four categories', { categories: ['A', 'B', 'C', 'D'] }],
    ['an unknown skin type', { skin_types: ['BLEUE'] }],
    ['a rating of its own', { rating_avg: 5 }],
  ])('never has %s', async (_, columns) => {
    const { error } = await seller.client
      .from('products')
      .insert({ page_id: shop, name: 'Savon', categories: ['SAVON'], ...columns });
    expect(error).not.toBeNull();
  });

  it('keeps what moderation decided when its photos are put in another order', async () => {
    const product = await addProduct();
    // Each letter stands for one photo: "ab" becomes two addresses in the product's folder, ending
    // in `a.jpg` and `b.jpg`.
    const addresses = (names: string) =>
      [...names].map((name) => `product-media/${product}/${name}.jpg`);
    const photos = async (names: string, known: string) => {
      const { error } = await seller.client.rpc('set_product_photos', {
        p_product_id: product,
        p_urls: addresses(names),
        p_known: addresses(known),
      });
      return error?.message;
    };
    const stored = async () => {
      const { data } = await buyer.client
        .from('product_media')
        .select('url, position, moderation_action')
        .eq('product_id', product)
        .order('position');
      // `at(-5)` is the letter just before ".jpg". Spreading the moderation list adds nothing for
      // an untouched photo, so such a row is simply `['b', 1]`.
      return data!.map((row) => [row.url.at(-5), row.position, ...row.moderation_action]);
    };
    await photos('abc', '');
    await backend.db.query(
      `update product_media set moderation_action = '{BLUR}' where url like '%c.jpg'`,
    );
    // Compared with the known "abc", this takes out a, adds d and moves c to the front. The blur
    // has to move with c, which would be lost if the photos were deleted and inserted anew.
    await photos('cbd', 'abc');
    expect(await stored()).toEqual([
      ['c', 0, 'BLUR'],
      ['b', 1],
      ['d', 2],
    ]);
    // Seven photos are more than a product may have, and the whole change is refused.
    expect(await photos('abcdefg', '')).toContain('ERR-CATALOG-005');
    // Taken out and sent again in another product.
    const other = await addProduct('Autre');
    await seller.client.rpc('set_product_photos', {
      p_product_id: other,
      p_urls: [`product-media/${product}/c.jpg`],
      p_known: [],
    });
    const { data } = await seller.client
      .from('product_media')
      .select('moderation_action')
      .eq('product_id', other);
    // The decision follows the address of the photo, so using the same picture for another product
    // does not shed the blur.
    expect(data).toEqual([{ moderation_action: ['BLUR'] }]);
  });
});

it('two of the team add to the same lists of a product or range, and take out of them', async () => {
  const product = await addProduct();
  const range = crypto.randomUUID();
  // Products and ranges are saved through different procedures but must merge their lists alike,
  // so the same steps run through both.
  const ways = {
    products: (p_change: object, p_known: object) =>
      seller.client.rpc('update_product', { p_product_id: product, p_change, p_known }),
    product_ranges: (p_change: object, p_known: object) =>
      seller.client.rpc('save_range', {
        p_range: { id: range, page_id: shop, name: 'Gamme', ...p_change },
        p_known,
        p_product_ids: [product],
        p_known_product_ids: [],
        p_photos: [],
        p_known_photos: [],
      }),
  };
  for (const [table, save] of Object.entries(ways)) {
    const start = { skin_types: ['SECHE', 'MIXTE'], age_groups: ['ADULTE'], categories: ['SOIN'] };
    expect((await save(start, {})).error).toBeNull();
    // The first editor takes out SECHE, adds GRASSE and adds the categories A and B, all measured
    // against `start`.
    await save({ skin_types: ['MIXTE', 'GRASSE'], categories: ['SOIN', 'A', 'B'] }, start);
    // Knows nothing of that, takes another one out, and fills the list up.
    const late = { skin_types: ['SECHE'], age_groups: [], categories: ['SOIN', 'C'] };
    // Also measured against `start`, so SECHE counts as known and not as added, and stays out.
    // MIXTE is taken out and GRASSE, which this editor never saw, is kept. The categories would be
    // SOIN, C, A and B, but three is the most, so B falls away.
    expect((await save(late, start)).error).toBeNull();
    const { data } = await buyer.client
      .from(table)
      .select('skin_types, age_groups, categories')
      .eq('id', table === 'products' ? product : range)
      .single();
    expect(data).toEqual({
      skin_types: ['GRASSE'],
      age_groups: [],
      categories: ['SOIN', 'C', 'A'],
    });
  }
  await seller.client.rpc('delete_range', { p_range_id: range });
  const steal = { p_product_id: product, p_change: { name: 'Volé' }, p_known: {} };
  expect((await buyer.client.rpc('update_product', steal)).error?.code).toBe('42501');
  // The seller may edit the product but not its rating, which is refused with the same code as a
  // stranger's edit.
  const cheat = { ...steal, p_change: { rating_avg: 5 } };
  expect((await seller.client.rpc('update_product', cheat)).error?.code).toBe('42501');
});

it('a plan holds as many products and ranges as it says, and a deletion makes room', async () => {
  // 19 products in one statement, so that the next one is the 20th and last that a FREE Page may
  // hold.
  await backend.db.query(
    `insert into products (page_id, name) select $1, 'Savon ' || n from generate_series(1, 19) n`,
    [shop],
  );
  const last = await addProduct();
  await expect(addProduct()).rejects.toThrow('ERR-CATALOG-001');
  // A deleted product no longer counts towards the limit, so the insert after it succeeds again.
  await seller.client.rpc('delete_product', { p_product_id: last });
  const kept = await addProduct();
  const range = (id: string) =>
    seller.client.rpc('save_range', {
      p_range: { id, page_id: shop, name: 'Gamme' },
      p_product_ids: [kept],
      p_known_product_ids: [],
      p_photos: [],
      p_known_photos: [],
    });
  const first = crypto.randomUUID();
  // Saving `first` twice makes one range, because the id is chosen by the sender. With the new id
  // there are two, which is the limit.
  for (const id of [first, first, crypto.randomUUID()]) expect((await range(id)).error).toBeNull();
  expect((await range(crypto.randomUUID())).error?.message).toContain('ERR-CATALOG-003');
  // A full plan refuses new ranges only. One that exists can still be saved.
  expect((await range(first)).error).toBeNull();
  expect((await seller.client.rpc('get_page_catalog_quota', { p_page_id: shop })).data).toEqual({
    tier: 'FREE',
    products: { used: 20, limit: 20, unlimited: false, can_upgrade: true },
    ranges: { used: 2, limit: 2, unlimited: false, can_upgrade: true },
  });
});

describe('a range', () => {
  it('is saved whole, in order, with products of its own Page alone', async () => {
    const [a, b] = [await addProduct('A1'), await addProduct('B1')];
    // Belongs to the buyer's Page, which is why the seller's range may not contain it.
    const foreign = await addProduct('C1', await makePage(backend, buyer), buyer);
    const id = crypto.randomUUID();
    const save = (products: string[], photos: string[], by = seller) =>
      by.client.rpc('save_range', {
        p_range: { id, page_id: shop, name: 'Gamme douce' },
        p_product_ids: products,
        p_known_product_ids: [],
        p_photos: photos.map((name) => `product-media/${name}.jpg`),
        p_known_photos: [],
      });
    expect((await save([a, foreign], [])).error?.message).toContain('ERR-CATALOG-007');
    // The products are given as b, a on purpose: the positions read back have to follow the list
    // and not the order in which the products were made. It also shows that the refused save
    // before left nothing in the way of this id.
    expect((await save([b, a], ['x'])).error).toBeNull();
    expect((await save([a], [], buyer)).error?.code).toBe('42501');
    // A Page of the buyer's own in the record does not make it theirs.
    expect((await save([b, a], ['x', 'y'])).error?.message).toContain('ERR-CATALOG-005');
    const { data } = await buyer.client
      .from('product_ranges')
      .select('name, product_range_items(product_id, position), product_range_media(position)')
      .eq('id', id)
      .order('position', { referencedTable: 'product_range_items' })
      .single();
    expect(data).toEqual({
      name: 'Gamme douce',
      product_range_items: [
        { product_id: b, position: 0 },
        { product_id: a, position: 1 },
      ],
      product_range_media: [{ position: 0 }],
    });
  });

  it('keeps what moderation decided about its photos, and stays deleted', async () => {
    const id = crypto.randomUUID();
    const product = await addProduct();
    // Sends the same request each time, with an empty known list, as a sender would who does not
    // know that the first attempt got through.
    const save = () =>
      seller.client.rpc('save_range', {
        p_range: { id, page_id: shop, name: 'Gamme' },
        p_product_ids: [product],
        p_known_product_ids: [],
        p_photos: [`product-media/${id}.jpg`],
        p_known_photos: [],
      });
    await save();
    await backend.db.query(
      `update product_range_media set moderation_action = '{BLUR}' where range_id = $1`,
      [id],
    );
    // The photo is sent as if it were new but is already stored, so its row has to be kept
    // together with the blur.
    expect((await save()).error).toBeNull();
    const { data } = await buyer.client
      .from('product_range_media')
      .select('moderation_action')
      .eq('range_id', id);
    expect(data).toEqual([{ moderation_action: ['BLUR'] }]);
    await seller.client.rpc('delete_range', { p_range_id: id });
    // The id of a deleted range stays taken: a late repetition of the request gets an error and
    // does not bring the range back.
    expect((await save()).error?.message).toContain('ERR-CATALOG-006');
  });

  it('keeps what an edit does not name', async () => {
    const id = crypto.randomUUID();
    // Uses `product`, which is declared further down. That works because the function is first
    // called after the declaration has run.
    const save = async (range: object) => {
      const { error } = await seller.client.rpc('save_range', {
        p_range: { id, page_id: shop, ...range },
        p_product_ids: [product],
        p_known_product_ids: [],
        p_photos: [],
        p_known_photos: [],
      });
      expect(error).toBeNull();
    };
    const product = await addProduct();
    await save({ name: 'Gamme', brand: 'Nadège', description: 'Douce' });
    // A field that is null is cleared, while one that is absent stays as it is. The name is
    // missing here and survives, and the next save, which has no brand, leaves it null.
    await save({ brand: null });
    await save({ name: 'Gamme douce' });
    const read = buyer.client.from('product_ranges').select('name, brand, description');
    expect((await read.eq('id', id).single()).data).toEqual({
      name: 'Gamme douce',
      brand: null,
      description: 'Douce',
    });
  });

  it('is saved by two at once without undoing what the other one did', async () => {
    const id = crypto.randomUUID();
    const products: Record<string, string> = {};
    // A Page of tier PRO, because the two photos per range used here are refused on a plain one.
    const premium = await makePage(backend, seller, { tier: 'PRO' });
    for (const name of ['A1', 'B1', 'C1', 'D1']) products[name] = await addProduct(name, premium);
    const save = async (chosen: string[], known: string[]) => {
      // Photos carry the names of the products, so one pair of lists checks the merging of both at
      // once.
      const photo = (name: string) => `product-media/${id}/${name}.jpg`;
      const { error } = await seller.client.rpc('save_range', {
        p_range: { id, page_id: premium, name: 'Gamme' },
        p_product_ids: chosen.map((name) => products[name]),
        p_known_product_ids: known.map((name) => products[name]),
        p_photos: chosen.map(photo),
        p_known_photos: known.map(photo),
      });
      return error?.message;
    };
    expect(await save(['A1', 'B1'], [])).toBeUndefined();
    // One adds C and takes B out; the other, who knew neither, puts D first and takes A out.
    expect(await save(['A1', 'C1'], ['A1', 'B1'])).toBeUndefined();
    // Sent with the same known list as the save before, as if both had opened the range together.
    // B1 was known and has been removed since, so naming it does not add it again; C1 was unknown
    // here and stays. D1 and C1 remain.
    expect(await save(['D1', 'B1'], ['A1', 'B1'])).toBeUndefined();
    const { data } = await buyer.client
      .from('product_ranges')
      .select('product_range_items(products(name), position), product_range_media(url, position)')
      .eq('id', id)
      .order('position', { referencedTable: 'product_range_items' })
      .order('position', { referencedTable: 'product_range_media' })
      .single();
    const { product_range_items: items, product_range_media: photos } = data!;
    expect(items.map((item) => (item.products as unknown as { name: string }).name)).toEqual([
      'D1',
      'C1',
    ]);
    // Cuts the two letters before ".jpg" out of the address, so "D1.jpg" gives "D1".
    expect(photos.map(({ url }) => url.slice(-6, -4))).toEqual(['D1', 'C1']);

    // A product that was deleted since it was chosen does not keep the range from being saved.
    await seller.client.rpc('delete_product', { p_product_id: products.D1 });
    // C1 is still there, so the deleted D1 is passed over without an error.
    expect(await save(['D1', 'C1'], ['D1', 'C1'])).toBeUndefined();
    // Here C1 is taken out and D1 no longer exists, so the range would be left without a product,
    // and that is refused.
    expect(await save(['D1'], ['D1', 'C1'])).toContain('ERR-CATALOG-007');
  });

  it('cannot be taken over by naming another Page', async () => {
    const id = crypto.randomUUID();
    const product = await addProduct();
    const save = (by: Person, page: string, products: string[]) =>
      by.client.rpc('save_range', {
        p_range: { id, page_id: page, name: 'Gamme' },
        p_product_ids: products,
        p_known_product_ids: [],
        p_photos: [],
        p_known_photos: [],
      });
    await save(seller, shop, [product]);
    const other = await makePage(backend, buyer);
    // The buyer's Page and product are both in order, so the only reason left to refuse is that
    // the id already belongs to a range of the seller's shop.
    const { error } = await save(buyer, other, [await addProduct('Le mien', other, buyer)]);
    expect(error?.code).toBe('42501');
  });
});

it('the composition decides how safe a product is, and an addition sent twice is one', async () => {
  // The random ending keeps names apart in the shared database. Without a level no flag is stored,
  // and the ingredient counts as harmless.
  const ingredient = async (name: string, level?: string) => {
    const { rows } = await backend.db.query<{ id: string }>(
      `insert into ingredients (inci_name) values ($1) returning id`,
      [`${name} ${crypto.randomUUID().slice(0, 8)}`],
    );
    if (level) {
      await backend.db.query(
        `insert into ingredient_flags (ingredient_id, risk_level) values ($1, $2)`,
        [rows[0]!.id, level],
      );
    }
    return rows[0]!.id;
  };
  const product = await addProduct();
  const change = (added: object[], removed: string[] = [], by = seller) =>
    by.client.rpc('change_composition', {
      p_product_id: product,
      p_removed_ids: removed,
      p_added: added,
    });
  const state = async () => {
    const { data } = await buyer.client
      .from('products')
      .select('safety_status, product_ingredients(id, position, suggested_name)')
      .eq('id', product)
      .order('position', { referencedTable: 'product_ingredients' })
      .single();
    return data!;
  };
  const [water, red] = [await ingredient('Eau'), await ingredient('Mercure', 'RED')];
  expect((await change([], [], buyer)).error?.code).toBe('42501');
  await change([{ suggested_name: ' Cendre ' }]);
  // A name that was only suggested has no known risk, so a product made of nothing else cannot be
  // judged.
  expect((await state()).safety_status).toBe('UNANALYZABLE');
  // "CENDRE" is the " Cendre " from before once case and outer spaces are ignored, and the
  // repetition on the next line adds nothing. Three rows remain, in the order they were first
  // added.
  await change([{ ingredient_id: water }, { ingredient_id: red }, { suggested_name: 'CENDRE' }]);
  await change([{ ingredient_id: water }, { ingredient_id: red }]);
  const { safety_status, product_ingredients: rows } = await state();
  expect(safety_status).toBe('DANGEROUS');
  expect(rows.map(({ suggested_name }) => suggested_name)).toEqual(['Cendre', null, null]);
  // The third row is the red ingredient, as it was added after the water. The status goes back to
  // SAFE although the unknown "Cendre" is still there, since one known ingredient is enough for a
  // verdict.
  await change([], [rows[2]!.id]);
  expect((await state()).safety_status).toBe('SAFE');
  await backend.db.query(
    `insert into ingredient_flags (ingredient_id, risk_level) values ($1, 'ORANGE')`,
    [water],
  );
  // The product itself was not touched: a new flag on an ingredient has to reach the products that
  // already contain it.
  expect((await state()).safety_status).toBe('CAUTION');
  // One request must not keep the database busy for minutes.
  const flood = Array.from({ length: 301 }, (_, at) => ({ suggested_name: `Huile ${at}` }));
  expect((await change(flood)).error?.message).toContain('ERR-RATE-001');
});

it('ingredients are found without accents, by their other names, and wildcards are text', async () => {
  await backend.db.query(
    `insert into ingredients (inci_name, common_names) values ('Paraffinum Éloxa', '{Huile minérale}')`,
  );
  const find = async (p_query: string) =>
    (await buyer.client.rpc('search_ingredients_by_name', { p_query })).data.length;
  // "eloxa" is found in the main name and "MINERALE" in the other names, both despite accents and
  // case. "%%" would match everything if used as a pattern, and a single letter finds nothing
  // although the name contains it.
  expect(await Promise.all(['eloxa', 'MINERALE', '%%', 'e'].map(find))).toEqual([1, 1, 0, 0]);
});

it('a cart adds up, per buyer, and takes only what is for sale', async () => {
  const product = await addProduct();
  const add = (values: object = {}) =>
    buyer.client.rpc('add_to_cart', { p_product_id: product, ...values });
  // A buyer can also act for their Page, which has a cart line apart from their personal one.
  const page = await makePage(backend, buyer);
  await add();
  await add({ p_quantity: 2 });
  await add({ p_actor_page_id: page });
  const { data } = await buyer.client.from('cart_items').select('quantity, page_id');
  // 1 by default plus 2 make one personal line of 3, while the Page's line starts again at 1.
  expect(data).toEqual([
    { quantity: 3, page_id: null },
    { quantity: 1, page_id: page },
  ]);
  // The shop belongs to the seller, so the buyer may not put things into a cart in its name.
  expect((await add({ p_actor_page_id: shop })).error?.code).toBe('42501');
  // A product's id is not the id of a variant, which gives code 012. A variant that exists but is
  // not available gives 007, the same as a deleted product.
  expect((await add({ p_variant_id: product })).error?.message).toContain('ERR-CART-012');
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into product_variants (product_id, label, available) values ($1, '50 ml', false) returning id`,
    [product],
  );
  expect((await add({ p_variant_id: rows[0]!.id })).error?.message).toContain('ERR-CATALOG-007');
  await seller.client.rpc('delete_product', { p_product_id: product });
  expect((await add()).error?.message).toContain('ERR-CATALOG-007');
});

it('statistics are for the team, count each viewer once a day, and leave the team out', async () => {
  const product = await addProduct();
  // Three views are reported, but the buyer's second is the same viewer on the same day and the
  // seller is of the team, so 1 is counted.
  for (const person of [buyer, buyer, seller]) {
    await person.client.rpc('record_product_view', { p_product_id: product });
  }
  await buyer.client.from('bookmarks').insert({ account_id: buyer.id, target_id: product });
  await buyer.client.rpc('add_to_cart', { p_product_id: product });
  const stats = (person: Person) =>
    person.client.rpc('get_product_stats', { p_product_id: product });
  // The buyer has both bookmarked the product and put it in the cart, yet the interest is 1: it
  // counts people and not actions.
  expect((await stats(seller)).data).toEqual({
    viewCount: 1,
    interestCount: 1,
    reviewCount: 0,
    reviewAvg: 0,
  });
  expect((await stats(buyer)).error?.code).toBe('42501');
});
