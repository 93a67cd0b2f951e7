/*
 * Follows a purchase from the cart to the order and checks who may sell, buy, see and contact. A
 * seller adds products, a buyer puts them into the cart, previews the price and submits; the
 * shop's side then reads orders and contacts. The rules are those of the database procedures, told
 * by codes such as ERR-CART-020, or 42501 where a right is missing. Seller, buyer and shop are new
 * for each test and shared by the helpers, so these work on the current shop without being told.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let seller: Person;
let buyer: Person;
let shop: string;

beforeEach(async () => {
  seller = await makePerson(backend);
  buyer = await makePerson(backend);
  shop = await makePage(backend, seller, { tier: 'BUSINESS' });
});

/**
 * A null price is allowed and makes a product without a price. The error is rethrown, because a
 * product that was silently not made would mislead the rest of the test.
 */
const addProduct = async (name: string, price: number | null): Promise<string> => {
  const row = { page_id: shop, name, categories: ['SAVON'], price_amount: price };
  const { data, error } = await seller.client.from('products').insert(row).select('id').single();
  if (error) throw new Error(error.message);
  return data.id;
};

/**
 * Puts into the buyer's cart. A refusal is thrown with its message, so tests can wait for it with
 * rejects.toThrow.
 */
const put = async (product: string, quantity = 1, more: object = {}) => {
  const asked = { p_product_id: product, p_quantity: quantity, ...more };
  const { error } = await buyer.client.rpc('add_to_cart', asked);
  if (error) throw new Error(error.message);
};

/**
 * Unlike put, this hands data and error back, as many tests are about the refusal. The contact
 * name is filled in because an order without one is refused.
 */
const submit = async (values: object = {}, by = buyer) =>
  by.client.rpc('submit_cart_order', { p_page_id: shop, p_contact_name: 'Awa', ...values });

/**
 * Gives what the buyer would be shown before ordering. Calling it with a code also has an effect
 * that submit depends on: a code that was not previewed is not accepted there.
 */
const preview = async (code: string | null = null) =>
  (await buyer.client.rpc('preview_cart_order', { p_page_id: shop, p_promo_code: code })).data;

/**
 * The scope follows from the product: with one the code is for that product, without one for
 * everything in the shop.
 */
const promote = (code: string, type: string, value: number, product?: string) =>
  backend.db.query(
    `insert into promotions (page_id, code, discount_type, discount_value, scope, product_id)
     values ($1, $2, $3, $4, $5, $6)`,
    [shop, code, type, value, product ? 'PRODUCT' : 'ALL_PRODUCTS', product ?? null],
  );

