/*
 * Runs SQL on behalf of single people and checks what a row in `blocks` changes in what they may
 * read, write and buy. The people, Pages and the post held in the variables below are made anew
 * before each test, and the helpers read them when called. The usual course is to set up rows
 * while nobody is blocked, add the block, and then repeat the same reads or writes. Cara often
 * serves as the control: what fails for Bob must still work for her, so that a refusal comes from
 * the block and not from a broken setup.
 */
import { beforeEach, expect, it } from 'vitest';
import { joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

// Ana has blocked Bob. Both own a Page; Cara is friends with neither and writes the posts they meet under.

const backend = await testBackend();
let ana: Person;
let bob: Person;
let cara: Person;
let anasPage: string;
let bobsPage: string;
let carasPost: string;

beforeEach(async () => {
  ana = await makePerson(backend);
  bob = await makePerson(backend);
  cara = await makePerson(backend);
  anasPage = await makePage(backend, ana);
  bobsPage = await makePage(backend, bob);
  carasPost = await post(cara, { account: cara.id });
});

/**
 * Callers name one of the two; the helpers turn the missing one into null, so a row has either an
 * account or a Page as its author.
 */
type Actor = { account?: string; page?: string };

/**
 * The id is made here, so the insert needs no `returning`. A Page posts as PUBLIC and an account
 * as MEMBERS.
 */
async function post(person: Person, as: Actor): Promise<string> {
  const id = crypto.randomUUID();
  await act(
    backend,
    person,
    `insert into posts (id, author_account_id, author_page_id, type, body, visibility)
     values ($1, $2, $3, 'TEXT', 'Bonjour', $4)`,
    [id, as.account ?? null, as.page ?? null, as.page ? 'PUBLIC' : 'MEMBERS'],
  );
  return id;
}

/**
 * Without a parent this is a top-level comment. A refusal by the database rejects the promise, and
 * the tests match its error code.
 */
async function comment(person: Person, as: Actor, on: string, parent: string | null = null) {
  const id = crypto.randomUUID();
  await act(
    backend,
    person,
    `insert into comments (id, post_id, author_account_id, author_page_id, parent_comment_id, body)
     values ($1, $2, $3, $4, $5, 'Oui')`,
    [id, on, as.account ?? null, as.page ?? null, parent],
  );
  return id;
}

const like = (person: Person, as: Actor, type: string, target: string) =>
  act(
    backend,
    person,
    `insert into reactions (target_type, target_id, account_id, actor_page_id, reaction_type)
     values ($1, $2, $3, $4, 'LIKE')`,
    [type, target, as.account ?? null, as.page ?? null],
  );

/**
 * One row in one direction, from Ana's account to Bob's. The tests look from both sides, since its
 * effects are not limited to the one who is blocked.
 */
const block = () =>
  act(backend, ana, `insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)`, [
    ana.id,
    bob.id,
  ]);

const feedOf = async (person: Person) =>
  (await act<{ id: string }>(backend, person, 'select id from get_feed()')).map(({ id }) => id);

it('keeps the Pages of both sides apart, too', async () => {
  // The follow has to exist before the block, otherwise the empty `follows` below would prove
  // nothing.
  await act(
    backend,
    bob,
    `insert into follows (follower_page_id, target_page_id) values ($1, $2)`,
    [bobsPage, anasPage],
  );
  const byAna = await post(ana, { page: anasPage });
  const byBob = await post(bob, { page: bobsPage });
  // Shows that Bob's post reached Ana's feed before the block, so its absence later means
  // something.
  expect(await feedOf(ana)).toEqual(expect.arrayContaining([byAna, byBob]));
  await block();
  // `select from` without columns yields one empty object per row, so this compares only the
  // number of rows. Cara reads, as the block does not name her.
  expect(await act(backend, cara, 'select from follows')).toEqual([]);
  for (const [reader, foreign] of [
    [ana, byBob],
    [bob, byAna],
  ] as const) {
    expect(await feedOf(reader)).not.toContain(foreign);
    // The feed function and the table are separate ways to the post, so both are tried.
    expect(await act(backend, reader, 'select from posts where id = $1', [foreign])).toEqual([]);
  }
  expect(await feedOf(cara)).toEqual(expect.arrayContaining([byAna, byBob]));
  await expect(comment(bob, { page: bobsPage }, byAna)).rejects.toThrow('ERR-CONTENT-009');
});

it('hides the other’s comments under the posts of third people, and their number', async () => {
  const byAna = await comment(ana, { account: ana.id }, carasPost);
  const byBob = await comment(bob, { page: bobsPage }, carasPost);
  // With a like on both comments, missing statistics cannot be put down to a lack of reactions.
  for (const one of [byAna, byBob]) await like(cara, { account: cara.id }, 'comment', one);
  await block();
  // `sql` is whatever follows `select id from`: a table with its condition, or a function call.
  const idsFor = async (person: Person, sql: string, params: unknown[]) =>
    (await act<{ id: string }>(backend, person, `select id from ${sql}`, params)).map(
      ({ id }) => id,
    );
  const seenBy = async (person: Person) => ({
    comments: await idsFor(person, 'comments where post_id = $1', [carasPost]),
    listed: await idsFor(person, 'get_comments($1)', [carasPost]),
    liked: await idsFor(person, `get_reaction_stats('comment', $1) stats (id)`, [[byAna, byBob]]),
    ...(
      await act(backend, person, 'select comment_count from get_post_engagement($1)', [[carasPost]])
    )[0],
  });
  for (const [person, own] of [
    [ana, byAna],
    [bob, byBob],
  ] as const) {
    // Of the two comments under Cara's post, each side keeps its own, so the count must drop from
    // 2 to 1 and not give away the hidden one.
    const seen = { comments: [own], listed: [own], liked: [own], comment_count: 1 };
    expect(await seenBy(person)).toEqual(seen);
  }
  // `listed` is compared in order, the earlier comment first.
  expect(await seenBy(cara)).toMatchObject({ listed: [byAna, byBob], comment_count: 2 });
});

it('hides what others say under a post of the other', async () => {
  const bobsPost = await post(bob, { account: bob.id });
  // Cara is not blocked; her comment disappears for Ana only because the post above it is Bob's.
  const byCara = await comment(cara, { account: cara.id }, bobsPost);
  await like(bob, { account: bob.id }, 'comment', byCara);
  await block();
  expect(await act(backend, ana, 'select from get_comments($1)', [bobsPost])).toEqual([]);
  const stats = `select from get_reaction_stats('comment', $1)`;
  expect(await act(backend, ana, stats, [[byCara]])).toEqual([]);
  expect(await act(backend, bob, stats, [[byCara]])).toHaveLength(1);
});

it('allows no reply and no like to the other’s comment, in nobody’s name', async () => {
  const byAna = await comment(ana, { account: ana.id }, carasPost);
  await block();
  for (const as of [{ account: bob.id }, { page: bobsPage }]) {
    await expect(comment(bob, as, carasPost, byAna)).rejects.toThrow('ERR-CONTENT-012');
    await expect(like(bob, as, 'comment', byAna)).rejects.toThrow('ERR-CONTENT-009');
  }
  // The refused replies and likes must leave no trace with Ana either.
  expect(await act(backend, ana, 'select from notifications')).toEqual([]);
});

it('by a Page holds against who acts, and not against the Page’s owner', async () => {
  const byPage = await post(ana, { page: anasPage });
  const byAna = await post(ana, { account: ana.id });
  await act(backend, ana, `insert into blocks (blocker_page_id, blocked_page_id) values ($1, $2)`, [
    anasPage,
    bobsPage,
  ]);
  // The block joins the two Pages only. Bob's Page may not like Ana's Page's post, but Bob himself
  // may, and his Page may like what Ana posts as herself. The bare awaits are checks too: a
  // refusal would fail the test.
  await expect(like(bob, { page: bobsPage }, 'post', byPage)).rejects.toThrow('ERR-CONTENT-009');
  await like(bob, { account: bob.id }, 'post', byPage);
  await like(bob, { page: bobsPage }, 'post', byAna);
});

it('holds against whoever acts as a Page that they only work for', async () => {
  const carasPage = await makePage(backend, cara, { tier: 'PRO' });
  await joinTeam(backend, carasPage, bob, 'EDITOR');
  const start = (person: Person) =>
    act<{ talk: string }>(
      backend,
      person,
      'select start_page_to_account_conversation($1, $2) as talk',
      [carasPage, ana.id],
    );
  const write = (person: Person, talk: string) =>
    act(
      backend,
      person,
      `insert into messages (conversation_id, sender_page_id, body) values ($1, $2, 'Bonjour')`,
      [talk, carasPage],
    );
  // Started before the block, so that Bob has a conversation to write in afterwards.
  const { talk } = (await start(bob))[0]!;
  await block();
  await expect(start(bob)).rejects.toThrow('ERR-MESSAGING-009');
  // Not as if the whole team could not answer.
  await expect(write(bob, talk)).rejects.toThrow('ERR-MESSAGING-013');
  // Same Page and same conversation as Bob's refused message: what counts is the person acting,
  // not the Page they act for.
  await write(cara, talk);
  // The shop sells nothing to him, and is not closed to others.
  const closedTo = (person: Person) =>
    act(backend, person, 'select get_shops_closed_to(array[$1::uuid])', [anasPage]);
  expect([await closedTo(bob), await closedTo(cara)]).toEqual([[expect.anything()], []]);
  await expect(
    act(backend, bob, 'select start_page_conversation($1, $2)', [anasPage, carasPage]),
  ).rejects.toThrow('ERR-MESSAGING-008');
  await expect(
    act(backend, bob, 'insert into follows (follower_page_id, target_page_id) values ($1, $2)', [
      carasPage,
      anasPage,
    ]),
  ).rejects.toThrow('ERR-SOCIAL-002');
});

it('keeps the other from buying, also as a Page that they only work for', async () => {
  const carasPage = await makePage(backend, cara, { tier: 'PRO' });
  await joinTeam(backend, carasPage, bob, 'EDITOR');
  // Goes straight to the database rather than through `act`, so the product is not inserted as one
  // of the people.
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into products (page_id, name) values ($1, 'Savon') returning id`,
    [anasPage],
  );
  const put = (person: Person) =>
    act(backend, person, 'select add_to_cart($1, p_actor_page_id => $2)', [rows[0]!.id, carasPage]);
  const order = (person: Person) =>
    act(backend, person, `select submit_cart_order($1, 'Cara', p_actor_page_id => $2)`, [
      anasPage,
      carasPage,
    ]);
  // Fills the cart before the block, so that Bob's order is tried with something in it. Cara adds
  // nothing herself before she orders for the same Page.
  await put(bob);
  await block();
  await expect(put(bob)).rejects.toThrow('ERR-CATALOG-007');
  await expect(order(bob)).rejects.toThrow('ERR-CART-015');
  await order(cara);
});

it('hides the beauty profile that others are shown', async () => {
  await act(
    backend,
    ana,
    `insert into beauty_profiles (account_id, skin_type, field_visibility)
     values ($1, 'DRY', '{"skin_type": true}')`,
    [ana.id],
  );
  // Gives null both when there is no profile and when it lacks the key.
  const skinFor = async (person: Person) =>
    (
      await act(backend, person, `select get_public_beauty_profile($1) ->> 'skin_type' as type`, [
        ana.id,
      ])
    )[0]!.type;
  expect(await skinFor(bob)).toBe('DRY');
  await block();
  expect([await skinFor(bob), await skinFor(cara)]).toEqual([null, 'DRY']);
});

it('hides what the blocked side would read of a profile, but not its name', async () => {
  await act(backend, ana, `update profiles set bio = 'Coiffeuse', city = 'Dolisie'`);
  // Returns a pair: the rows of details, and how many rows carry the name. For Bob it goes from
  // `[[shown], 1]` to `[[], 1]`.
  const read = async (person: Person) => [
    await act(backend, person, 'select bio, city from get_profile_details($1)', [ana.id]),
    (
      await act(backend, person, 'select display_name from profiles where account_id = $1', [
        ana.id,
      ])
    ).length,
  ];
  const shown = { bio: 'Coiffeuse', city: 'Dolisie' };
  expect(await read(bob)).toEqual([[shown], 1]);
  await block();
  expect([await read(bob), await read(ana)]).toEqual([
    [[], 1],
    [[shown], 1],
  ]);
  // Bob may select `display_name` from the table but not `bio`, so the details cannot be had by
  // going around the function.
  await expect(act(backend, bob, 'select bio from profiles')).rejects.toThrow('permission denied');
});

it('tells nobody who owns a Page by blocking half of all people, and half of those', async () => {
  const all = `insert into blocks (blocker_account_id, blocked_account_id) select $1, unnest($2::uuid[])`;
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into auth.users (email, email_confirmed_at) select i || '@half.test', now() from generate_series(1, 60) i returning id`,
  );
  const half = rows.map(({ id }) => id);
  // All 60 in one statement are refused, while the next statement passes with 50, so the failed
  // attempt does not use up the allowance.
  await expect(act(backend, cara, all, [cara.id, half])).rejects.toThrow('ERR-RATE-001');
  await act(backend, cara, all, [cara.id, half.slice(0, 50)]);
  // To block again whom one has blocked is no attempt.
  await act(backend, cara, all, [cara.id, half.slice(0, 50)]);
});
