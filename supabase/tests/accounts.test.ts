import { describe, expect, it } from 'vitest';
import { befriend, makeNewcomer, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();

const ana = await makePerson(backend);
const bob = await makePerson(backend);

const statusOf = async (person: Person) =>
  (await backend.db.query(`select status from accounts where id = $1`, [person.id])).rows[0]!
    .status;
const setStatus = (person: Person, status: string) =>
  backend.db.query(`update accounts set status = $2 where id = $1`, [person.id, status]);
const code = (secondsAgo = 0) => ({
  amr: [{ method: 'otp', timestamp: Math.floor(Date.now() / 1000) - secondsAgo }],
});

describe('the account row', () => {
  it('follows the user of the authentication service', async () => {
    const { rows } = await backend.db.query<{ id: string }>(
      `insert into auth.users (email, raw_user_meta_data) values ('eve@example.com', $1) returning id`,
      [{ terms_accepted: true, declared_phone: '+242061234567' }],
    );
    const read = async () =>
      (
        await backend.db.query(
          `select status, email, phone, declared_phone, has_password,
                  terms_accepted_at is not null as terms, email_last_verified_at is not null as verified
           from accounts join account_settings on account_id = id where id = $1`,
          [rows[0]!.id],
        )
      ).rows[0];
    expect(await read()).toEqual({
      status: 'ONBOARDING',
      email: 'eve@example.com',
      phone: null,
      declared_phone: '+242061234567',
      has_password: false,
      terms: true,
      verified: false,
    });
    await backend.db.query(
      `update auth.users set email = 'eva@example.com', email_confirmed_at = now(), phone = '237671234567',
         phone_confirmed_at = now(), encrypted_password = 'hash' where id = $1`,
      [rows[0]!.id],
    );
    expect(await read()).toMatchObject({
      email: 'eva@example.com',
      phone: '+237671234567',
      declared_phone: '+237671234567',
      has_password: true,
      verified: true,
    });
  });

  it('is read by its owner in every status, and by nobody else', async () => {
    await setStatus(ana, 'SUSPENDED');
    expect(await act(backend, ana, `select id from accounts`)).toEqual([{ id: ana.id }]);
    await setStatus(ana, 'ACTIVE');
    await expect(act(backend, null, `select id from accounts`)).rejects.toThrow(
      'permission denied',
    );
  });

  it.each([
    `update accounts set status = 'ACTIVE'`,
    `update accounts set subscription_tier = 'PREMIUM'`,
    `update profiles set is_verified = true`,
    `insert into profiles (account_id, handle, display_name) values (auth.uid(), 'moi', 'Moi')`,
  ])('is not the client’s to write: %s', async (sql) => {
    await expect(act(backend, ana, sql)).rejects.toThrow('permission denied');
  });

  it('lets settings be saved one at a time, for oneself only', async () => {
    const save = (id: string) =>
      act(
        backend,
        ana,
        `insert into account_settings (account_id, theme) values ($1, 'dark')
         on conflict (account_id) do update set account_id = excluded.account_id, theme = excluded.theme
         returning theme, language`,
        [id],
      );
    expect(await save(ana.id)).toEqual([{ theme: 'dark', language: null }]);
    await expect(save(bob.id)).rejects.toThrow('row-level security');
  });
});

describe('onboarding', () => {
  const onboard = (person: Person, values: Record<string, unknown>) =>
    act(
      backend,
      person,
      `select complete_onboarding_profile(p_handle => $1, p_display_name => $2, p_gender => $3,
         p_follow_code => $4, p_age_confirmed => $5, p_terms_accepted => $6, p_declared_phone => $7,
         p_language => $8)`,
      Object.values({
        handle: 'nadia.b',
        name: ' Nadia ',
        gender: 'FEMALE',
        followCode: null,
        age: true,
        terms: true,
        phone: '+242061234567',
        language: 'en',
        ...values,
      }),
    );

  it.each([
    [{ handle: '123456' }, 'ERR-IDENTITY-048'],
    [{ handle: 'a b' }, 'ERR-IDENTITY-010'],
    [{ name: 'N' }, 'ERR-IDENTITY-011'],
    [{ name: 'Nadia 💄' }, 'ERR-IDENTITY-040'],
    [{ gender: null }, 'ERR-IDENTITY-017'],
    [{ age: false }, 'ERR-IDENTITY-043'],
    [{ terms: false }, 'ERR-IDENTITY-042'],
    [{ phone: '06 123' }, 'ERR-SIGNUP-003'],
    [{ followCode: 'ZZZZZZ' }, 'ERR-PAGES-033'],
  ])('refuses %o', async (values, expected) => {
    const person = await makeNewcomer(backend);
    await expect(onboard(person, values)).rejects.toThrow(expected);
    expect(await statusOf(person)).toBe('ONBOARDING');
  });

  it('makes the profile once, follows the code’s Page, and names only a taken handle', async () => {
    const page = await makePage(backend, bob);
    await backend.db.query(`insert into page_follow_codes (page_id, code) values ($1, 'KARITE')`, [
      page,
    ]);
    const nadia = await makeNewcomer(backend);
    await onboard(nadia, { followCode: 'karite' });
    await onboard(nadia, { handle: 'other' });

    expect(await statusOf(nadia)).toBe('ACTIVE');
    expect(
      await act(backend, nadia, `select handle, display_name from profiles where account_id = $1`, [
        nadia.id,
      ]),
    ).toEqual([{ handle: 'nadia.b', display_name: 'Nadia' }]);
    expect(await act(backend, nadia, 'select language from account_settings')).toEqual([
      { language: 'en' },
    ]);
    expect(await act(backend, bob, `select type, recipient_page_id from notifications`)).toEqual([
      { type: 'FOLLOW_VIA_CODE', recipient_page_id: page },
    ]);
    await expect(onboard(await makeNewcomer(backend), {})).rejects.toThrow(
      'duplicate key value violates unique constraint',
    );
  });

  it('gives a suspended newcomer no way in', async () => {
    const person = await makeNewcomer(backend);
    await setStatus(person, 'SUSPENDED');
    await expect(onboard(person, { handle: 'late' })).rejects.toThrow('ERR-SUPPORT-001');
  });
});

describe('a locked account', () => {
  const locks = [
    ['EMAIL_UNVERIFIED_LOCKED', 'confirm_email_liveness'],
    ['DEVICE_REVERIFICATION_REQUIRED', 'confirm_device_reverification'],
  ] as const;

  it.each(locks)('%s opens by a code entered since', async (lock, procedure) => {
    const person = await makePerson(backend);
    await setStatus(person, lock);
    const confirm = (claims: object) =>
      act(backend, person, `select ${procedure}()`, [], { ...claims });
    for (const claims of [
      {},
      { amr: [{ method: 'password', timestamp: Math.floor(Date.now() / 1000) }] },
      code(60),
    ]) {
      await expect(confirm(claims)).rejects.toThrow('ERR-IDENTITY-049');
    }
    expect(await statusOf(person)).toBe(lock);
    await confirm(code());
    expect(await statusOf(person)).toBe('ACTIVE');
    // The answer may have been lost: asking again is no error.
    await confirm(code());
  });

  it.each(['SUSPENDED', 'BANNED', 'DELETED'])('%s is not lifted by any code', async (status) => {
    const person = await makePerson(backend);
    await setStatus(person, status);
    for (const [, procedure] of locks)
      await act(backend, person, `select ${procedure}()`, [], code());
    expect(await statusOf(person)).toBe(status);
  });
});

describe('before a user is made', () => {
  it.each([
    ['ana+2@example.com', 'ERR-SIGNUP-006'],
    ['someone@mailinator.com', 'ERR-SIGNUP-001'],
    ['someone@eu.mailinator.com', 'ERR-SIGNUP-001'],
    ['N.a.d.i.a@gmail.com', 'ERR-SIGNUP-007'],
    ['nadia@example.com', undefined],
    ['someone@notmailinator.com', undefined],
  ])('%s: %s', async (email, expected) => {
    await makePerson(backend, 'nadia@gmail.com').catch(() => 'made by the first case');
    const { rows } = await backend.db.query<{ message: string | null }>(
      `select hook_before_user_created($1) -> 'error' ->> 'message' as message`,
      [{ user: { email } }],
    );
    expect(rows[0]!.message?.slice(0, 14)).toBe(expected);
  });
});

describe('a device', () => {
  const openSession = async (person: Person) => {
    const { rows } = await backend.db.query<{ id: string }>(
      `insert into auth.sessions (user_id, created_at, updated_at) values ($1, now(), now()) returning id`,
      [person.id],
    );
    return rows[0]!.id;
  };

  it('passes to whoever signs in on it, and is told nothing once they have signed out', async () => {
    const id = crypto.randomUUID();
    const register = (person: Person, session_id: string, account = person.id) =>
      act(
        backend,
        person,
        `insert into devices (id, account_id, platform, push_token) values ($1, $2, 'ANDROID', 'token')
         on conflict (id) do update set id = excluded.id, account_id = excluded.account_id,
           platform = excluded.platform, push_token = excluded.push_token`,
        [id, account],
        { session_id },
      );
    const owners = async () =>
      (await backend.db.query<{ account_id: string }>(`select account_id from devices`)).rows.map(
        (row) => row.account_id,
      );
    const endSession = (session: string) =>
      backend.db.query(`delete from auth.sessions where id = $1`, [session]);

    const [first, second, bobs] = [
      await openSession(ana),
      await openSession(ana),
      await openSession(bob),
    ];
    await register(ana, first);
    await register(ana, second);
    await endSession(first);
    expect(await owners()).toEqual([ana.id]);
    await register(bob, bobs);
    await endSession(second);
    expect(await owners()).toEqual([bob.id]);
    await expect(register(ana, bobs, bob.id)).rejects.toThrow('row-level security');
    await endSession(bobs);
    expect(await owners()).toEqual([]);
  });
});

describe('photos', () => {
  it('are shown as their owner allows', async () => {
    await act(
      backend,
      ana,
      `insert into profile_photos (account_id, avatar_url) values ($1, 'profile-media/a.jpg')`,
      [ana.id],
    );
    const seen = async (person: Person) =>
      (
        await act<{ photos: Record<string, { avatar_url: string | null }> }>(
          backend,
          person,
          `select get_account_photos_batch(array[$1::uuid]) as photos`,
          [ana.id],
        )
      )[0]!.photos[ana.id]!.avatar_url;
    expect(await seen(bob)).toBe('profile-media/a.jpg');
    await act(
      backend,
      ana,
      `update account_settings set avatar_visibility = 'FRIENDS' where account_id = $1`,
      [ana.id],
    );
    expect(await seen(bob)).toBeNull();
    await befriend(backend, ana, bob);
    expect(await seen(bob)).toBe('profile-media/a.jpg');
    await expect(
      act(backend, ana, `update profile_photos set avatar_url = 'https://evil.example/x.png'`),
    ).rejects.toThrow('not uploaded here');
  });

  it('enter the album once replaced, and are hidden there with the current one', async () => {
    const [owner, friend] = [await makePerson(backend), await makePerson(backend)];
    const show = (photo: string | null) =>
      act(
        backend,
        owner,
        `insert into profile_photos (account_id, avatar_url) values ($1, $2)
         on conflict (account_id) do update set avatar_url = excluded.avatar_url`,
        [owner.id, photo],
      );
    const album = async (person: Person) =>
      (
        await act(backend, person, `select photo_url from get_account_photo_history($1)`, [
          owner.id,
        ])
      ).map(({ photo_url }) => photo_url);
    await show('profile-media/a.jpg');
    await show('profile-media/b.jpg');
    await show(null);
    expect((await album(friend)).toSorted()).toEqual([
      'profile-media/a.jpg',
      'profile-media/b.jpg',
    ]);
    await show('profile-media/a.jpg');
    expect(await album(friend)).toEqual(['profile-media/b.jpg']);
    await act(backend, owner, `update account_settings set avatar_visibility = 'FRIENDS'`);
    expect(await album(friend)).toEqual([]);
    expect(await album(owner)).toEqual(['profile-media/b.jpg']);
  });
});

it('who deletes their account shows neither photos, friends nor skin any more', async () => {
  const [owner, friend] = [await makePerson(backend), await makePerson(backend)];
  await befriend(backend, owner, friend);
  await backend.db.query(
    `with photo as (
       insert into profile_photos (account_id, avatar_url) values ($1, 'profile-media/a.jpg')
     ), former as (
       insert into profile_photo_history (account_id, kind, photo_url)
       values ($1, 'cover', 'profile-media/b.jpg')
     ), beauty as (
       insert into beauty_profiles (account_id, birthdate) values ($1, '1990-05-07')
     ) update accounts set status = 'DELETED' where id = $1`,
    [owner.id],
  );
  const [seen] = await act(
    backend,
    friend,
    `select get_account_photos($1) ->> 'avatar_url' as photo, get_public_beauty_profile($1) as skin,
       (select count(*)::int from get_account_photo_history($1)) as former,
       get_account_friends($1) -> 'accountIds' as friends`,
    [owner.id],
  );
  expect(seen).toEqual({ photo: null, skin: null, former: 0, friends: [] });
});

it('a beauty profile shows others what its owner chose', async () => {
  const [owner, other] = [await makePerson(backend), await makePerson(backend)];
  const show = (visibility: object) =>
    act(
      backend,
      owner,
      `insert into beauty_profiles (account_id, skin_type, concerns, allergies, birthdate, field_visibility)
       values ($1, 'DRY', '{Acné}', '{Noix}', '1990-05-07', $2)
       on conflict (account_id) do update set field_visibility = excluded.field_visibility`,
      [owner.id, visibility],
    );
  const seen = async () =>
    (await act(backend, other, `select get_public_beauty_profile($1) as it`, [owner.id]))[0]!.it;
  const nothing = {
    ...{ skin_type: null, undertone: null, concerns: [], favorite_products: [], allergies: [] },
    ...{ birthdate_day: null, birthdate_month: null, birthdate_year: null },
  };
  await show({});
  expect(await seen()).toEqual({ ...nothing, birthdate_day: 7, birthdate_month: 5 });
  await show({ birthdate: false, birthdate_year: true, skin_type: true, concerns: true });
  expect(await seen()).toEqual({ ...nothing, skin_type: 'DRY', concerns: ['Acné'] });
  await show({ birthdate_year: true });
  expect(await seen()).toMatchObject({ birthdate_day: 7, birthdate_year: 1990 });
  expect(await act(backend, other, `select from beauty_profiles`)).toEqual([]);
  await expect(
    act(backend, owner, `update beauty_profiles set birthdate = '2190-01-01'`),
  ).rejects.toThrow('ERR-IDENTITY-050');
});

it('what another device has hidden of a beauty profile stays hidden, and what it added stays', async () => {
  const [owner, other] = [await makePerson(backend), await makePerson(backend)];
  const save = async (p_change: object, p_known: object) => {
    const changing = { p_change, p_known };
    expect((await owner.client.rpc('update_beauty_profile', changing)).error).toBeNull();
  };
  const start = { allergies: ['Noix'], field_visibility: { allergies: true } };
  await save(start, {});
  await save({ allergies: ['Noix', 'Lait'], field_visibility: { allergies: false } }, start);
  await save(
    { allergies: ['Noix', 'Soja'], field_visibility: { allergies: true, concerns: true } },
    start,
  );
  const { data } = await owner.client.from('beauty_profiles').select('allergies, field_visibility');
  expect(data).toEqual([
    {
      allergies: ['Noix', 'Soja', 'Lait'],
      field_visibility: { allergies: false, concerns: true },
    },
  ]);
  const { data: shown } = await other.client.rpc('get_public_beauty_profile', {
    p_account_id: owner.id,
  });
  expect(shown.allergies).toEqual([]);
});

it('a copy of one’s data has all kinds of it, and nothing of other people’s', async () => {
  const [awa, lea] = [await makePerson(backend, 'awa@example.com'), await makePerson(backend)];
  for (const [person, name, zone] of [
    [awa, 'Awa', 'FACE'],
    [lea, 'Léa', 'BODY'],
  ] as const) {
    await backend.db.query(
      `with profile as (
         update profiles set display_name = $2 where account_id = $1
       ), beauty as (
         insert into beauty_profiles (account_id, concerns) values ($1, array[$2])
       ), product as (
         insert into product_authenticity_scans
           (account_id, storage_path, decision, confidence, verification_tier, quality, detected_label)
         values ($1, 'x', 'AUTHENTIC', 1, 'N1', 'GO', $2)
       ) insert into skin_analyses (account_id, zone, storage_path, decision, confidence, quality)
         values ($1, $3, 'x', 'ANALYZED', 1, 'GO')`,
      [person.id, name, zone],
    );
  }
  const { data } = await awa.client.rpc('export_personal_data');
  expect(data).toMatchObject({
    account: { email: 'awa@example.com' },
    profile: { display_name: 'Awa' },
    beauty_profile: { concerns: ['Awa'] },
    product_authenticity_scans: [{ detected_label: 'Awa' }],
    skin_analyses: [{ zone: 'FACE' }],
  });
});