describe('an order', () => {
  // Three soaps at 333 make 999, and the oil without a price adds 0. Fifteen percent are 149.85,
  // which is rounded down to 149, so 850 are to be paid.
  it('costs what the buyer was shown, and empties the cart of this shop alone', async () => {
    const soap = await addProduct('Savon', 333);
    const oil = await addProduct('Huile', null);
    await put(soap, 3);
    await put(oil);
    // A second shop of the same seller. Its product is in the same cart and has to be there still
    // after the order.
    const other = await makePage(backend, seller);
    const { data: kept } = await seller.client
      .from('products')
      .insert({ page_id: other, name: 'Ailleurs' })
      .select('id')
      .single();
    await put(kept!.id);
    await promote('QUINZE', 'PERCENTAGE', 15);

    // Blanks around a code and its capitals make no difference: ' quinze ' finds QUINZE.
    const shown = await preview(' quinze ');
    expect(shown).toMatchObject({ subtotal: 999, discount: 149, total: 850, promo_code: 'QUINZE' });
    // The expected total ties the order to the price that was shown. The note of two blanks is
    // stored as null further down, not as blanks.
    const { data: id, error } = await submit({
      p_promo_code: 'quinze',
      p_expected_total: 850,
      p_delivery_note: '  ',
    });
    expect(error).toBeNull();

    // Read as the seller, so the checks cover what the shop gets to see. The price per piece is
    // copied into the order's lines, with 0 where the product has none.
    const { data: order } = await seller.client
      .from('orders')
      .select('*, order_items(product_name, quantity, unit_amount)')
      .eq('id', id)
      .single();
    expect(order).toMatchObject({
      total_amount: 850,
      discount_amount: 149,
      promo_code: 'QUINZE',
      delivery_note: null,
      contact_phone: null,
      order_items: expect.arrayContaining([
        { product_name: 'Savon', quantity: 3, unit_amount: 333 },
        { product_name: 'Huile', quantity: 1, unit_amount: 0 },
      ]),
    });
    const { data: cart } = await buyer.client.from('cart_items').select('product_id');
    expect(cart).toEqual([{ product_id: kept!.id }]);
    const { data: news } = await seller.client
      .from('notifications')
      .select('type, target_id')
      .eq('recipient_page_id', shop);
    expect(news).toEqual([{ type: 'ORDER_RECEIVED', target_id: id }]);
  });

  // The cart holds two of 1500 and one of 4000, 7000 together. A fixed 5000 for the first product
  // is cut to its line of 3000, the same code for everything gives the full 5000, and a code for
  // an absent product gives 0.
  it.each([
    ['never gives more than a line costs', 'FIXED_AMOUNT', 5000, 'one', 3000],
    ['gives nothing for products that are not in the cart', 'PERCENTAGE', 50, 'absent', 0],
    ['reckons in everything without a product', 'FIXED_AMOUNT', 5000, undefined, 5000],
  ])('a code %s', async (_, type, value, on, discount) => {
    const products = {
      one: await addProduct('Un', 1500),
      two: await addProduct('Deux', 4000),
      absent: await addProduct('Trois', 100),
    };
    await put(products.one, 2);
    await put(products.two);
    // With no product named, on is undefined and is passed on as such, which makes promote choose
    // ALL_PRODUCTS.
    await promote('CODE', type, value, on && products[on as keyof typeof products]);
    expect(await preview('CODE')).toMatchObject({ discount, total: 7000 - discount });
  });

  // The buyer's side chooses the id of the order. That is what makes a repeated request
  // recognisable as the same order.
  it('is one order however often it is sent', async () => {
    await put(await addProduct('Savon', 500));
    const p_order_id = crypto.randomUUID();
    // Both are sent without waiting for each other, the hardest case: neither can rely on the
    // other being finished. Both must answer with the same id.
    const answers = await Promise.all([submit({ p_order_id }), submit({ p_order_id })]);
    expect(answers.map(({ data }) => data)).toEqual([p_order_id, p_order_id]);
    const { data } = await seller.client.from('orders').select('id').eq('page_id', shop);
    expect(data).toHaveLength(1);
    // Nobody learns or takes over an order by its id.
    expect((await submit({ p_order_id }, await makePerson(backend))).error).not.toBeNull();
  });

  it('gives the number that stands with the buyer, never a typed one', async () => {
    await put(await addProduct('Savon', 500));
    // The number is set on the account directly. The one typed into the order is then ignored, not
    // refused.
    await backend.db.query(`update accounts set declared_phone = '+242060000001' where id = $1`, [
      buyer.id,
    ]);
    const { data: id } = await submit({ p_contact_phone: '+33123456789' });
    const { data } = await buyer.client.from('orders').select('contact_phone').eq('id', id);
    expect(data).toEqual([{ contact_phone: '+242060000001' }]);
  });

  // Covers blank and unusable names, a note of 501 characters, an unknown code, and a total or
  // lines that differ from the cart. ERR-CART-020 stands for the last two: the buyer saw something
  // else.
  it.each([
    ['ERR-CART-013', { p_contact_name: ' ' }],
    ['ERR-CART-013', { p_contact_name: '<b>' }],
    ['ERR-CART-014', { p_delivery_note: 'x'.repeat(501) }],
    ['ERR-CART-019', { p_promo_code: 'RIEN' }],
    ['ERR-CART-020', { p_expected_total: 499 }],
    ['ERR-CART-020', { p_expected_lines: [] }],
  ])('is refused with %s for %o, and the cart stays', async (code, values) => {
    await put(await addProduct('Savon', 500));
    expect((await submit(values)).error?.message).toContain(code);
    // The price is still 500, so a refused order has taken nothing out of the cart.
    expect(await preview()).toMatchObject({ total: 500 });
  });

  // A total alone can't show that the cart was changed, since another product may cost the same.
  // The lines are therefore sent along and compared.
  it('holds the articles that the buyer saw, also where others come to the same total', async () => {
    await put(await addProduct('Savon', 500));
    const seen = (await preview()) as { total: number; lines: Record<string, unknown>[] };
    // Of each previewed line id, quantity and price per piece are kept. The id is that of the line
    // in the cart, as the delete below shows.
    const expected = {
      p_expected_total: seen.total,
      p_expected_lines: seen.lines.map(({ id, quantity, unit_amount }) => ({
        id,
        quantity,
        unit_amount,
      })),
    };
    await buyer.client
      .from('cart_items')
      .delete()
      .eq('id', seen.lines[0]!.id as string);
    // Again 500, so the total still matches and just the lines give the change away.
    await put(await addProduct('Crème', 500));
    expect((await submit(expected)).error?.message).toContain('ERR-CART-020');
    await buyer.client.from('cart_items').delete().eq('buyer_id', buyer.id);
    await put(await addProduct('Huile', 500));
    // A fresh preview gives the lines as they are now, and with these the order goes through at
    // the same total.
    const { lines } = (await preview()) as typeof seen;
    const now = lines.map(({ id, quantity, unit_amount }) => ({ id, quantity, unit_amount }));
    expect((await submit({ ...expected, p_expected_lines: now })).error).toBeNull();
  });

  // A press carries an id, and a second request with that id adds nothing.
  it('counts a press that a bad network brings twice once', async () => {
    const soap = await addProduct('Savon', 500);
    const press = { p_press_id: crypto.randomUUID() };
    // The first two share an id and count once, the two without an id count each time. That makes
    // three soaps, or 1500.
    for (const more of [press, press, {}, {}]) await put(soap, 1, more);
    expect(await preview()).toMatchObject({ total: 1500 });
  });

  it('leaves out deleted products, and waits for those that are sold out', async () => {
    const gone = await addProduct('Parti', 900);
    await put(gone);
    await seller.client.rpc('delete_product', { p_product_id: gone });
    // With the deleted product as its sole entry the cart counts as empty. A product that is sold
    // out gives another code, because it may come back.
    expect((await submit()).error?.message).toContain('ERR-CART-018');
    const soap = await addProduct('Savon', 500);
    await put(soap);
    await seller.client.from('products').update({ in_stock: false }).eq('id', soap);
    expect((await submit()).error?.message).toContain('ERR-CART-015');
    await seller.client.from('products').update({ in_stock: true }).eq('id', soap);
    // The 900 of the deleted product are not in the total. Its line leaves the cart all the same,
    // as the next check shows.
    expect((await submit({ p_expected_total: 500 })).error).toBeNull();
    expect((await buyer.client.from('cart_items').select()).data).toEqual([]);
  });

  // Submitting answers a code that exists but was not previewed just like one that doesn't exist.
  // Trying codes there teaches nothing.
  it('is no way to guess promo codes, whose wrong tries would not be counted', async () => {
    await put(await addProduct('Savon', 500));
    await promote('SECRET', 'PERCENTAGE', 90);
    const order = { p_promo_code: 'SECRET', p_expected_total: 1 };
    expect((await submit(order)).error?.message).toContain('ERR-CART-019');
    // After the preview the code is accepted, and the answer moves on to the next check: 90
    // percent off leaves 50, not the expected 1.
    await preview('SECRET');
    expect((await submit(order)).error?.message).toContain('ERR-CART-020');
  });

  // The code is previewed while it is valid and its start is then moved into the future. So the
  // refusal at the end comes from the start date and not from a missing preview.
  it('costs no less by a code before its start, whoever knows it already', async () => {
    await put(await addProduct('Savon', 500));
    await promote('NOEL', 'PERCENTAGE', 10);
    const startIn = (days: number) =>
      backend.db.query(
        `update promotions set starts_at = now() + $2 * interval '1 day' where page_id = $1`,
        [shop, days],
      );
    // The start lay a day ago, so ten percent come off 500.
    await startIn(-1);
    expect(await preview('NOEL')).toMatchObject({ promo_code: 'NOEL', total: 450 });
    await startIn(1);
    // The preview drops the code without an error and shows the full price, whereas submitting
    // with it is refused.
    expect(await preview('NOEL')).toMatchObject({ promo_code: null, total: 500 });
    expect((await submit({ p_promo_code: 'NOEL' })).error?.message).toContain('ERR-CART-019');
  });

  it('is not made with one’s own shop, nor for a Page of others', async () => {
    await addProduct('Savon', 500);
    // The own shop is refused before the cart matters, as the seller has put nothing into one.
    expect((await submit({}, seller)).error?.message).toContain('ERR-CART-011');
    // The buyer doesn't belong to the shop and can't order in its name.
    expect((await submit({ p_actor_page_id: shop })).error?.code).toBe('42501');
  });

  it('is read by its buyer and the shop alone, and cancelled by the shop alone', async () => {
    await put(await addProduct('Savon', 500));
    const { data: id } = await submit();
    const stranger = await makePerson(backend);
    // Counts the order and its lines as a person can read them. Row policies hide rows without an
    // error, so a stranger gets zeros, not a refusal.
    const seen = async ({ client }: Person) => [
      (await client.from('orders').select('id').eq('id', id)).data!.length,
      (await client.from('order_items').select('id').eq('order_id', id)).data!.length,
    ];
    expect(await Promise.all([buyer, seller, stranger].map(seen))).toEqual([
      [1, 1],
      [1, 1],
      [0, 0],
    ]);
    // The order exists and the buyer can read it, so the refusal is about the right to cancel.
    const cancel = (by: Person) => by.client.rpc('page_cancel_order', { p_order_id: id });
    expect((await cancel(buyer)).error?.code).toBe('42501');
    expect((await cancel(seller)).error).toBeNull();
    const { data } = await buyer.client.from('orders').select('status').eq('id', id);
    expect(data).toEqual([{ status: 'CANCELLED' }]);
  });
});

