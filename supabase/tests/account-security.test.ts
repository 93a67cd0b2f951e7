import { expect, it, vi } from 'vitest';
import { PASSWORD, startWithPeople } from '../../local/auth/people.fixture.ts';
import { clientOf } from '../../tests/backend.ts';
import { makePerson, makeStaff, publishPost } from '../../tests/person.ts';
import { act } from './act.ts';

const people = await startWithPeople();

const query = async (sql: string, id: string) => (await people.backend.db.query(sql, [id])).rows;

/** Somebody past their sign-up. */
async function member() {
  const person = await people.signUp();
  await query(`update accounts set status = 'ACTIVE' where id = $1`, person.id);
  return person;
}

it('a new address, number or password is only taken from who has just signed in', async () => {
  const { client, id } = await member();
  const change = async () => [
    (await client.auth.updateUser({ email: people.newEmail() })).error,
    (await client.auth.updateUser({ phone: '+242069000002' })).error,
    (await client.auth.updateUser({ password: 'nouveaumot2' })).error,
  ];
  await query(
    `update auth.users set last_sign_in_at = now() - interval '1 hour' where id = $1`,
    id,
  );
  // The service prints what the database refuses.
  vi.spyOn(console, 'error').mockReturnValue();
  expect(await change()).toEqual(Array(3).fill(expect.anything()));
  vi.restoreAllMocks();
  await query('update auth.users set last_sign_in_at = now() where id = $1', id);
  expect(await change()).toEqual([null, null, null]);
});

it('whoever has the account hears of changes to how it is reached', async () => {
  const { client, id } = await member();
  const phone = '+242069000003';
  await client.auth.updateUser({ phone });
  await client.auth.verifyOtp({ phone, token: people.codeTo(phone), type: 'phone_change' });
  const email = people.newEmail();
  await client.auth.updateUser({ email });
  await client.auth.verifyOtp({ email, token: people.codeTo(email), type: 'email_change' });
  await client.auth.updateUser({ password: 'nouveaumot2' });
  expect(
    await query('select type from notifications where account_id = $1 order by type', id),
  ).toEqual([
    { type: 'ACCOUNT_EMAIL_CHANGED' },
    { type: 'ACCOUNT_PASSWORD_CHANGED' },
    { type: 'ACCOUNT_PHONE_CHANGED' },
  ]);
});

it('a forgotten device asks for a code at the next sign-in, and nobody escapes a sanction by it', async () => {
  const { client, id } = await member();
  const status = async () => (await query('select status from accounts where id = $1', id))[0];
  const forget = () => client.rpc('request_device_reverification');
  expect((await forget()).error).toBeNull();
  expect((await forget()).error).toBeNull();
  expect(await status()).toEqual({ status: 'DEVICE_REVERIFICATION_REQUIRED' });
  await query(`update accounts set status = 'SUSPENDED' where id = $1`, id);
  expect((await forget()).error?.message).toContain('ERR-SUPPORT-001');
  expect(await status()).toEqual({ status: 'SUSPENDED' });
});

