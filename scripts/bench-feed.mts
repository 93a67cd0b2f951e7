// What a page of the home feed costs when the place is full: npx tsx scripts/bench-feed.mts
import { Database } from '../local/db.ts';

/**
 * Rows asked for per page. The explained query in `measure` writes the same number out, so the two
 * have to change together.
 */
const PAGE = 15;
const ROUNDS = 20;

/** Bulk rows, past the triggers that check what people type. */
async function fill(db: Database, posts: number): Promise<void> {
  // Links are computed from n and k, so every run makes the same ones: with n = 1 and k = 1,
  // person 1 befriends person 1 + 138 = 139. Sorting each pair with least and greatest lets a
  // friendship found from both sides collide and be skipped. Posts lie a minute apart, so 10,000
  // of them reach back about a week. Every second post has four photos, and the first one gets 500
  // comments on top of its three. The closing analyze gives the planner statistics for the new
  // rows.
  await db.pg.exec(`
    set session_replication_role = replica;
    insert into auth.users (id, email)
      select md5('a' || n)::uuid, n || '@example.com' from generate_series(1, 10000) n;
    insert into accounts (id, status) select id, 'ACTIVE' from auth.users;
    insert into friendships (account_a_id, account_b_id, requested_by, status)
      select least(a, b), greatest(a, b), a, 'ACCEPTED'
      from (select md5('a' || n)::uuid a, md5('a' || 1 + (n * 7 + k * 131) % 10000)::uuid b
        from generate_series(1, 10000) n, generate_series(1, 10) k) pair
      where a <> b on conflict do nothing;
    insert into blocks (blocker_account_id, blocked_account_id)
      select a, b from (select md5('a' || n)::uuid a, md5('a' || 1 + (n * 13 + k * 17) % 10000)::uuid b
        from generate_series(1, 10000) n, generate_series(1, 3) k) pair
      where a <> b on conflict do nothing;
    insert into pages (id, owner_account_id, name, handle, category)
      select md5('s' || n)::uuid, md5('a' || n)::uuid, 'Page ' || n, 'page.' || n, 'BOUTIQUE'
      from generate_series(1, 500) n;
    insert into follows (follower_account_id, target_page_id)
      select md5('a' || n)::uuid, md5('s' || 1 + (n * 11 + k * 37) % 500)::uuid
      from generate_series(1, 10000) n, generate_series(1, 10) k;
    insert into posts (id, author_account_id, type, body, visibility, created_at)
      select md5('p' || n)::uuid, md5('a' || 1 + (n * 31) % 10000)::uuid, 'TEXT', 'Publication ' || n,
        case when n % 5 = 0 then 'FRIENDS' else 'MEMBERS' end, now() - n * interval '1 minute'
      from generate_series(1, ${posts}) n;
    insert into reactions (target_type, target_id, account_id, reaction_type)
      select 'post', md5('p' || n)::uuid, md5('a' || 1 + (n + k * 997) % 10000)::uuid, 'LIKE'
      from generate_series(1, ${posts}) n, generate_series(1, 10) k;
    insert into post_media (post_id, url, position)
      select md5('p' || n)::uuid, 'post-media/' || n || '-' || k || '.jpg', k
      from generate_series(1, ${posts}, 2) n, generate_series(0, 3) k;
    insert into comments (post_id, author_account_id, body)
      select md5('p' || n)::uuid, md5('a' || 1 + (n + k) % 10000)::uuid, 'Merci ' || k
      from generate_series(1, ${posts}) n, generate_series(1, 3) k;
    insert into comments (post_id, author_account_id, body)
      select md5('p1')::uuid, md5('a' || k)::uuid, 'Merci ' || k from generate_series(1, 500) k;
    insert into shares (post_id, account_id, created_at)
      select md5('p' || n)::uuid, md5('a' || 1 + n % 10000)::uuid, now() - n * interval '1 minute'
      from generate_series(1, ${posts}, 3) n;
    insert into private.post_popularity select id, 40, 10, 3, 1 from posts;
    set session_replication_role = origin;
    analyze;
  `);
}

