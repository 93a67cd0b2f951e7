// What a message to everybody costs, and its previews: npx tsx scripts/bench-broadcasts.mts [people]
import { Database } from '../local/db.ts';

/**
 * The head count comes from the first argument and falls back to a million. It goes into the SQL
 * below as plain text, so it has to be a whole number.
 */
const people = Number(process.argv[2] ?? 1_000_000);
/**
 * One person in ten owns a Page, so a million people make 100,000 Pages.
 */
const pages = Math.round(people / 10);

const db = await Database.open();
// Bulk rows, past the triggers that check what people type.
await db.pg.exec(`
  set session_replication_role = replica;
  insert into auth.users (id, email, email_confirmed_at)
    select md5('a' || n)::uuid, n || '@example.com', case when n % 3 > 0 then now() end
    from generate_series(1, ${people}) n;
  insert into accounts (id, status, email, email_confirmed)
      select id, 'ACTIVE', email, email_confirmed_at is not null from auth.users;
  insert into account_settings (account_id) select id from accounts;
  insert into profiles (account_id, handle, display_name)
    select md5('a' || n)::uuid, 'p' || n, 'Personne' from generate_series(1, ${people}) n;
  insert into pages (owner_account_id, name, handle, category)
    select md5('a' || n)::uuid, 'Maison', 'page.' || n, 'BOUTIQUE' from generate_series(1, ${pages}) n;
  insert into auth.mfa_factors (user_id, factor_type, status, created_at, updated_at)
    select md5('a1')::uuid, 'totp', 'verified', now(), now();
  insert into private.staff_factors (factor_id) select id from auth.mfa_factors;
  insert into admin_role_assignments (account_id, role_code) select md5('a1')::uuid, 'SUPER_ADMIN';
  set session_replication_role = origin`);
// Sent on its own because VACUUM refuses to run inside a transaction, and several statements in
// one string count as one. It also gives the planner fresh statistics after the bulk load.
await db.pg.exec('vacuum analyze');
const { rows } = await db.query<{ sub: string }>(`select md5('a1')::uuid::text as sub`);
/**
 * The account that was given the admin role and a verified factor above, with claims that say the
 * second factor was used.
 */
const staff = { role: 'authenticated' as const, claims: { sub: rows[0]!.sub, aal: 'aal2' } };

/**
 * Runs a statement once, without warming up, and prints its first row as JSON. Effects matter
 * here: later steps work on what earlier ones left behind. The default caller applies only when
 * the argument is left out, so an explicit null reaches `db.run` as null.
 */
async function time(name: string, sql: string, caller: typeof staff | null = staff): Promise<void> {
  const start = performance.now();
  const reply = await db.run(caller, (tx) => tx.query(sql));
  const cost = (performance.now() - start).toFixed(0);
  console.log(`  ${name}: ${cost} ms ${JSON.stringify(reply.rows[0])}`);
}

console.log(`${people} people, ${pages} Pages`);
// Each criterion is a piece of SQL, not a value: `null` stays the keyword, while the others bring
// their own quotes.
for (const [tab, criterion] of [
  ['PROFILES', 'null'],
  ['PROFILES', `'EMAIL_UNVERIFIED'`],
  ['PROFILES', `'AVATAR_EMPTY'`],
  ['PROFILES', `'UNVERIFIED'`],
  ['PAGES', 'null'],
]) {
  // Serves both as label and as argument list, for example `('PROFILES', 'ALL_MATCHING',
  // 'AVATAR_EMPTY')`.
  const audience = `('${tab}', 'ALL_MATCHING', ${criterion})`;
  await time(
    `count ${audience}`,
    `select admin_preview_notification_recipients${audience} as found`,
  );
  await time(
    `e-mails ${audience}`,
    `select admin_preview_broadcast_email_reach${audience} as found`,
  );
}
await time(
  'sending it in the app and by e-mail',
  `select recipient_count, email_count
   from admin_send_notification('PROFILES', 'ADMIN_INFO', 'ALL_MATCHING', 'Bonjour', p_channel => 'BOTH')`,
);
// Nothing waits between the rounds: the three calls follow each other directly, each with the
// current time.
for (let minute = 1; minute <= 3; minute++) {
  await time(`minute ${minute} of its delivery`, 'select jobs.deliver_broadcasts(now())', null);
}
// As one of those who have it.
const { rows: readers } = await db.query<{ sub: string; id: string }>(
  `select account_id::text as sub, target_id as id from notifications order by account_id desc limit 1`,
);
// Needs at least one notification from the delivery above, as the reader and the id both come from
// that row.
await time('opening it', `select type from get_admin_broadcast('${readers[0]!.id}')`, {
  role: 'authenticated',
  claims: { sub: readers[0]!.sub, aal: 'aal1' },
});
await time('how far it came', 'select sent_count from admin_broadcasts', null);
await time('taking the first e-mails', 'select count(*) from take_emails(10)', null);
await db.close();