// Orders and contacts come from different tables but are sorted, searched and cut into pages as
// one list.
it('a shop’s team sees orders and contacts in one list, searches it and pages through it', async () => {
  const soap = await addProduct('Savon d’Alep', 500);
  await put(soap, 2);
  await submit();
  const balm = await addProduct('Baume', 100);
  // Made after the order, so it has to come first in the list, which starts with the newest.
  const contact = { product_id: balm, buyer_account_id: buyer.id, source: 'PRODUCT_PAGE' };
  await buyer.client.from('seller_contacts').insert(contact);
  const list = async (asked: object = {}, by = seller) =>
    (await by.client.rpc('get_page_reservations', { p_page_id: shop, ...asked })) as {
      data: { items: Record<string, unknown>[]; hasMore: boolean };
      error: { code: string } | null;
    };
  const kinds = async (asked: object) => (await list(asked)).data.items.map(({ kind }) => kind);

  expect((await list()).data).toMatchObject({
    items: [
      { kind: 'contact', productName: 'Baume', buyerAccountId: buyer.id },
      { kind: 'order', itemsSummary: '2× Savon d’Alep', totalAmount: 1000, status: 'PENDING' },
    ],
    hasMore: false,
  });
  // Neither capitals nor accents matter, so ALÈP finds the soap from Alep.
  expect(await kinds({ p_search: 'ALÈP' })).toEqual(['order']);
  expect(await kinds({ p_search: 'personne' })).toEqual(['contact', 'order']);
  // As a wildcard the percent sign would give both entries; it is taken literally and gives none.
  expect(await kinds({ p_search: '%' })).toEqual([]);
  expect(await kinds({ p_kind: 'contact' })).toEqual(['contact']);
  // Two entries with a limit of one: the first page announces more, the second, at offset 1, is
  // the last.
  expect((await list({ p_limit: 1 })).data.hasMore).toBe(true);
  expect((await list({ p_limit: 1, p_offset: 1 })).data).toMatchObject({
    items: [{ kind: 'order' }],
    hasMore: false,
  });
  await seller.client.rpc('delete_product', { p_product_id: balm });
  // Deleting a product doesn't delete the contact made about it; the entry just loses the
  // product's id and name.
  expect((await list()).data.items[0]).toMatchObject({ productId: null, productName: null });
  expect((await list({}, buyer)).error?.code).toBe('42501');
});