it('an account is deleted 30 days after its person asked, unless they change their mind', async () => {
  const { backend } = people;
  const { client, id, email } = await member();
  const phone = '+242069000004';
  await client.auth.updateUser({ phone });
  await client.auth.verifyOtp({ phone, token: people.codeTo(phone), type: 'phone_change' });
  const friend = await makePerson(backend);
  await query(
    `insert into profiles (account_id, handle, display_name) values ($1, 'partante', 'Awa')`,
    id,
  );
  await query(
    `with page as (
       insert into pages (owner_account_id, name, handle, category, phone, email, address)
       values ($1, 'Chez Awa', 'chez.awa', 'BOUTIQUE', '06 612 34 56', 'awa@example.com', '{"city": "Douala"}')
       returning id)
     insert into page_members (page_id, account_id, role, accepted_at) select id, $1, 'OWNER', now() from page`,
    id,
  );
  const post = await publishPost(friend);
  await publishPost({ id, token: '', client });
  await client.from('comments').insert({ post_id: post, author_account_id: id, body: 'Bravo' });
  await query(
    `insert into orders (page_id, buyer_account_id, contact_name, contact_phone, delivery_note, total_amount)
     select id, $1, 'Awa', '+242060000001', 'Rue Haoussa, 12', 500 from pages where handle = 'chez.awa'`,
    id,
  );
  const png =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
  const upload = { kind: 'PROFILE_AVATAR', mimeType: 'image/png', base64: png };
  expect((await client.functions.invoke('media-upload', { body: upload })).error).toBeNull();

  const eraseAfter = (days: number) =>
    backend.db.query(`select jobs.erase_accounts(now() + make_interval(days => $1))`, [days]);
  const status = async () =>
    (await query('select status, email, phone from accounts where id = $1', id))[0];
  const standing = { status: 'ACTIVE', email, phone };

  expect((await client.rpc('request_account_deletion')).error).toBeNull();
  expect((await client.rpc('cancel_account_deletion')).error).toBeNull();
  await eraseAfter(31);
  expect(await status()).toEqual(standing);
  await client.rpc('request_account_deletion');
  await eraseAfter(29);
  expect(await status()).toEqual({ ...standing, status: 'DELETION_REQUESTED' });
  await eraseAfter(31);
  expect(await status()).toEqual({ status: 'DELETED', email: null, phone: null });

  const { rows } = await backend.db.query(
    `select (select array_agg(body) from posts) as posts, (select array_agg(body) from comments) as comments,
       (select count(*)::int from pages where deleted_at is null) as pages,
       (select concat(name, phone, email, address) from pages where handle = 'chez.awa') as page,
       (select display_name from profiles where account_id = $1) as name,
       (select concat_ws(' ', contact_name, contact_phone, delivery_note, total_amount) from orders) as "order"`,
    [id],
  );
  expect(rows).toEqual([
    {
      posts: ['Bonjour'],
      comments: ['Bravo'],
      pages: 0,
      page: 'Chez Awa',
      name: 'Compte supprimé',
      order: 'Compte supprimé 500',
    },
  ]);
  const cleanup = await fetch(`${backend.url}/functions/v1/unused-photos-cleanup`, {
    method: 'POST',
    headers: { apikey: backend.serviceKey },
    body: '{}',
  });
  expect(await cleanup.json()).toMatchObject({ removed: 1 });

  await expect(people.signUp(email)).rejects.toThrow('ERR-SIGNUP-002');
  const again = clientOf(backend).auth.signUp({
    email: people.newEmail(),
    password: PASSWORD,
    options: { data: { declared_phone: phone } },
  });
  expect((await again).error?.message).toContain('ERR-SIGNUP-002');
});

it('a suspended person can still cancel the deletion that they asked for', async () => {
  const { client, id } = await member();
  await client.rpc('request_account_deletion');
  await query(`insert into sanctions (account_id, type) values ($1, 'SUSPEND')`, id);
  const state = () => query('select status, deletion_requested_at from accounts where id = $1', id);
  expect((await client.rpc('cancel_account_deletion')).error).toBeNull();
  expect(await state()).toEqual([{ status: 'SUSPENDED', deletion_requested_at: null }]);
  await query('update sanctions set lifted_at = now() where account_id = $1', id);
  expect(await state()).toEqual([{ status: 'ACTIVE', deletion_requested_at: null }]);
});

it('a deletion is only asked for by who has just signed in', async () => {
  const person = await makePerson(people.backend);
  const amr = (minutes: number, method = 'password') => ({
    amr: [{ method, timestamp: Math.floor(Date.now() / 1000) - minutes * 60 }],
  });
  const ask = (claims: object) =>
    act(people.backend, person, 'select request_account_deletion()', [], { ...claims });
  await expect(ask({})).rejects.toThrow('ERR-IDENTITY-049');
  await expect(ask(amr(60))).rejects.toThrow('ERR-IDENTITY-049');
  await expect(ask(amr(1, 'totp'))).rejects.toThrow('ERR-IDENTITY-049');
  await ask(amr(1));
  // Each sends an e-mail at once.
  const takeBack = () => act(people.backend, person, 'select cancel_account_deletion()');
  for (let times = 1; times < 5; times++) {
    await takeBack();
    await ask(amr(1));
  }
  await takeBack();
  await expect(ask(amr(1))).rejects.toThrow('ERR-RATE-001');
});

const emailsTo = (id: string) =>
  query(
    'select subject, body, urgent from private.emails where account_id = $1 order by created_at',
    id,
  );

