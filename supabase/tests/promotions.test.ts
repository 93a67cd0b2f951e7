/*
 * Tests the promotion codes of a shop: how its team makes, edits and deletes them, what the plan
 * allows, and what a buyer gets for them at checkout. Each test starts with a new seller, a new
 * buyer and a shop on the Pro plan, while the backend is shared. The helpers boil an answer down
 * to its error code, or to undefined when a change went through, so most checks are a single
 * comparison.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let seller: Person;
let buyer: Person;
let shop: string;

beforeEach(async () => {
  seller = await makePerson(backend);
  buyer = await makePerson(backend);
  shop = await makePage(backend, seller, { tier: 'PRO' });
});

const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString();
/**
 * The code is in lower case with spaces around it, so each test that later finds `SOLDE5` also
 * shows that codes are tidied up when saved. The casts let tests put strings where the default is
 * null.
 */
const PLAIN = {
  p_code: ' solde5 ',
  p_discount_type: 'PERCENTAGE',
  p_discount_value: 10,
  p_scope: 'ALL_PRODUCTS',
  p_product_id: null as string | null,
  p_starts_at: null as string | null,
  p_expires_at: null as string | null,
  p_active: true,
};

/**
 * Keeps what stands before the first colon of the message, which is the error code. No error gives
 * undefined.
 */
const refusal = (error: { message: string } | null) => error?.message.split(':')[0];
const create = async (values: Partial<typeof PLAIN> = {}, by = seller) => {
  const { error } = await by.client.rpc('create_promotion', {
    p_page_id: shop,
    ...PLAIN,
    ...values,
  });
  return refusal(error);
};
const list = async () => (await seller.client.rpc('get_page_promotions', { p_page_id: shop })).data;
const statuses = async () =>
  Object.fromEntries(
    (await list()).promotions.map((row: { code: string; status: string }) => [
      row.code,
      row.status,
    ]),
  );
/**
 * Throws when the code is not in the list, so an id that is needed after a deletion has to be
 * fetched before it.
 */
const idOf = async (code: string): Promise<string> =>
  (await list()).promotions.find((row: { code: string }) => row.code === code).id;
/**
 * Sends all the fields of `PLAIN`, not just the given ones: an end date that isn't passed goes out
 * as null and the switch as on. `p_code` is set again so that the code keeps its name.
 */
const update = async (code: string, values: Partial<typeof PLAIN> = {}) => {
  const { error } = await seller.client.rpc('update_promotion', {
    p_promotion_id: await idOf(code),
    ...PLAIN,
    p_code: code,
    ...values,
  });
  return refusal(error);
};
/** The code as a checkout takes it, or null when it gives nothing. */
const check = async (p_promo_code: string) => {
  const asked = { p_page_id: shop, p_promo_code };
  const { data, error } = await buyer.client.rpc('preview_cart_order', asked);
  return error ? refusal(error) : data.promo_code;
};

it('a code made by the team counts at once, however it is typed', async () => {
  expect(await create()).toBeUndefined();
  expect(await check(' Solde5')).toBe('SOLDE5');
  // The buyer isn't on the shop's team, so neither making codes nor listing them is allowed.
  expect(await create({ p_code: 'ABC' }, buyer)).toBe('ERR-PROMO-010');
  const { error } = await buyer.client.rpc('get_page_promotions', { p_page_id: shop });
  expect(refusal(error)).toBe('ERR-PROMO-010');
});

it('a code sent twice is one, and another discount needs another code', async () => {
  // Neither call carries a key; the second is taken for a repetition because everything in it is
  // the same. With 20 instead of 10 percent it is a different promotion under a taken code.
  for (let time = 0; time < 2; time++) expect(await create()).toBeUndefined();
  expect(await statuses()).toEqual({ SOLDE5: 'ACTIVE' });
  expect(await create({ p_discount_value: 20 })).toBe('ERR-PROMO-006');
});

// The discounts lie just outside the range for a percentage, at 0 and 101. The product id is made
// up on the spot, so it belongs to no product of the shop.
it.each([
  ['ERR-PROMO-001', { p_code: 'AB' }],
  ['ERR-PROMO-001', { p_code: 'ÉTÉ25' }],
  ['ERR-PROMO-002', { p_discount_value: 101 }],
  ['ERR-PROMO-002', { p_discount_value: 0 }],
  ['ERR-PROMO-003', { p_scope: 'PRODUCT', p_product_id: crypto.randomUUID() }],
  ['ERR-PROMO-004', { p_starts_at: day(3), p_expires_at: day(2) }],
  ['ERR-PROMO-005', { p_expires_at: day(-1) }],
])('refuses with %s: %j', async (code, values) => {
  expect(await create(values)).toBe(code);
});

