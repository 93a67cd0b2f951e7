import { describe, expect, it, vi } from 'vitest';
import { googleFlow } from '../../local/auth/google.fixture.ts';
import { googleIdToken } from '../../local/auth/google-stand-in.ts';
import { PASSWORD, startWithPeople } from '../../local/auth/people.fixture.ts';
import { totpCode } from '../../local/auth/totp.ts';
import { clientOf } from '../../tests/backend.ts';
import { photoFolderOf } from '../seed/call.ts';

// What the rules of the schema add to those of the authentication service.

const people = await startWithPeople();

it.each(['DEVICE_REVERIFICATION_REQUIRED', 'EMAIL_UNVERIFIED_LOCKED'])(
  'a code sent to a thief’s own address or phone does not open %s',
  async (lock) => {
    const { client, id, email } = await people.signUp();
    const setStatus = (status: string) =>
      people.backend.db.query('update accounts set status = $2 where id = $1', [id, status]);
    await setStatus(lock);
    const thief = { email: people.newEmail(), phone: '+242069999999' };
    await client.auth.updateUser({ email: thief.email });
    await client.auth.updateUser({ phone: thief.phone });
    // The service prints what the database refuses.
    vi.spyOn(console, 'error').mockReturnValue();
    const enter = async () => {
      const byEmail = { email: thief.email, type: 'email_change' } as const;
      const byPhone = { phone: thief.phone, type: 'phone_change' } as const;
      return [
        await client.auth.verifyOtp({ ...byEmail, token: people.codeTo(thief.email) }),
        await client.auth.verifyOtp({ ...byPhone, token: people.codeTo(thief.phone) }),
      ].map(({ data }) => data.session);
    };
    expect(await enter()).toEqual([null, null]);
    vi.restoreAllMocks();
    const { rows } = await people.backend.db.query(
      'select email, phone from accounts where id = $1',
      [id],
    );
    expect(rows).toEqual([{ email, phone: null }]);
  },
);

it('whoever knew the password comes back neither by their phone nor by a change begun before', async () => {
  const { client, id, email } = await people.signUp();
  const thief = (await people.signIn(email)).client;
  const phone = '+242069000001';
  await thief.auth.updateUser({ phone });
  await thief.auth.verifyOtp({ phone, token: people.codeTo(phone), type: 'phone_change' });
  expect(people.backend.outbox.last(email)?.subject).toBe('Ton numéro a changé');
  const begun = { email: people.newEmail(), phone: '+242069000005' };
  await thief.auth.updateUser(begun);
  expect((await client.auth.updateUser({ password: 'autremotdepasse2' })).error).toBeNull();

  people.backend.advance(61_000);
  const visitor = clientOf(people.backend);
  await visitor.auth.resend({ type: 'email_change', email: begun.email });
  await visitor.auth.resend({ type: 'phone_change', phone: begun.phone });
  await visitor.auth.signInWithOtp({ phone });
  // The service prints what the database refuses.
  vi.spyOn(console, 'error').mockReturnValue();
  const codes = [
    { phone, token: people.codeTo(phone), type: 'sms' },
    { phone: begun.phone, token: people.codeTo(begun.phone), type: 'phone_change' },
    { email: begun.email, token: people.codeTo(begun.email), type: 'email_change' },
  ] as const;
  for (const code of codes) expect((await visitor.auth.verifyOtp(code)).error).toBeTruthy();
  vi.restoreAllMocks();
  const { rows } = await people.backend.db.query(
    'select email, phone from accounts where id = $1',
    [id],
  );
  expect(rows).toEqual([{ email, phone }]);
});

it('the former address hears of a new one', async () => {
  const { client, email } = await people.signUp();
  const next = people.newEmail();
  await client.auth.updateUser({ email: next });
  await client.auth.verifyOtp({ email: next, token: people.codeTo(next), type: 'email_change' });
  expect(people.backend.outbox.last(email)).toMatchObject({
    subject: 'Ton adresse e-mail a changé',
    body: expect.stringContaining('/account-recovery'),
  });
});

/** Who comes in by "Continuer avec Google" with this address. */
async function enterByGoogle(email: string) {
  const token = googleIdToken({ email, name: 'Awa' }, 'local-google-client', people.backend.now());
  const { auth } = clientOf(people.backend);
  const { data, error } = await auth.signInWithIdToken({ provider: 'google', token });
  if (error) throw error;
  return data.user.id;
}

