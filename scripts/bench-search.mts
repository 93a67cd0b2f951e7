// What each section of a search costs when the place is full: npx tsx scripts/bench-search.mts
import { Database } from '../local/db.ts';
import { CROWD } from './crowd.mts';

const ROUNDS = 10;

/**
 * The words are chosen against what `fill` writes: 'beurte' is a misspelt Beurre, 'ma' is one of
 * the syllables that names are made of, and 'xylophone' occurs in none of the word lists, which
 * gives the cost of finding nothing.
 */
const SEARCHES = {
  'with an accent': 'crème',
  'a typing error': 'beurte',
  'two letters': 'zé',
  'two letters, found often': 'ma',
  'a whole name': 'savon doré',
  nothing: 'xylophone',
};

/**
 * The procedure names are pasted into the SQL, since a parameter can't stand for a name. Those
 * listed here must accept the same three arguments: the text, 6 and 0.
 */
const SECTIONS = {
  accounts: 'search_discoverable_accounts',
  pages: 'search_pages',
  products: 'search_products',
  posts: 'search_posts',
  ingredients: 'search_ingredients_by_name',
};

/** Bulk rows, past the triggers that check what people type. */
async function fill(db: Database): Promise<void> {
  // CROWD comes first because the inserts after it use its users and its functions. Brands come
  // from n % 500, so 100,000 products share at most 500 of them, while their names vary with n
  // itself.
  await db.pg.exec(`
    set session_replication_role = replica;
    ${CROWD}
    insert into accounts (id, status, subscription_tier) select id, 'ACTIVE', 'PREMIUM' from auth.users;
    insert into profiles (account_id, handle, display_name)
      select md5('a' || n)::uuid, syllables(n, 3) || n, initcap(syllables(n, 2) || ' ' || syllables(n + 7, 3))
      from generate_series(1, 100000) n;
    insert into pages (id, owner_account_id, name, handle, category)
      select md5('s' || n)::uuid, md5('a' || n)::uuid, pick('Maison Institut Boutique Atelier Crèmerie', n) || ' '
        || initcap(syllables(n, 3)), 'page.' || n, 'BOUTIQUE'
      from generate_series(1, 10000) n;
    insert into page_members (page_id, account_id, role, accepted_at)
      select id, owner_account_id, 'OWNER', now() from pages;
    insert into products (page_id, name, brand, price_amount, created_at)
      select md5('s' || 1 + n % 10000)::uuid,
        pick('Crème Savon Beurre Huile Sérum Lait Gommage Masque', n) || ' '
          || pick('doré doux noir éclat nourrissant apaisant', n + 3) || ' ' || syllables(n, 3),
        initcap(syllables(n % 500, 3)), 1000 + n % 9000, now() - n * interval '1 minute'
      from generate_series(1, 100000) n;
    insert into posts (author_account_id, type, body, visibility, created_at)
      select md5('a' || 1 + n * 31 % 100000)::uuid, 'TEXT', 'Ce matin : ' || pick('crème savon beurre huile sérum', n)
          || ' de ' || syllables(n, 3) || ', et ma peau dit merci. ' || syllables(n + 1, 4), 'MEMBERS',
        now() - n * interval '1 minute'
      from generate_series(1, 100000) n;
    insert into ingredients (inci_name) select initcap(syllables(n, 3)) || ' ' || syllables(n * 3, 2) || ' ' || n || ' Oil'
      from generate_series(1, 5000) n;
    set session_replication_role = origin;
  `);
  // A separate call, as VACUUM is refused in the transaction that the statements above share.
  await db.pg.exec('vacuum analyze');
}

const db = await Database.open();
await fill(db);
const { rows } = await db.query<{ id: string }>(`select md5('a1')::uuid::text as id`);
/**
 * One object for the whole bench: `time` passes it on at every call, so a change to its claims
 * holds for all later searches.
 */
const me = { role: 'authenticated' as const, claims: { sub: rows[0]!.id } };

/**
 * Gives the mean of all rounds, the first included, and in brackets the number of rows that the
 * last round found. That number tells a fast search from one that is fast because it finds
 * nothing.
 */
async function time(sql: string, values: unknown[]): Promise<string> {
  let found = 0;
  const start = performance.now();
  for (let round = 0; round < ROUNDS; round++) {
    found = (await db.run(me, (tx) => tx.query(sql, values))).rows.length;
  }
  return `${((performance.now() - start) / ROUNDS).toFixed(1)} ms (${found})`;
}

for (const [about, text] of Object.entries(SEARCHES)) {
  const costs = [];
  for (const [section, procedure] of Object.entries(SECTIONS)) {
    // Awaited one after the other, so that sections don't compete for the database while they are
    // timed.
    costs.push(`${section} ${await time(`select * from ${procedure}($1, 6, 0)`, [text])}`);
  }
  console.log(`${about}, "${text}": ${costs.join(', ')}`);
}
const advanced = 'select * from search_products_advanced($1, p_brand => $2)';
console.log(`advanced, "creme" of a brand: ${await time(advanced, ['creme', 'ma'])}`);

// Staff look for anybody, in any state. The second factor is recorded past its screens.
await db.pg.exec(`
  insert into admin_role_assignments (account_id, role_code) select id, 'SUPER_ADMIN' from accounts where id = md5('a1')::uuid;
  with factor as (
    insert into auth.mfa_factors (id, user_id, factor_type, status, created_at, updated_at)
    values (gen_random_uuid(), md5('a1')::uuid, 'totp', 'verified', now(), now()) returning id)
  insert into private.staff_factors (factor_id) select id from factor`);
// Has to come after the searches above, which are timed as an ordinary member, and before the
// staff calls, which are to carry the second factor. Object.assign adds the claim because the type
// of `claims` was inferred with `sub` alone.
Object.assign(me.claims, { aal: 'aal2' });
// The first item is the call and the rest are its parameters. Calls without `$1` have no rest, so
// they get an empty list.
for (const [call, ...values] of [
  ['search_profiles_by_name_or_handle($1)', 'ma'],
  ['search_profiles_by_name_or_handle($1)', '06 512 34 56'],
  ['admin_search_pages($1)', 'maison'],
  ['admin_search_posts($1)', 'savon'],
  ['admin_search_posts($1)', 'xylophone'],
  ['admin_search_products($1)', 'creme'],
  [`admin_list_accounts_page(0, 10, 'RECENT')`],
  [`admin_list_accounts_page(0, 10, 'NAME')`],
  ['admin_account_page_stats()'],
] as const) {
  console.log(`staff: ${call} ${values}: ${await time(`select * from ${call}`, values)}`);
}
await db.close();
