// What screens and server functions ask of a real Postgres server with 100,000 members and products:
// npx tsx scripts/bench-screens.mts
import { becoming } from '../local/db.ts';
import { hostedProjects, migrate } from '../tests/postgres.ts';
import { CROWD } from './crowd.mts';

/**
 * Keep this even: the middle of the sorted times is read at ROUNDS / 2, and an odd number would
 * give an index such as 4.5, where there is no element.
 */
const ROUNDS = 10;

/** Bulk rows, past the triggers that check what people type. Of the shops, the first is a busy one. */
const FILL = `
  set session_replication_role = replica;
  ${CROWD}
  insert into accounts (id, status) select id, 'ACTIVE' from auth.users;
  insert into profiles (account_id, handle, display_name, city, country)
    select md5('a' || n)::uuid, 'p' || n, initcap(syllables(n, 4)), pick('Douala Yaoundé Kribi', n), 'Cameroun'
    from generate_series(1, 100000) n;
  insert into pages (id, owner_account_id, name, handle, category, subscription_tier, address)
    select md5('s' || n)::uuid, md5('a' || n)::uuid, 'Maison ' || syllables(n, 3), 'page.' || n, 'BOUTIQUE',
      pick('FREE FREE FREE PRO', n),
      jsonb_build_object('city', pick('Douala Yaoundé Kribi Brazzaville', n), 'country', pick('Cameroun Congo', n))
    from generate_series(1, 10000) n;
  insert into page_members (page_id, account_id, role, accepted_at)
    select id, owner_account_id, 'OWNER', now() from pages;
  insert into products (id, page_id, name, brand, price_amount, safety_status, rating_count, created_at)
    select md5('p' || n)::uuid, md5('s' || 1 + n % 10000)::uuid,
      pick('Crème Savon Beurre Huile Sérum Lait Gommage Masque', n) || ' '
        || pick('doré doux noir éclat nourrissant apaisant', n + 3) || ' ' || syllables(n, 3),
      initcap(syllables(n % 500, 3)), 1000 + n % 9000, pick('SAFE SAFE SAFE CAUTION', n), n % 31,
      now() - n * interval '1 minute'
    from generate_series(1, 100000) n;
  insert into posts (author_account_id, type, body, visibility, created_at)
    select md5('a' || 1 + n * 31 % 100000)::uuid, 'TEXT', 'Ce matin ' || n, 'MEMBERS', now() - n * interval '1 minute'
    from generate_series(1, 200000) n;
  insert into posts (author_page_id, type, body, visibility, created_at)
    select md5('s1')::uuid, 'TEXT', 'Nouveau ' || n, 'PUBLIC', now() - n * interval '1 hour'
    from generate_series(1, 2000) n;
  insert into posts (id, author_page_id, type, body, visibility)
    values (md5('post')::uuid, md5('s1')::uuid, 'TEXT', 'Qui vient samedi ?', 'PUBLIC');
  insert into comments (id, post_id, author_account_id, body)
    select md5('c' || n)::uuid, md5('post')::uuid, md5('a' || 1 + n)::uuid, 'Moi' from generate_series(1, 2000) n;
  insert into reactions (target_type, target_id, account_id, reaction_type)
    select 'comment', id, md5('a1')::uuid, 'LIKE' from comments;
  insert into follows (follower_account_id, target_page_id)
    select md5('a' || n)::uuid, md5('s' || 1 + (n * 11 + k * 37) % 10000)::uuid
    from generate_series(1, 100000) n, generate_series(1, 3) k on conflict do nothing;
  insert into bookmarks (account_id, target_id)
    select md5('a' || 1 + n % 100000)::uuid, md5('p' || 1 + n * 7 % 100000)::uuid from generate_series(1, 200000) n
    on conflict do nothing;
  insert into cart_items (account_id, product_id, quantity)
    select account_id, target_id, 1 from bookmarks;
  insert into reviews (account_id, product_id, rating) select account_id, target_id, 4 from bookmarks;
  insert into reviews (account_id, page_id, rating)
    select md5('a' || 1 + n)::uuid, md5('s' || 1 + n * 7 % 10000)::uuid, 4 from generate_series(1, 99000) n;
  insert into notifications (type, recipient_page_id, actor_account_id, created_at)
    select pick('FOLLOW REVIEW ORDER_RECEIVED MESSAGE', n), md5('s1')::uuid, md5('a' || 1 + n)::uuid,
      now() - n * interval '1 minute'
    from generate_series(1, 50000) n;
  set session_replication_role = origin`;

/**
 * SQL text to paste into the questions, not an id. By the arithmetic of FILL this person is an
 * ordinary member: two posts, since n * 31 % 100000 is 0 at n = 100,000 and 200,000, and three
 * follows, one for each k. The same account owns the shop s1.
 */