it('whoever moved the account to their own address does not come back by Google', async () => {
  const { client, id, email } = await people.signUp();
  const moveTo = async (next: string) => {
    await client.auth.updateUser({ email: next });
    const code = { email: next, token: people.codeTo(next), type: 'email_change' } as const;
    expect((await client.auth.verifyOtp(code)).error).toBeNull();
  };
  const thief = people.newEmail();
  await moveTo(thief);
  expect(await enterByGoogle(thief)).toBe(id);
  people.backend.advance(61_000);
  await moveTo(email);
  expect(await enterByGoogle(thief)).not.toBe(id);
  expect(await enterByGoogle(email)).toBe(id);

  // Google's accounts change their address, too.
  await people.backend.db.query(
    `update auth.identities set identity_data = identity_data || '{"email": "voleuse@example.com"}'
     where user_id = $1 and provider = 'google'`,
    [id],
  );
  expect((await client.auth.updateUser({ password: 'autremotdepasse2' })).error).toBeNull();
  const { rows } = await people.backend.db.query(
    'select provider from auth.identities where user_id = $1',
    [id],
  );
  expect(rows).toEqual([{ provider: 'email' }]);
});

it('a sign-in by Google that was begun before a new password ends with it', async () => {
  const { client, email } = await people.signUp();
  const { pkceClient, passGoogle, start } = googleFlow(people.backend);
  const thief = pkceClient();
  const back = await passGoogle(await start(thief), { email });
  expect((await client.auth.updateUser({ password: 'autremotdepasse2' })).error).toBeNull();
  const kept = await thief.auth.exchangeCodeForSession(back.searchParams.get('code')!);
  expect(kept.error?.code).toBe('flow_state_not_found');
});

it('a Google account stays a way in when its person sets a password, whatever the spelling of the mailbox', async () => {
  const id = await enterByGoogle('awa.kone@gmail.com');
  await people.backend.db.query(
    `update auth.users set email = 'awakone@gmail.com', encrypted_password = 'x' where id = $1`,
    [id],
  );
  expect(await enterByGoogle('awa.kone@gmail.com')).toBe(id);
});

describe('what the hosted service lets anybody ask for', () => {
  const write = (sql: string, ...values: unknown[]) => people.backend.db.query(sql, values);

  it('links nobody else’s Google account, and no code by text message signs in', async () => {
    const { id } = await people.signUp('awa.link@gmail.com');
    const link = (email: string) =>
      write(
        `insert into auth.identities (user_id, provider, provider_id, identity_data)
         values ($1, 'google', $2, jsonb_build_object('email', $2::text))`,
        id,
        email,
      );
    await expect(link('voleuse@gmail.com')).rejects.toThrow('another person');
    await link('awalink@gmail.com');
    const code = await write(
      `insert into auth.one_time_tokens (user_id, token_type, token_hash, relates_to, created_at, updated_at)
       values ($1, 'confirmation_token', 'x', '242069000001', now(), now()) returning id`,
      id,
    );
    expect(code.rows).toEqual([]);
  });

  it('gives an old session nothing by its person’s new sign-in, nor a begun change by a role', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const { client: thief, id, email } = await people.signUp();
    await write(
      `update auth.sessions set created_at = now() - interval '1 day' where user_id = $1`,
      id,
    );
    await people.signIn(email);
    for (const change of [
      { email: people.newEmail() },
      { password: 'voleuse12345' },
      { phone: '+242069000121' },
    ]) {
      expect((await thief.auth.updateUser(change)).error).toBeTruthy();
    }

    const staff = await people.signUp();
    const own = people.newEmail();
    await staff.client.auth.updateUser({ email: own });
    await write(
      `insert into admin_role_assignments (account_id, role_code) values ($1, 'SUPER_ADMIN')`,
      staff.id,
    );
    const code = { email: own, token: people.codeTo(own), type: 'email_change' } as const;
    expect((await clientOf(people.backend).auth.verifyOtp(code)).data.session).toBeNull();
    vi.restoreAllMocks();
  });

  it('takes neither an address nor a number nor a second mailbox from its owner', async () => {
    const user = { email: 'proprietaire@example.com', aud: 'other' };
    const { rows } = await write('select hook_before_user_created($1) as reply', { user });
    expect(rows[0]).toMatchObject({ reply: { error: { http_code: 400 } } });

    const [early, late] = [await people.signUp(), await people.signUp()];
    const phone = '+242069000120';
    for (const { client } of [early, late]) await client.auth.updateUser({ phone });
    const begun = await write(`select id from auth.users where phone_change = '242069000120'`);
    expect(begun.rows).toEqual([{ id: late.id }]);

    const spellings = ['marie.paule@gmail.com', 'mariepaule@gmail.com'];
    const ids = [];
    for (const email of spellings) {
      const made = await write('insert into auth.users (email) values ($1) returning id', email);
      ids.push((made.rows[0] as { id: string }).id);
    }
    const confirm = (id?: string) =>
      write('update auth.users set email_confirmed_at = now() where id = $1', id);
    await confirm(ids[0]);
    await expect(confirm(ids[1])).rejects.toThrow('accounts_mailbox');
  });
});