it('a code is given out once, even after its deletion', async () => {
  await create();
  const id = await idOf('SOLDE5');
  expect(refusal((await buyer.client.rpc('delete_promotion', { p_promotion_id: id })).error)).toBe(
    'ERR-PROMO-010',
  );
  await seller.client.rpc('delete_promotion', { p_promotion_id: id });
  expect(await check('SOLDE5')).toBeNull();
  // This is the very request that would pass as a repetition if the code still existed. After the
  // deletion it is refused, so the code stays taken.
  expect(await create()).toBe('ERR-PROMO-006');
  const gone = await seller.client.rpc('set_promotion_active', {
    p_promotion_id: id,
    p_active: true,
  });
  expect(refusal(gone.error)).toBe('ERR-PROMO-007');
});

it('an edit leaves alone what it does not name', async () => {
  await create({ p_expires_at: day(5) });
  const id = await idOf('SOLDE5');
  await seller.client.rpc('set_promotion_active', { p_promotion_id: id, p_active: false });
  // `PLAIN` brings along an active switch and no end date, but `p_changed` names the discount
  // alone. The code must therefore stay switched off and keep its end.
  const values = { ...PLAIN, p_discount_value: 25, p_changed: ['discount_value'] };
  await seller.client.rpc('update_promotion', { p_promotion_id: id, ...values });
  expect((await list()).promotions).toMatchObject([
    { code: 'SOLDE5', discount_value: 25, active: false, expires_at: expect.any(String) },
  ]);
});

describe('what the plan allows', () => {
  it('suspends the newest codes, which come back with a higher plan', async () => {
    for (const p_code of ['ONE', 'TWO']) await create({ p_code });
    // The free plan has room for one code, so the older `ONE` stays and `TWO` is suspended.
    await backend.db.query(`update pages set subscription_tier = 'FREE' where id = $1`, [shop]);
    expect(await statuses()).toEqual({ ONE: 'ACTIVE', TWO: 'SUSPENDED' });
    expect(await check('TWO')).toBeNull();
    expect(await create({ p_code: 'THREE' })).toBe('ERR-PROMO-011');
    // An edit leaves its switch alone.
    expect(await update('TWO', { p_discount_value: 20 })).toBeUndefined();
    // Switching off is allowed above the limit, but switching on again is not until the plan is
    // higher.
    expect(await update('TWO', { p_active: false })).toBeUndefined();
    expect(await update('TWO', { p_active: true })).toBe('ERR-PROMO-013');
    await backend.db.query(`update pages set subscription_tier = 'PRO' where id = $1`, [shop]);
    expect(await update('TWO', { p_active: true })).toBeUndefined();
    expect(await statuses()).toEqual({ ONE: 'ACTIVE', TWO: 'ACTIVE' });
  });

  it('leaves out expired codes, which a new end date relaunches', async () => {
    await create({ p_expires_at: day(1) });
    await backend.db.query(`update pages set subscription_tier = 'FREE' where id = $1`, [shop]);
    // An end date in the past is refused on the normal way, so the trigger is off just for this
    // update. It has to be on again before the edits below, which rely on its checks.
    await backend.db.query('alter table promotions disable trigger check_promotion');
    await backend.db.query(`update promotions set expires_at = now() - interval '1 day'
      where page_id = '${shop}'`);
    await backend.db.query('alter table promotions enable trigger check_promotion');
    const { limit, used_slots } = await list();
    // The expired code takes up no slot: 0 of 1 are used.
    expect([limit, used_slots, await statuses()]).toEqual([1, 0, { SOLDE5: 'EXPIRED' }]);
    const on = await seller.client.rpc('set_promotion_active', {
      p_promotion_id: await idOf('SOLDE5'),
      p_active: true,
    });
    expect(refusal(on.error)).toBe('ERR-PROMO-009');
    await create({ p_code: 'NEW' });
    // `NEW` now holds the only slot, so a new end date for the old code would make two. Deleting
    // `NEW` frees the slot, and the same edit goes through.
    expect(await update('SOLDE5', { p_expires_at: day(5) })).toBe('ERR-PROMO-011');
    await seller.client.rpc('delete_promotion', { p_promotion_id: await idOf('NEW') });
    expect(await update('SOLDE5', { p_expires_at: day(5) })).toBeUndefined();
    expect(await statuses()).toEqual({ SOLDE5: 'ACTIVE' });
  });
});

it('does not let anybody guess codes', async () => {
  await create();
  // Ten wrong codes each give nothing, without an error. The eleventh try is refused although its
  // code is right, so a guesser can't learn that it exists.
  for (let i = 0; i < 10; i++) expect(await check(`AB${i}`)).toBeNull();
  expect(await check('SOLDE5')).toBe('ERR-RATE-001');
});