const me = `md5('a1')::uuid`;
/**
 * The busy shop: FILL gives it 2,001 posts and 50,000 notifications. Its reviews stay few, nine in
 * all, because n * 7 % 10000 is 0 just at the multiples of 10,000 up to 99,000.
 */
const shop = `md5('s1')::uuid`;

/** As the app asks them, under the row rules. */
const SCREENS = {
  'a page of the feed': 'select get_feed_page(null, 15)',
  'the cart': `select c.id, p.name from cart_items c join products p on p.id = c.product_id
    where c.account_id = ${me} order by c.created_at desc`,
  'saved products': `select b.id, p.name from bookmarks b join products p on p.id = b.target_id
    where b.account_id = ${me} order by b.created_at desc limit 40`,
  'a shop’s reviews': `select id, rating from reviews where page_id = ${shop} order by created_at desc`,
  'a profile’s number of posts': `select count(id) from posts where author_account_id = ${me}`,
  'a profile’s number of follows': `select count(id) from follows where follower_account_id = ${me}`,
  'a Page’s 2,000 posts, counted': `select get_page_post_count(${shop})`,
  'the 2,000 comments on a post': `select * from get_comments(md5('post')::uuid)`,
  'what is liked of them': `select * from get_reaction_stats('comment',
    array(select md5('c' || n)::uuid from generate_series(1, 2000) n))`,
  'the bell of a Page with 50,000 notifications': `select count(id) from notifications
    where recipient_page_id = ${shop} and seen_at is null`,
};

/** As the server functions ask them. */
const FUNCTIONS = {
  'products for the assistant': `select private.assistant_catalog(${me}, null, 'Quel savon noir pour ma peau grasse ?')`,
  'products for a long question': `select private.assistant_catalog(${me}, null,
    'Est-ce que le savon doré est bien pour ma peau, ou dois-je prendre la crème douce pour le visage, et aussi un sérum éclat nourrissant pour les cheveux abîmés ?')`,
  'a scanned product': `select * from match_scanned_product('Crème doux bako', 'Bakoma')`,
  'a scanned product with a usual name': `select * from match_scanned_product('Savon nourrissant')`,
};

/**
 * Holds the function that hostedProjects hands to its callback, so that the `finally` block at the
 * end can reach it. Until then it does nothing.
 */
let close = () => Promise.resolve();
/**
 * Two steps: hostedProjects resolves to a function, and calling that with a name gives the
 * project.
 */
const project = await (
  await hostedProjects((end) => {
    close = end;
  })
)('screens');
// Must come before the rows, which need the tables to exist.
await migrate(project);
const sql = project.connect();
// Sent as one text, so all of it runs on one connection. That matters because
// session_replication_role belongs to a connection: set on one, it would not hold for inserts on
// another. CROWD stands first in it, since the later inserts call its `pick` and `syllables` and
// copy its users.
await sql.unsafe(FILL);
// Apart from FILL, since VACUUM can't run in the transaction that several statements sent together
// form. It gives the planner statistics on the new rows; without them it would plan for tables of
// unknown content.
await sql.unsafe('vacuum analyze');
/**
 * The claims need the id as a value, while `me` is an expression that Postgres has yet to work
 * out.
 */
const [person] = await sql.unsafe(`select ${me} as id`);

try {
  // Pairs the questions with the role that asks them. `as const` keeps the two role names as
  // literal types instead of plain strings.
  for (const [role, asked] of [
    ['authenticated', SCREENS],
    ['service_role', FUNCTIONS],
  ] as const) {
    for (const [name, question] of Object.entries(asked)) {
      const times: number[] = [];
      for (let round = 0; round < ROUNDS; round++) {
        // One transaction holds the change of role and the question, so both reach the same
        // connection.
        await sql.begin(async (tx) => {
          // `becoming` returns the arguments of this call as a list, hence the spread.
          await tx.unsafe(...becoming({ role, claims: { sub: person!.id } }, true));
          // Started after the change of role, so the time covers the question and its answer, not
          // the opening of the transaction or its end.
          const start = performance.now();
          await tx.unsafe(question);
          times.push(performance.now() - start);
        });
      }
      // Without the comparison, sort would order numbers as text and put 10.2 before 9.1.
      times.sort((a, b) => a - b);
      // Of ten sorted times, index 5 is the sixth fastest. No round is left out beforehand, but a
      // slow first one ends up at the far end of the list and hardly moves this figure, as it
      // would a mean.
      console.log(`${name}: ${times[ROUNDS / 2]!.toFixed(1)} ms, at best ${times[0]!.toFixed(1)}`);
    }
  }
} finally {
  // Runs when a question fails too, so that a failed bench doesn't leave the server behind.
  await close();
}