describe('what a stranger left at somebody’s address', () => {
  const phone = '+242061111111';
  const signUp = (email: string) =>
    clientOf(people.backend).auth.signUp({
      email,
      password: PASSWORD,
      options: { data: { declared_phone: phone, terms_accepted: true } },
    });
  const declared = async (email: string) =>
    (
      await people.backend.db.query(
        `select declared_phone, terms_accepted_at is not null as terms, has_password
         from accounts where email = $1`,
        [email],
      )
    ).rows[0];
  const nothing = { declared_phone: null, terms: false, has_password: false };

  it.each(['signup', 'recovery'] as const)('gives way to who confirms it by %s', async (type) => {
    const email = people.newEmail();
    await signUp(email);
    people.backend.advance(5 * 60_000);
    const { auth } = clientOf(people.backend);
    if (type === 'signup') await signUp(email);
    else await auth.resetPasswordForEmail(email);
    const owner = clientOf(people.backend);
    const reply = await owner.auth.verifyOtp({ email, token: people.codeTo(email), type });
    expect(reply.error).toBeNull();
    expect(await declared(email)).toEqual(nothing);
    await expect(people.signIn(email)).rejects.toThrow('Invalid login credentials');

    // The app then tells what the owner typed.
    const typed = { p_declared_phone: '+242062222222', p_terms_accepted: true };
    await owner.rpc('declare_at_sign_up', typed);
    expect(await declared(email)).toMatchObject({ declared_phone: '+242062222222', terms: true });
  });

  it('is not mistaken for what the owner chose with the first code', async () => {
    const email = people.newEmail();
    await signUp(email);
    const { auth } = clientOf(people.backend);
    await auth.verifyOtp({ email, token: people.codeTo(email), type: 'signup' });
    expect(await declared(email)).toEqual({
      declared_phone: phone,
      terms: true,
      has_password: true,
    });
  });
});

it('a changed password ends the other sessions at once, whatever they ask for', async () => {
  const { client, id, email } = await people.signUp();
  const thief = (await people.signIn(email)).client;
  await people.backend.db.query(`update accounts set status = 'ACTIVE' where id = $1`, [id]);
  const publish = (as: typeof client) =>
    as.from('posts').insert({
      author_account_id: id,
      type: 'TEXT',
      body: 'Bonjour',
      visibility: 'MEMBERS',
    });
  expect((await publish(thief)).error).toBeNull();
  const path = `${await photoFolderOf(people.backend, id)}/a.jpg`;
  await people.backend.db.query(
    `insert into storage.objects (bucket_id, name, metadata) values ('scanner-media', $1, '{}')`,
    [path],
  );
  const reads = async (as: typeof client) =>
    [
      await as.from('accounts').select('email'),
      await as.rpc('export_personal_data'),
      await as.rpc('get_messages', { p_conversation_id: crypto.randomUUID() }),
      await as.storage.from('scanner-media').createSignedUrl(path, 60),
    ].map(({ error }) => error === null);
  expect(await reads(thief)).toEqual([true, true, true, true]);
  const heard: string[] = [];
  const listen = (as: typeof client, name: string) =>
    new Promise((resolve) => {
      const table = { event: 'INSERT', schema: 'public', table: 'notifications' } as const;
      as.channel(name)
        .on('postgres_changes', table, () => heard.push(name))
        .subscribe((status) => status === 'SUBSCRIBED' && resolve(status));
    });
  await Promise.all([listen(thief, 'thief'), listen(client, 'owner')]);
  expect((await client.auth.updateUser({ password: 'autremotdepasse2' })).error).toBeNull();
  expect((await publish(thief)).error?.code).toBe('42501');
  const photo = { p_bucket: 'post-media', p_extension: 'jpg', p_bytes: 1 };
  expect((await thief.rpc('authorize_media_upload', photo)).error?.message).toContain(
    'invalid claim',
  );
  expect((await publish(client)).error).toBeNull();
  expect(await reads(thief)).toEqual([false, false, false, false]);
  expect(await reads(client)).toEqual([true, true, true, true]);
  await vi.waitFor(() => expect(heard).toEqual(['owner']));
  await Promise.all([thief.removeAllChannels(), client.removeAllChannels()]);
});

