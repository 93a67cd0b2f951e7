// What the live insights of a busy Page cost: npx tsx scripts/bench-insights.mts
import { Database } from '../local/db.ts';

/**
 * Has to be a multiple of 100,000, the size of a slice below: with 1,050,000 the last slice would
 * run to 1,099,999 and store more events than the report says.
 */
const EVENTS = 1_000_000;
const DAYS = 365;
const ROUNDS = 10;

const db = await Database.open();
// In slices: the totals are counted per statement, and the database has little memory.
await db.pg.exec(`
  set session_replication_role = replica;
  insert into auth.users (id, email) values (md5('owner')::uuid, 'owner@example.com');
  insert into accounts (id, status) select id, 'ACTIVE' from auth.users;
  insert into pages (id, owner_account_id, name, handle, category, subscription_tier)
    values (md5('page')::uuid, md5('owner')::uuid, 'Ndolo Beauté', 'ndolo', 'MARQUE', 'BRAND');
  insert into page_members (page_id, account_id, role, accepted_at)
    values (md5('page')::uuid, md5('owner')::uuid, 'OWNER', now());
  insert into products (id, page_id, name)
    select md5('p' || n)::uuid, md5('page')::uuid, 'Crème ' || n from generate_series(0, 59) n;
  set session_replication_role = origin;`);
// A slice runs from `from` to `from + 99_999`, both included, so the next one starts at the number
// after it and no event is stored twice.
for (let from = 0; from < EVENTS; from += 100_000) {
  // Event n lies n * 365 days / 1,000,000 back, so about 31.5 seconds separate neighbours and the
  // newest is from now. The product of primes scatters the eight kinds, where n % 8 alone would
  // repeat them in a fixed order. PAGE_ and SHOP_ events get no product; the others take one of
  // the sixty made above, p0 to p59.
  await db.pg.exec(`
    insert into page_events (page_id, event_type, product_id, occurred_at)
    select md5('page')::uuid, kind, case when kind !~ '^(PAGE|SHOP)_' then md5('p' || n % 60)::uuid end,
      now() - n * interval '${DAYS} days' / ${EVENTS}
    from (
      select n, (array['PRODUCT_VIEW', 'PRODUCT_VIEW', 'PRODUCT_VIEW', 'PAGE_VIEW', 'SHOP_VIEW', 'CART_ADD',
        'BOOKMARK_ADD', 'AUTHENTICITY_MATCH'])[1 + (n::bigint * 7919 % 104729) % 8] as kind
      from generate_series(${from}, ${from + 99_999}) n) event`);
}
// Eighteen events in a million, 20 days apart and up to 340 days old, give the filter on a rare
// type something to look for.
await db.pg.exec(`
  insert into page_events (page_id, event_type, product_id, occurred_at)
    select md5('page')::uuid, 'SELLER_CONTACT', md5('p7')::uuid, now() - n * interval '20 days'
    from generate_series(0, 17) n`);
// Stands in a call of its own because Postgres refuses VACUUM inside a transaction, which several
// statements sent together would form.
await db.pg.exec('vacuum analyze');

const { rows } = await db.query<{ page: string; owner: string }>(
  `select md5('page')::uuid::text as page, md5('owner')::uuid::text as owner`,
);
const { page, owner } = rows[0]!;
/**
 * These are pieces of SQL pasted right after `$1`, hence the comma that opens them.
 */
const asked: Record<string, string> = {
  'first page': '',
  'oldest first': `, p_sort_dir => 'ASC'`,
  'page 5000': ', p_offset => 50000',
  'one type': `, p_event_types => '{CART_ADD}'`,
  'a rare type': `, p_event_types => '{SELLER_CONTACT}'`,
  'one product': `, p_search => 'creme 42'`,
  'a month in Douala': `, p_start_date => current_date - 30, p_end_date => current_date, p_timezone => 'Africa/Douala'`,
};
/**
 * The first run isn't counted, so what it loads and prepares stays out of the mean. The runs go
 * through the role and claims of the Page's owner.
 */
const time = async (sql: string) => {
  const run = () =>
    db.run({ role: 'authenticated', claims: { sub: owner } }, (tx) => tx.query(sql, [page]));
  await run();
  const start = performance.now();
  for (let round = 0; round < ROUNDS; round++) await run();
  return ((performance.now() - start) / ROUNDS).toFixed(0);
};
console.log(`${EVENTS} events`);
for (const [name, filters] of Object.entries(asked)) {
  const events = await time(`select * from get_page_rt_insights_events($1${filters})`);
  // Takes out the arguments that choose or order the listed events and keeps the search and the
  // dates. For 'page 5000' nothing is left, so its summary covers all events. A value ends at the
  // next comma, so one that holds a comma would be cut in the middle.
  const counts = filters.replace(/, p_(offset|event_types|sort_dir) => [^,]+/g, '');
  const summary = await time(`select * from get_page_rt_insights_summary($1${counts})`);
  console.log(`${name}: ${events} ms, its counts: ${summary} ms`);
}
await db.close();