/**
 * The mean of twenty runs in milliseconds, one after another so that they do not compete. It
 * returns text with one decimal, ready to print.
 */
async function time(work: () => Promise<unknown>): Promise<string> {
  const start = performance.now();
  for (let round = 0; round < ROUNDS; round++) await work();
  return ((performance.now() - start) / ROUNDS).toFixed(1);
}

/** What screens read beside the feed, under the row rules. */
const READS = {
  'posts by id': "select id, body from posts where id = any ($1) and status = 'PUBLISHED'",
  photos: 'select url from post_media where post_id = any ($1) order by position',
  'comments on a post of 500':
    "select id, body from comments where post_id = ($1::uuid[])[1] and status = 'PUBLISHED' order by created_at, id limit 1000",
  'newest shares':
    'select id, comment from shares where $1::uuid[] is not null order by created_at desc limit 15',
};

/**
 * Opens a database for each size, since `fill` inserts the same fixed ids each time and would
 * collide with rows of an earlier size.
 */
async function measure(posts: number): Promise<void> {
  const db = await Database.open();
  await fill(db, posts);
  const { rows } = await db.query<{ id: string }>(`select md5('a1')::uuid::text as id`);
  // Person 1, who has friends, blocks and followed Pages from `fill`, so the feed has all of these
  // to take into account.
  const me = { role: 'authenticated' as const, claims: { sub: rows[0]!.id } };
  // Gives back the rows, as callers need the ids and the cursor. A null cursor asks for the newest
  // page.
  const page = (cursor: string | null) =>
    db.run(me, async (tx) => {
      const feed = await tx.query<{ id: string; next_cursor: string }>(
        'select * from get_feed($1, $2)',
        [cursor, PAGE],
      );
      return feed.rows;
    });
  // The same page through the other procedure, to compare the bare feed with all that its cards
  // show.
  const whole = (cursor: string | null) =>
    db.run(me, (tx) => tx.query('select get_feed_page($1, $2)', [cursor, PAGE]));

  let cursor: string | null = null;
  // Walks 49 pages, each from the `next_cursor` of the last row before it, so the fiftieth starts
  // after 49 × 15 = 735 posts. An empty page would set the cursor back to null, which means the
  // first page again.
  for (let n = 1; n < 50; n++) cursor = (await page(cursor)).at(-1)?.next_cursor ?? null;
  for (const [name, from] of [
    ['first', null],
    ['fiftieth', cursor],
  ] as const) {
    // With analyze the query really runs, so the buffer counts are measured and not estimated.
    const plan = await db.run(me, (tx) =>
      tx.query<{ 'QUERY PLAN': string }>(
        'explain (analyze, buffers) select * from get_feed($1, 15)',
        [from],
      ),
    );
    // The plan comes as one row per line. Joined, its first match belongs to the outermost step,
    // whose count includes the steps beneath it. The number covers blocks found in shared buffers,
    // and is undefined if the plan names none.
    const read = plan.rows
      .map((row) => row['QUERY PLAN'])
      .join(' ')
      .match(/shared hit=(\d+)/)?.[1];
    console.log(
      `${posts} posts, ${name} page: ${await time(() => page(from))} ms, ${read} blocks read;`,
      `with all its cards show: ${await time(() => whole(from))} ms`,
    );
  }
  // The first page's posts stand for what a screen has just loaded and now asks details for.
  const ids = (await page(null)).map((row) => row.id);
  // The post that `fill` gave the extra comments, 503 in all.
  const { rows: busy } = await db.query<{ id: string }>(`select md5('p1')::uuid::text as id`);
  for (const [name, sql] of Object.entries(READS)) {
    // Every query gets the same single array, so each has to mention `$1`, even the one for shares
    // that has no use for it. The busy post must come first: SQL arrays count from 1, and the
    // comments query takes element 1.
    const read = () => db.run(me, (tx) => tx.query(sql, [[busy[0]!.id, ...ids]]));
    console.log(`${posts} posts, ${name}: ${await time(read)} ms`);
  }
  await db.close();
}

// The second run has ten times the posts and the same number of people, which shows how the costs
// grow with the posts alone.
await measure(10_000);
await measure(100_000);