// The two ways of reading refuse differently. The table gives the roles without the right an empty
// result, the procedure raises 42501.
it.each([
  ['EDITOR', 1, undefined],
  ['MODERATOR', 0, '42501'],
  ['ANALYST', 0, '42501'],
  ['VIEWER', 0, '42501'],
])('a shop’s %s reads %i of its orders', async (role, orders, refusal) => {
  await put(await addProduct('Savon', 500));
  await submit();
  const member = await makePerson(backend);
  await joinTeam(backend, shop, member, role);
  expect((await member.client.from('orders').select('id')).data).toHaveLength(orders);
  const listed = await member.client.rpc('get_page_reservations', { p_page_id: shop });
  expect(listed.error?.code).toBe(refusal);
});

// Two separate protections: a number of contacts that one buyer can make, and the block by the
// seller.
it('a shop is left in peace by those whom it blocked, and by too many contacts', async () => {
  const product_id = await addProduct('Savon', 500);
  const contact = async () => {
    const row = { product_id, buyer_account_id: buyer.id, source: 'PRODUCT_PAGE' };
    return (await buyer.client.from('seller_contacts').insert(row)).error?.message;
  };
  // Twenty contacts for the same product pass, and the 21st is refused.
  for (let i = 0; i < 20; i++) expect(await contact()).toBeUndefined();
  expect(await contact()).toContain('ERR-CART-016');
  const block = `insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)`;
  await backend.db.query(block, [seller.id, buyer.id]);
  // The limit is used up already, yet the answer is now that of the block, so the block is looked
  // at first.
  expect(await contact()).toContain('ERR-CATALOG-007');
  await expect(put(product_id)).rejects.toThrow('ERR-CATALOG-007');
});