it.each([
  ['DEVICE_REVERIFICATION_REQUIRED', 'confirm_device_reverification'],
  ['EMAIL_UNVERIFIED_LOCKED', 'confirm_email_liveness'],
])('a password alone opens nothing while the account is locked (%s)', async (lock, unlock) => {
  const { backend } = people;
  const { id, email } = await people.signUp();
  const path = `${await photoFolderOf(backend, id)}/face.jpg`;
  await backend.db.query(
    `insert into storage.objects (bucket_id, name, metadata) values ('scanner-media', $1, '{}')`,
    [path],
  );
  const { client } = await people.signIn(email);
  const reads = async (as: typeof client) =>
    [
      await as.from('accounts').select('phone'),
      await as.from('skin_analyses').select('report'),
      await as.rpc('export_personal_data'),
      await as.storage.from('scanner-media').createSignedUrl(path, 60),
    ].map(({ error }) => error === null);
  const heard: unknown[] = [];
  await new Promise((resolve) => {
    const table = { event: 'INSERT', schema: 'public', table: 'notifications' } as const;
    client
      .channel('news')
      .on('postgres_changes', table, ({ new: { type } }) => heard.push(type))
      .subscribe((state) => state === 'SUBSCRIBED' && resolve(state));
  });
  const setStatus = (status: string) =>
    backend.db.query('update accounts set status = $2 where id = $1', [id, status]);
  const notify = (type: string) =>
    backend.db.query('insert into notifications (type, account_id) values ($1, $2)', [type, id]);
  expect(await reads(client)).toEqual([true, true, true, true]);

  await setStatus(lock);
  expect(await reads(client)).toEqual([false, false, false, false]);
  const { data } = await client.rpc('get_account_status').single();
  expect(data).toEqual({ status: lock, has_profile: false });
  await notify('FOLLOW');

  backend.advance(61_000);
  const owner = clientOf(backend);
  await owner.auth.signInWithOtp({ email });
  await owner.auth.verifyOtp({ email, token: people.codeTo(email), type: 'email' });
  expect(await reads(owner)).toEqual([false, false, false, false]);
  expect((await owner.rpc(unlock)).error).toBeNull();
  expect(await reads(owner)).toEqual([true, true, true, true]);
  await notify('FRIEND_REQUEST');
  await vi.waitFor(() => expect(heard).toEqual(['FRIEND_REQUEST']));
  await client.removeAllChannels();
});

it('whom staff deleted gets their data and the reason, and keeps their address', async () => {
  const { client, id, email } = await people.signUp();
  const next = people.newEmail();
  await client.auth.updateUser({ email: next });
  await people.backend.db.query(`update accounts set status = 'DELETED' where id = $1`, [id]);
  const replies = [
    await client.from('accounts').select('status'),
    await client.rpc('get_account_status'),
    await client.rpc('export_personal_data'),
    await client.rpc('get_removal_context_batch', { p_decision_ids: [] }),
    await client.rpc('get_feed'),
    await client.rpc('search_pages', { p_query: 'karité' }),
  ];
  expect(replies.map(({ error }) => error?.code)).toEqual([
    ...Array(4).fill(undefined),
    '42501',
    '42501',
  ]);
  // The service prints what the database refuses.
  vi.spyOn(console, 'error').mockReturnValue();
  const code = { email: next, token: people.codeTo(next), type: 'email_change' } as const;
  expect((await client.auth.verifyOtp(code)).error).toBeTruthy();
  vi.restoreAllMocks();
  await people.signIn(email);
});

