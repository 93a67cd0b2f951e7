// What a page of the home feed costs when the place is full: npx tsx scripts/bench-feed.mts
import { Database } from '../local/db.ts';

const PAGE = 15;
const ROUNDS = 20;

/** Bulk rows, past the triggers that check what people type. */
async function fill(db: Database, posts: number): Promise<void> {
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
    insert into posts (id, author_account_id, type, body, visibility, created_at)
      select md5('p' || n)::uuid, md5('a' || 1 + (n * 31) % 10000)::uuid, 'TEXT', 'Publication ' || n,
        case when n % 5 = 0 then 'FRIENDS' else 'MEMBERS' end, now() - n * interval '1 minute'
      from generate_series(1, ${posts}) n;
    insert into reactions (target_type, target_id, account_id, reaction_type)
      select 'post', md5('p' || n)::uuid, md5('a' || 1 + (n + k * 997) % 10000)::uuid, 'LIKE'
      from generate_series(1, ${posts}) n, generate_series(1, 10) k;
    set session_replication_role = origin;
    analyze;
  `);
}

async function measure(posts: number): Promise<void> {
  const db = await Database.open();
  await fill(db, posts);
  const { rows } = await db.query<{ id: string }>(`select md5('a1')::uuid::text as id`);
  const me = { role: 'authenticated' as const, claims: { sub: rows[0]!.id } };
  const page = (cursor: string | null) =>
    db.run(me, async (tx) => {
      const feed = await tx.query<{ id: string; next_cursor: string }>(
        'select * from get_feed($1, $2)',
        [cursor, PAGE],
      );
      return feed.rows;
    });
  const engagement = (ids: string[]) =>
    db.run(me, (tx) => tx.query('select * from get_post_engagement($1)', [ids]));

  let cursor: string | null = null;
  for (let n = 1; n < 50; n++) cursor = (await page(cursor)).at(-1)?.next_cursor ?? null;
  for (const [name, from] of [
    ['first', null],
    ['fiftieth', cursor],
  ] as const) {
    const ids = (await page(from)).map((row) => row.id);
    const time = async (work: () => Promise<unknown>) => {
      const start = performance.now();
      for (let round = 0; round < ROUNDS; round++) await work();
      return ((performance.now() - start) / ROUNDS).toFixed(1);
    };
    const plan = await db.run(me, (tx) =>
      tx.query<{ 'QUERY PLAN': string }>(
        'explain (analyze, buffers) select * from get_feed($1, 15)',
        [from],
      ),
    );
    const read = plan.rows
      .map((row) => row['QUERY PLAN'])
      .join(' ')
      .match(/shared hit=(\d+)/)?.[1];
    console.log(
      `${posts} posts, ${name} page: ${await time(() => page(from))} ms, ${read} blocks read;`,
      `its numbers: ${await time(() => engagement(ids))} ms`,
    );
  }
  await db.close();
}

await measure(10_000);
await measure(100_000);