it('visitors see Pages and products that are open, and nothing of the others', async () => {
  // A client without a person, as someone has who isn't signed in.
  const visitor = clientOf(backend);
  const soap = await addProduct('Savon', 500);
  await addProduct('Huile', null);
  const { rows } = await backend.db.query<{ handle: string }>(
    'select handle from pages where id = $1',
    [shop],
  );
  // The handle is sent in capitals to show that an address works however it is typed.
  const page = async () =>
    (await visitor.rpc('get_public_page', { p_handle: rows[0]!.handle.toUpperCase() })).data;
  const product = async () => (await visitor.rpc('get_public_product', { p_id: soap })).data;
  expect(await page()).toMatchObject([
    { is_indexable: false, product_count: 2, products: [{ name: 'Huile' }, { name: 'Savon' }] },
  ]);
  expect(await product()).toMatchObject([{ name: 'Savon', price_amount: 500, composition: [] }]);
  // The whole composition: also what the catalog doesn't know, without a level.
  await backend.db.query(
    `with known as (insert into ingredients (inci_name) values ('Sodium Palmate') returning id)
     insert into product_ingredients (product_id, ingredient_id, suggested_name, position)
     select $1::uuid, null::uuid, 'Cendre de bananier', 0 union all select $1, id, null, 1 from known`,
    [soap],
  );
  // The order is that of position. The typed name has no ingredient id, and the known one has no
  // flag, so neither has a level.
  expect((await product())[0].composition).toMatchObject([
    { ingredient_id: null, inci_name: 'Cendre de bananier', risk_level: null },
    { ingredient_id: expect.any(String), inci_name: 'Sodium Palmate', risk_level: null },
  ]);
  await backend.db.query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [
    shop,
  ]);
  // A suspended shop looks like one that doesn't exist: empty results and no error.
  expect([await page(), await product()]).toEqual([[], []]);
});

