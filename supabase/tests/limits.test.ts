/*
 * Checks the limits that the database itself sets on what one person can write, and how
 * notifications are kept from piling up. Statements are run for a person through act, often with
 * generate_series to put many rows into one request. What goes through backend.db.query is
 * preparation, a look at the tables or the timed jobs. Each test starts with new people: bob has a
 * Page with one post, and ana acts on it, so bob's notifications show what was told.
 */
import { beforeEach, expect, it } from 'vitest';
import { makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let ana: Person;
let bob: Person;
let shop: string;
let post: string;

beforeEach(async () => {
  ana = await makePerson(backend);
  bob = await makePerson(backend);
  shop = await makePage(backend, bob, { tier: 'PRO' });
  // Choosing the id here spares reading it back after the insert.
  post = crypto.randomUUID();
  await act(
    backend,
    bob,
    `insert into posts (id, author_page_id, type, body, visibility, cta_type)
     values ($1, $2, 'TEXT', 'Promo', 'PUBLIC', 'MESSAGE')`,
    [post, shop],
  );
});

const newsOfBob = () => act(backend, bob, 'select type from notifications');
/**
 * A table name can't be a query parameter, so it is put into the text; the callers pass fixed
 * names. The select names no columns, as just the number of rows matters.
 */
const count = async (table: string) =>
  (await backend.db.query(`select from ${table} where account_id = $1`, [ana.id])).rows.length;

// The rows are counted, not the requests. Otherwise a single insert would get round the limit.
it('one request cannot share a post five hundred times', async () => {
  const share = (times: number) =>
    act(
      backend,
      ana,
      `insert into shares (post_id, account_id) select $1, $2 from generate_series(1, $3)`,
      [post, ana.id, times],
    );
  await expect(share(500)).rejects.toThrow('ERR-RATE-001');
  // The refusal undoes the whole statement, so not even the first shares of the 500 stay.
  expect(await count('shares')).toBe(0);
  await share(3);
  expect(await count('shares')).toBe(3);
  // Three shares by the same person make one notice for bob.
  expect(await newsOfBob()).toEqual([{ type: 'SHARE_POST' }]);
});

it('one request cannot fill the feed, or like everything in it', async () => {
  const publish = (times: number) =>
    act(
      backend,
      ana,
      `insert into posts (author_account_id, type, body, visibility)
       select $1, 'TEXT', 'Promo', 'MEMBERS' from generate_series(1, $2)`,
      [ana.id, times],
    );
  // Shows the exact border: 101 posts are refused, 100 pass. The refused attempt uses up nothing,
  // or the 100 would fail too.
  await expect(publish(101)).rejects.toThrow('ERR-RATE-001');
  await publish(100);
  // Written past ana's limit by going directly to the database. With her 100 there are at least
  // 400 posts for bob to like in one statement.
  await backend.db.query(
    `insert into posts (author_account_id, type, body, visibility)
     select $1, 'TEXT', 'Bonjour', 'MEMBERS' from generate_series(1, 300)`,
    [ana.id],
  );
  const likeAll = act(
    backend,
    bob,
    `insert into reactions (target_type, target_id, account_id, reaction_type)
     select 'post', id, $1, 'LIKE' from posts`,
    [bob.id],
  );
  await expect(likeAll).rejects.toThrow('ERR-RATE-001');
});

it('a row of comments is told once', async () => {
  await act(
    backend,
    ana,
    `insert into comments (post_id, author_account_id, body)
     select $1, $2, 'Oui ' || n from generate_series(1, 150) n`,
    [post, ana.id],
  );
  expect(await newsOfBob()).toEqual([{ type: 'COMMENT_POST' }]);
});

// Uses the limiting function alone, with 2 uses in an hour, so that no other rule plays a part.
it('a limit is each person’s own, and ends with its time', async () => {
  const use = (person: Person) =>
    act(backend, person, `select private.limit_rate('test', 2, '1 hour')`);
  await use(ana);
  await use(ana);
  await expect(use(ana)).rejects.toThrow('ERR-RATE-001');
  await use(bob);
  // Ends ana's hour now instead of waiting for it. She then has two uses again and not an
  // unlimited number, as the third one shows.
  await backend.db.query(`update private.rate_counts set resets_at = now() where actor_id = $1`, [
    ana.id,
  ]);
  await use(ana);
  await use(ana);
  await expect(use(ana)).rejects.toThrow('ERR-RATE-001');
  // The job takes the time as an argument. Two hours ahead the counts have run out, and their rows
  // are cleared away.
  await backend.db.query(`select jobs.forget_rate_counts(now() + interval '2 hours')`);
  expect((await backend.db.query('select from private.rate_counts')).rows).toEqual([]);
});

it('of the scheduler’s runs, a week is kept', async () => {
  // One run is older than a week and one younger, so exactly one row may be left.
  await backend.db.query(
    `insert into cron.job_run_details (start_time) values (now() - interval '8 days'), (now() - interval '6 days')`,
  );
  await backend.db.query('call jobs.run(now())');
  expect((await backend.db.query('select from cron.job_run_details')).rows).toHaveLength(1);
});

it('following again and again is told once a day', async () => {
  const follow = () =>
    act(backend, ana, `insert into follows (follower_account_id, target_page_id) values ($1, $2)`, [
      ana.id,
      shop,
    ]);
  await follow();
  await act(backend, ana, 'delete from follows');
  await follow();
  expect(await newsOfBob()).toEqual([{ type: 'FOLLOW' }]);
  // Makes the notices 25 hours old, just past the day within which a repeated follow is not told.
  await backend.db.query(`update notifications set created_at = now() - interval '25 hours'`);
  await act(backend, ana, 'delete from follows');
  await follow();
  expect(await newsOfBob()).toHaveLength(2);
});

// The repeats cause no error; they are simply not stored a second time. Of four reports two
// remain, because a different reason makes a different report.
it('a second click or report of the day counts as the first', async () => {
  const report = (reason: string) =>
    act(
      backend,
      ana,
      `insert into reports (reporter_account_id, target_type, target_id, reason_code)
       values ($1, 'post', $2, $3)`,
      [ana.id, post, reason],
    );
  for (let time = 0; time < 2; time++) {
    await act(
      backend,
      ana,
      `insert into post_cta_clicks (post_id, cta_type, account_id) values ($1, 'MESSAGE', $2)`,
      [post, ana.id],
    );
    await report('SPAM');
    await report('SCAM');
  }
  expect(await count('post_cta_clicks')).toBe(1);
  const { rows } = await backend.db.query('select reason_code from reports order by 1');
  expect(rows).toEqual([{ reason_code: 'SCAM' }, { reason_code: 'SPAM' }]);
});

// Each line holds a title, a statement with bob's id as its parameter, and part of the expected
// refusal. The counts lie just past the border: 101 products against 100, and positions 0 to 6,
// which are seven photos.
it.each<[string, string, string]>([
  [
    'preferences of made-up kinds',
    `insert into notification_preferences (account_id, channel, category, enabled)
     select $1, 'push', 'X' || n, true from generate_series(1, 9) n`,
    'check constraint',
  ],
  [
    'a product every second',
    `insert into products (page_id, name) select page_id, 'Savon' from page_members, generate_series(1, 101)
     where account_id = $1`,
    'ERR-RATE-001',
  ],
  [
    'a seventh photo of a post',
    `insert into post_media (post_id, url, position)
     select id, 'post-media/a.jpg', n from posts, generate_series(0, 6) n where author_page_id in (
       select page_id from page_members where account_id = $1)`,
    'check constraint',
  ],
])('nobody stores %s', async (_, sql, refusal) => {
  await expect(act(backend, bob, sql, [bob.id])).rejects.toThrow(refusal);
});

it('nobody changes their photo without end', async () => {
  await act(backend, ana, `insert into profile_photos (account_id) values ($1)`, [ana.id]);
  // Every change is a request of its own with another path, so it is a real change and the count
  // has to hold across requests.
  const change = async (times: number) => {
    for (let time = 0; time < times; time++) {
      const photo = `profile-media/${time}.jpg`;
      await act(backend, ana, 'update profile_photos set avatar_url = $1', [photo]);
    }
  };
  await change(60);
  // The 61st change. It starts again at 0.jpg, which differs from the 59.jpg that is stored, so it
  // isn't passed over as no change.
  await expect(change(1)).rejects.toThrow('ERR-RATE-001');
});