it('whose account somebody else has deleted hears of it at once, and keeps it by a new password', async () => {
  const { id, email, client } = await member();
  const thief = (await people.signIn(email)).client;
  await thief.rpc('request_account_deletion');
  await thief.rpc('request_account_deletion');
  const { rows } = await people.backend.db.query<{ day: string }>(
    `select to_char((now() + interval '30 days') at time zone 'Africa/Brazzaville', 'DD/MM/YYYY') as day`,
  );
  const told = { urgent: true, body: expect.stringContaining(rows[0]!.day) };
  expect(await emailsTo(id)).toEqual([expect.objectContaining(told)]);
  const requested = async () =>
    (
      await query(
        `select status, deletion_requested_at is not null as pending from accounts where id = $1`,
        id,
      )
    )[0];

  // Who knows the password and changes it may still want to leave.
  expect(
    (await thief.auth.updateUser({ password: 'autremotdepasse2', current_password: PASSWORD }))
      .error,
  ).toBeNull();
  expect(await requested()).toEqual({ status: 'DELETION_REQUESTED', pending: true });

  people.backend.advance(61_000);
  await client.auth.resetPasswordForEmail(email);
  const owner = clientOf(people.backend);
  await owner.auth.verifyOtp({ email, token: people.codeTo(email), type: 'recovery' });
  expect(await requested()).toMatchObject({ pending: true });
  // Anybody may ask for another code meanwhile.
  people.backend.advance(61_000);
  await thief.auth.resetPasswordForEmail(email);
  expect((await owner.auth.updateUser({ password: 'encoreunautre3' })).error).toBeNull();
  expect(await requested()).toEqual({ status: 'ACTIVE', pending: false });
  expect(await emailsTo(id)).toHaveLength(2);
});

it('an account that was moved to another address, then deleted, is kept by moving it back', async () => {
  const { id, email } = await member();
  const thief = (await people.signIn(email)).client;
  const theirs = people.newEmail();
  await thief.auth.updateUser({ email: theirs });
  const code = { email: theirs, token: people.codeTo(theirs), type: 'email_change' } as const;
  expect((await thief.auth.verifyOtp(code)).error).toBeNull();
  expect((await thief.rpc('request_account_deletion')).error).toBeNull();

  const { admin } = clientOf(people.backend, people.backend.serviceKey).auth;
  expect((await admin.updateUserById(id, { email })).error).toBeNull();
  expect(
    await query('select status, deletion_requested_at from accounts where id = $1', id),
  ).toEqual([{ status: 'ACTIVE', deletion_requested_at: null }]);
  expect((await emailsTo(id)).at(-1)).toMatchObject({
    subject: 'Ton compte est gardé',
    body: expect.stringContaining("L'adresse e-mail de ton compte a changé"),
  });
});

it('the last who gives roles can’t leave, nor can those who would leave together', async () => {
  const chiefs = [await makeStaff(people.backend), await makeStaff(people.backend)];
  const ask = (person: (typeof chiefs)[number]) =>
    act(people.backend, person, 'select request_account_deletion()', [], {
      amr: [{ method: 'password', timestamp: Math.floor(Date.now() / 1000) }],
    });
  await ask(chiefs[0]!);
  await expect(ask(chiefs[1]!)).rejects.toThrow('ERR-ADMIN-075');
  // Nor may the one who stays give up the role while the other is leaving.
  await expect(
    act(
      people.backend,
      chiefs[1]!,
      'delete from admin_role_assignments where account_id = $1',
      [chiefs[1]!.id],
      { aal: 'aal2' },
    ),
  ).rejects.toThrow('ERR-ADMIN-072');
});

/** What stays of an erased account, under no name. */
const KEPT = [
  // What others read, and what they count.
  ...['comments', 'conversation_members', 'message_deletions', 'message_receipts', 'messages'],
  ...['reactions', 'review_replies', 'reviews', 'page_follow_code_uses'],
  ...['post_cta_clicks', 'post_views', 'product_views', 'scanner_share_views'],
  // The books.
  'subscriptions',
  ...['assistant_question_lots', 'scanner_credit_wallets', 'scanner_scan_passes'],
  // What keeps others safe, and the work of staff.
  ...['ai_prompt_versions', 'blocks'],
  ...['moderation_cases', 'moderation_decisions', 'reports', 'sanctions'],
  ...['security_probe_flags', 'security_probes'],
].sort();

it('every table with rows of an account is erased with it, or kept on purpose', async () => {
  const { rows } = await people.backend.db.query<{ name: string }>(
    `select distinct c.relname as name
     from pg_constraint f join pg_class c on c.oid = f.conrelid
     where f.contype = 'f' and f.confrelid = 'accounts'::regclass
       and c.relnamespace = 'public'::regnamespace
       and (select string_agg(prosrc, ' ') from pg_proc where proname in ('erase_account', 'forget_private_data'))
         !~ ('public\\.' || c.relname || '\\M')
     order by 1`,
  );
  expect(rows.map(({ name }) => name)).toEqual(KEPT);
});
