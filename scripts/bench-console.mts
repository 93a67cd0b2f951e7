// What the console's dashboard costs with a million accounts: npx tsx scripts/bench-console.mts
import { Database } from '../local/db.ts';

const ROUNDS = 10;
/**
 * The rows below have fixed ids made with md5, so they need a database that does not hold them
 * yet.
 */
const db = await Database.open();
// The replica role also skips foreign key checks, so the factor can name a person although nothing
// here fills `auth.users`. The remainders set the mix: 20,000 of the million accounts are deleted,
// 10,000 Pages are verified and 10,000 pending, and 2,000 cases are open.
await db.pg.exec(`
  set session_replication_role = replica;
  insert into accounts (id, status)
    select md5('a' || n)::uuid, case when n % 50 = 0 then 'DELETED' else 'ACTIVE' end
    from generate_series(1, 1000000) n;
  insert into pages (id, owner_account_id, name, handle, category, verification_status)
    select md5('s' || n)::uuid, md5('a' || n)::uuid, 'Maison ' || n, 'page.' || n, 'BOUTIQUE',
      case n % 10 when 0 then 'VERIFIED' when 1 then 'PENDING' else 'UNVERIFIED' end
    from generate_series(1, 100000) n;
  insert into moderation_cases (target_type, target_id, status)
    select 'post', md5('p' || n)::uuid, case when n % 100 = 0 then 'OPEN' else 'RESOLVED' end
    from generate_series(1, 200000) n;
  insert into auth.mfa_factors (id, user_id, factor_type, status, created_at, updated_at)
    select md5('f')::uuid, md5('a1')::uuid, 'totp', 'verified', now(), now();
  insert into private.staff_factors (factor_id) values (md5('f')::uuid);
  insert into admin_role_assignments (account_id, role_code) values (md5('a1')::uuid, 'SUPER_ADMIN');
  set session_replication_role = origin;
`);
await db.pg.exec('vacuum analyze');

const { rows } = await db.query<{ id: string }>(`select md5('a1')::uuid::text as id`);
/**
 * Matches the account that holds the role and the factor inserted above.
 */
const staff = { role: 'authenticated' as const, claims: { sub: rows[0]!.id, aal: 'aal2' } };
/**
 * No round is run beforehand, so the first, slower one is part of the average.
 */
const start = performance.now();
let counts: unknown;
for (let round = 0; round < ROUNDS; round++) {
  const found = await db.run(staff, (tx) => tx.query('select * from get_admin_dashboard_counts()'));
  counts = found.rows[0];
}
console.log(counts);
console.log(`${((performance.now() - start) / ROUNDS).toFixed(1)} ms`);
// Ends the process at once, whatever the open database still holds.
process.exit(0);