describe('a shop that nobody runs', () => {
  const suspend = (...people: Person[]) =>
    backend.db.query(`update accounts set status = 'SUSPENDED' where id = any ($1)`, [
      people.map(({ id }) => id),
    ]);
  // The closings are functions because this table is built before beforeEach has run. Shop and
  // seller have no value at that time and are read when a test calls the function.
  const closings: [string, () => Promise<unknown>][] = [
    [
      'because it is suspended',
      () =>
        backend.db.query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [
          shop,
        ]),
    ],
    [
      'because its owner’s plan ended',
      async () => {
        // Gives the seller three more Pages and makes their memberships a day older than the
        // shop's. When not all of them can stay open, the shop as the newest is the one to close.
        for (let i = 0; i < 3; i++) await makePage(backend, seller);
        await backend.db.query(
          `update page_members set accepted_at = now() - interval '1 day' where page_id <> $1`,
          [shop],
        );
      },
    ],
    ['because its whole team is suspended', () => suspend(seller)],
  ];

  it.each(closings)('%s sells nothing, is not found and takes no messages', async (_, close) => {
    // The name has to be one that no other test uses, as the searches below run over the whole
    // database and are counted exactly.
    const product_id = await addProduct('Baume du Congo', 500);
    // Cart and conversation have to be made while the shop is open. Afterwards both are refused,
    // and there would be nothing left to check.
    await put(product_id);
    const { data: talk } = await buyer.client.rpc('start_page_conversation', { p_page_id: shop });
    // Gives the hits in the search, the hits for a scanned product, and whether the shop is
    // reported as closed. Closing turns 1, 1, 0 into 0, 0, 1.
    const found = async () => [
      (await buyer.client.rpc('search_products', { p_query: 'baume du congo' })).data.length,
      (await backend.db.query(`select from match_scanned_product('Baume du Congo')`)).rows.length,
      (await buyer.client.rpc('get_closed_pages', { p_page_ids: [shop] })).data.length,
    ];
    const write = async () => {
      const message = { conversation_id: talk, sender_account_id: buyer.id, body: 'Bonjour' };
      return (await buyer.client.from('messages').insert(message)).error?.message;
    };
    // The state before closing, without which the zeros afterwards would prove nothing.
    expect([await found(), await write()]).toEqual([[1, 1, 0], undefined]);

    await close();
    expect(await found()).toEqual([0, 0, 1]);
    // Writing in an existing conversation and starting one are refused with different codes.
    expect(await write()).toContain('ERR-MESSAGING-009');
    const again = await buyer.client.rpc('start_page_conversation', { p_page_id: shop });
    expect(again.error?.message).toContain('ERR-MESSAGING-008');
    // The line is still in the cart but marked as not available, and the order is refused like one
    // for a sold out product.
    expect((await preview()).lines).toMatchObject([{ available: false }]);
    expect((await submit()).error?.message).toContain('ERR-CART-015');
    await expect(put(product_id)).rejects.toThrow('ERR-CATALOG-007');
    const contact = { product_id, buyer_account_id: buyer.id, source: 'PRODUCT_PAGE' };
    const told = await buyer.client.from('seller_contacts').insert(contact);
    expect(told.error?.message).toContain('ERR-CATALOG-007');
  });

  // Suspends the team one by one. With the owner gone the editor keeps the shop open; the
  // moderator who is left can't, because that role doesn't sell.
  it('is open as long as one of those who sell for it can act', async () => {
    const closed = async () =>
      (await buyer.client.rpc('get_closed_pages', { p_page_ids: [shop] })).data;
    const [editor, moderator] = [await makePerson(backend), await makePerson(backend)];
    await joinTeam(backend, shop, editor, 'EDITOR');
    await joinTeam(backend, shop, moderator, 'MODERATOR');
    await suspend(seller);
    expect(await closed()).toEqual([]);
    await suspend(editor);
    expect(await closed()).toEqual([shop]);
    // Who may answer, though not sell, still does.
    const talk = await buyer.client.rpc('start_page_conversation', { p_page_id: shop });
    // Here the shop is closed and still takes a conversation, unlike in the test above, where no
    // one was left to answer.
    expect(talk.error).toBeNull();
  });
});
