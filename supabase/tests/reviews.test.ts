/*
 * Checks who may write reviews and replies, and what the database derives from those rows: product
 * ratings, notifications and reactions. One backend serves the whole file, while the hook makes a
 * new seller, buyer, shop and product for each test, so expectations don't lean on an earlier
 * test's people. Writes under test go through a person's own client, where the policies apply;
 * backend.db changes rows outside any person's session.
 */
import { beforeEach, expect, it } from 'vitest';
import { joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let seller: Person;
let buyer: Person;
let shop: string;
let product: string;

beforeEach(async () => {
  seller = await makePerson(backend);
  buyer = await makePerson(backend);
  shop = await makePage(backend, seller);
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into products (page_id, name) values ($1, 'Savon') returning id`,
    [shop],
  );
  product = rows[0]!.id;
});

/** The id of the review, or the message of the refusal. */
const review = async (by: Person, values: object): Promise<string> => {
  // The spread comes after the default, so a test can pass its own rating and otherwise gets 4.
  const { data, error } = await by.client
    .from('reviews')
    .insert({ rating: 4, ...values })
    .select('id')
    .single();
  // A refusal comes back as a value and does not throw. The error has to be looked at first,
  // because data is null when there is one.
  return error?.message ?? data!.id;
};
/**
 * Checks the shape only. Error messages contain spaces, so one can't pass for an id.
 */
const ID = /^[0-9a-f-]{36}$/;
const OWN_SHOP = 'row-level security policy for table "reviews"';

it('comes from outside the team, once per author', async () => {
  const other = await makePage(backend, seller);
  expect(await review(seller, { account_id: seller.id, product_id: product })).toContain(OWN_SHOP);
  expect(await review(seller, { author_page_id: shop, page_id: shop })).toContain(OWN_SHOP);
  // Here the seller names the buyer as author, so this covers writing in somebody else's name as
  // well as reviewing one's own shop.
  expect(await review(seller, { account_id: buyer.id, page_id: shop })).toContain(OWN_SHOP);
  // Whoever acts as another Page speaks for that one.
  expect(await review(seller, { author_page_id: other, page_id: shop })).toMatch(ID);
  expect(await review(buyer, { account_id: buyer.id, page_id: shop })).toMatch(ID);
  // Same author and same target as the line before, which makes this the repeat that the unique
  // key refuses.
  expect(await review(buyer, { account_id: buyer.id, page_id: shop })).toContain('duplicate key');
  // A role that may not speak for its Page is told so, not that the shop is its own.
  await joinTeam(backend, other, buyer, 'VIEWER');
  // The anchor matters: the row-level security message starts differently, so this fails if the
  // role is refused for the wrong reason.
  expect(await review(buyer, { author_page_id: other, page_id: shop })).toMatch(
    /^permission denied/,
  );
});

it('keeps the rating of the product, without those that moderation removed', async () => {
  const eve = await makePerson(backend);
  const first = await review(buyer, { account_id: buyer.id, product_id: product, rating: 5 });
  await review(eve, { account_id: eve.id, product_id: product, rating: 2 });
  // Reads the product afresh at each call, since the stored average has to follow the reviews.
  const rating = async () => {
    const { data } = await buyer.client
      .from('products')
      .select('rating_avg, rating_count')
      .eq('id', product)
      .single();
    return data;
  };
  // (5 + 2) / 2 = 3.5. Removing the 5 below leaves 2 / 1 = 2.
  expect(await rating()).toEqual({ rating_avg: 3.5, rating_count: 2 });
  // The row stays and just its status changes, so the rating must be worked out again on update as
  // well.
  await backend.db.query(`update reviews set status = 'REMOVED' where id = $1`, [first]);
  expect(await rating()).toEqual({ rating_avg: 2, rating_count: 1 });
});

it('is answered by those who reviewed the same shop or its products, under the same name', async () => {
  const eve = await makePerson(backend);
  const page = await makePage(backend, eve);
  // This review is of the product, while Eve's below is of the shop itself. Her reply passes all
  // the same, because both belong to one shop.
  const asked = await review(buyer, { account_id: buyer.id, product_id: product });
  const reply = async (by: Person, author: object) => {
    const { error } = await by.client
      .from('review_replies')
      .insert({ review_id: asked, body: 'Merci', ...author });
    return error?.code;
  };
  // 42501 is the PostgreSQL code for insufficient privilege.
  expect(await reply(eve, { account_id: eve.id })).toBe('42501');
  await review(eve, { account_id: eve.id, page_id: shop });
  expect(await reply(eve, { account_id: eve.id })).toBeUndefined();
  // Eve reviewed with her account, so her Page has no review to answer from.
  expect(await reply(eve, { author_page_id: page })).toBe('42501');
  expect(await reply(seller, { author_page_id: shop })).toBe('42501');

  const heard = async (person: Person) =>
    (await person.client.from('notifications').select('type, target_type, target_id')).data;
  const about = { target_type: 'page_reviews', target_id: shop };
  expect(await heard(buyer)).toEqual([{ type: 'REVIEW_REPLY', ...about }]);
  // One for the buyer's product review and one for Eve's shop review. Both point at the shop, and
  // being equal they need no sort order.
  expect(await heard(seller)).toEqual([
    { type: 'REVIEW', ...about },
    { type: 'REVIEW', ...about },
  ]);
});

it('is liked and disliked, and the reactions go with it', async () => {
  const id = await review(buyer, { account_id: buyer.id, product_id: product });
  const { error } = await seller.client.from('reactions').insert({
    target_type: 'review',
    target_id: id,
    account_id: seller.id,
    reaction_type: 'DISLIKE',
  });
  expect(error).toBeNull();
  const { data } = await buyer.client.rpc('get_reaction_stats', {
    p_target_type: 'review',
    p_target_ids: [id],
  });
  // The buyer asks and the seller disliked, hence a count of 1 with no reaction of one's own.
  expect(data).toEqual([{ target_id: id, like_count: 0, dislike_count: 1, my_reaction: null }]);
  await backend.db.query('delete from reviews where id = $1', [id]);
  const { rows } = await backend.db.query('select from reactions where target_id = $1', [id]);
  expect(rows).toEqual([]);
});

it('comes also from a customer whom the shop has blocked, and the shop hears of it', async () => {
  const customer = await makePerson(backend);
  // Without throwOnError a failed insert would go unnoticed, and the test would pass with nobody
  // blocked.
  await seller.client
    .from('blocks')
    .insert({ blocker_account_id: seller.id, blocked_account_id: customer.id })
    .throwOnError();
  await review(customer, { account_id: customer.id, page_id: shop });
  const news = seller.client.from('notifications').select('type');
  expect((await news.eq('actor_account_id', customer.id)).data).toEqual([{ type: 'REVIEW' }]);
});

it('keeps the replies of blocked people from each other, and stops a flood of them', async () => {
  const eve = await makePerson(backend);
  // Eve needs a review of the same shop before she may reply at all.
  await review(eve, { account_id: eve.id, page_id: shop });
  const asked = await review(buyer, { account_id: buyer.id, product_id: product });
  const reply = async (times = 1) => {
    const row = { review_id: asked, account_id: eve.id, body: 'Menteuse' };
    const { error } = await eve.client.from('review_replies').insert(Array(times).fill(row));
    return error?.message;
  };
  // All 101 rows go in one insert, so the refusal drops them together, and the single reply after
  // it still goes through.
  expect(await reply(101)).toContain('ERR-RATE-001');
  expect(await reply()).toBeUndefined();
  await buyer.client
    .from('blocks')
    .insert({ blocker_account_id: buyer.id, blocked_account_id: eve.id });
  expect(await reply()).toContain('ERR-CONTENT-009');
  const readBy = async (person: Person) =>
    (await person.client.from('review_replies').select('body').eq('review_id', asked)).data;
  expect(await readBy(buyer)).toEqual([]);
  // The seller, whom no block concerns, still sees the one reply that was stored; the buyer no
  // longer sees it although it was written before the block.
  expect(await readBy(seller)).toHaveLength(1);
});