it('a thief’s authenticator keeps no member from changing the stolen password', async () => {
  const { client, email } = await people.signUp();
  const thief = (await people.signIn(email)).client;
  // The service prints what the database refuses.
  vi.spyOn(console, 'error').mockReturnValue();
  const { data } = await thief.auth.mfa.enroll({ factorType: 'totp' });
  vi.restoreAllMocks();
  if (data) {
    const code = totpCode(data.totp.secret, people.backend.now());
    await thief.auth.mfa.challengeAndVerify({ factorId: data.id, code });
  }
  expect((await client.auth.updateUser({ password: 'autremotdepasse2' })).error).toBeNull();
});

it('a stolen password gives nobody new staff’s authenticator, nor the code that it takes', async () => {
  const { id, email } = await people.signUp();
  await people.backend.db.query(
    `with active as (update accounts set status = 'ACTIVE' where id = $1 returning id)
     insert into admin_role_assignments (account_id, role_code) select id, 'SUPPORT' from active`,
    [id],
  );
  const thief = (await people.signIn(email)).client;
  // The service prints what the database refuses.
  vi.spyOn(console, 'error').mockReturnValue();
  const enroll = async (as: typeof thief, friendlyName: string) =>
    (await as.auth.mfa.enroll({ factorType: 'totp', friendlyName })).error;
  expect((await thief.rpc('begin_admin_mfa_enrollment')).error?.message).toContain('ERR-ADMIN-073');
  expect(await enroll(thief, 'Dedevav admin')).toBeTruthy();
  // A code would come to an address of the thief's own.
  const own = people.newEmail();
  const check = await thief.rpc('check_email_change', { p_email: own });
  expect(check.error?.message).toContain('ERR-ADMIN-074');
  expect((await thief.auth.updateUser({ email: own })).error).toBeTruthy();

  people.backend.advance(61_000);
  const owner = clientOf(people.backend);
  await owner.auth.signInWithOtp({ email });
  await owner.auth.verifyOtp({ email, token: people.codeTo(email), type: 'email' });
  const { data: name } = await owner.rpc('begin_admin_mfa_enrollment');
  // Meanwhile the thief tries again and again.
  expect(await enroll(thief, 'Dedevav admin')).toBeTruthy();
  expect(await enroll(owner, name)).toBeNull();
  expect(await enroll(owner, `${name} 2`)).toBeTruthy();
  vi.restoreAllMocks();
});

it('wrong passwords keep nobody out who comes in by a code', async () => {
  const { email } = await people.signUp();
  for (let time = 0; time < 10; time++) {
    await expect(people.signIn(email, 'mauvais1234')).rejects.toThrow('Invalid login');
  }
  await expect(people.signIn(email)).rejects.toThrow('ERR-AUTH-020');
  people.backend.advance(60_000);
  const { auth } = clientOf(people.backend);
  await auth.signInWithOtp({ email });
  await auth.verifyOtp({ email, token: people.codeTo(email), type: 'email' });
  await people.signIn(email);
});

it('a stolen session can’t have its pushes go on after it has ended', async () => {
  const { client, id, email } = await people.signUp();
  const thief = (await people.signIn(email)).client;
  const device = { id: crypto.randomUUID(), account_id: id, push_token: 'owner' };
  for (let start = 0; start < 2; start++) {
    expect((await client.from('devices').upsert(device)).error).toBeNull();
  }
  const stolen = await thief.from('devices').update({ push_token: 'thief' }).eq('id', device.id);
  expect(stolen.error?.code).toBe('42501');
  const own = { id: crypto.randomUUID(), account_id: id, push_token: 'thief' };
  expect((await thief.from('devices').insert(own)).error).toBeNull();
  await client.auth.updateUser({ password: 'autremotdepasse2' });
  const { data } = await client.from('devices').select('push_token');
  expect(data).toEqual([{ push_token: 'owner' }]);
});
