/*
 * Tests the limits that staff can set: proofs required for an action, blocked email domains and
 * reserved Page names. Staff calls go through `call`, as `chief`, while `ana` is the ordinary
 * member who runs into the limits. All tests share one backend and leave traces in it: some
 * restore what they changed for the next one, and the last reads the audit log that the earlier
 * ones filled. They therefore have to run together and in this order.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest';
import { PASSWORD, startWithPeople } from '../../local/auth/people.fixture.ts';
import { clientOf } from '../../tests/backend.ts';
import { makePage, makePerson, makeStaff, type Person, publishPost } from '../../tests/person.ts';

const people = await startWithPeople();
const { backend } = people;
/**
 * Filled in `beforeAll`. The helpers below may mention them earlier, because they read them only
 * when called.
 */
let chief: Person;
let ana: Person;
let shop: string;
let product: string;

/**
 * An error comes back as a value, cut at the first colon to leave just its code, and does not
 * throw. A setup call whose result is not checked can thus fail unnoticed.
 */
const call = async (name: string, args: object) => {
  const { data, error } = await chief.client.rpc(name, args);
  return error ? error.message.split(':')[0] : data;
};

beforeAll(async () => {
  chief = await makeStaff(backend);
  ana = await makePerson(backend);
  // The shop belongs to a third person, so `ana` reaches out to somebody else's Page and product.
  shop = await makePage(backend, await makePerson(backend));
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into products (page_id, name, price_amount, price_currency) values ($1, 'Savon', 1000, 'XAF') returning id`,
    [shop],
  );
  product = rows[0]!.id;
});

describe('what needs a proved address or number', () => {
  // Unlike the other attempts, this one rejects when refused, so the error is caught to give a
  // message as they do.
  const post = () => publishPost(ana).catch((error: Error) => error.message);
  const write = async () =>
    (await ana.client.rpc('start_page_conversation', { p_page_id: shop })).error?.message;
  const contact = async () =>
    (
      await ana.client
        .from('seller_contacts')
        .insert({ product_id: product, buyer_account_id: ana.id, source: 'product' })
    ).error?.message;
  const befriend = async () =>
    (await ana.client.rpc('send_friend_request', { p_target_account_id: chief.id })).error?.message;

  // Two ways of contacting a seller stand under the same action key, and one setting has to stop
  // both. The attempts are passed as functions because each is made three times.
  it.each([
    ['POST_CREATE', post],
    ['SELLER_CONTACT', write],
    ['SELLER_CONTACT', contact],
    ['FRIEND_REQUEST', befriend],
  ])('%s is refused until it is there', async (action, attempt) => {
    // Null takes the proof away again. It is written straight to the table, with no message to
    // confirm.
    const prove = (column: 'email' | 'phone', at: string | null) =>
      backend.db.query(`update auth.users set ${column}_confirmed_at = $2 where id = $1`, [
        ana.id,
        at,
      ]);
    const require = (email: boolean, phone: boolean) =>
      call('admin_set_access_gate_requirement', {
        p_action_key: action,
        p_requires_email_verified: email,
        p_requires_phone_verified: phone,
      });
    // Refused twice for different reasons: first the address is required and missing, then it is
    // there but the number is required as well. With both proved, the same attempt passes the
    // gate.
    await prove('email', null);
    await require(true, false);
    expect(await attempt()).toContain('ERR-GATE-001');
    await prove('email', '2026-01-01');
    await require(true, true);
    expect(await attempt()).toContain('ERR-GATE-001');
    await prove('phone', '2026-01-01');
    // Only the gate is of interest here. The attempt may return nothing, a value or an unrelated
    // error, hence `String`.
    expect(String(await attempt())).not.toContain('ERR-GATE');
    // Puts the requirement and the number back, as the next action starts from an unproved number
    // and later tests from an open gate.
    await require(false, false);
    await prove('phone', null);
  });

  it('is set for known actions only', async () => {
    const args = { p_requires_email_verified: true, p_requires_phone_verified: false };
    const set = call('admin_set_access_gate_requirement', { p_action_key: 'OTHER', ...args });
    expect(await set).toBe('ERR-GATE-003');
  });

  // `seen` is what the caller believed to be set before. The first call matches the state left by
  // the test above. The second still claims false and false although the address is now required,
  // so it is turned down.
  it('does not undo what a colleague set meanwhile', async () => {
    const set = (email: boolean, phone: boolean, seen: boolean[]) =>
      call('admin_set_access_gate_requirement', {
        p_action_key: 'POST_CREATE',
        p_requires_email_verified: email,
        p_requires_phone_verified: phone,
        p_seen: { requires_email_verified: seen[0], requires_phone_verified: seen[1] },
      });
    await set(true, false, [false, false]);
    expect(await set(false, true, [false, false])).toBe('ERR-SETTING-005');
    // Names the true current state, so it is accepted and opens the gate again.
    await set(false, false, [true, false]);
  });
});

describe('a blocked domain', () => {
  const block = (domain: string, active = true) =>
    call('admin_set_blocked_email_domain', { p_domain: domain, p_is_active: active });
  const signUp = async (email: string) =>
    (await clientOf(backend).auth.signUp({ email, password: PASSWORD })).error?.message;

  it('closes sign-up, and is no way out for an account that moves', async () => {
    const { client } = await people.signUp();
    const move = async (email: string) => (await client.auth.updateUser({ email })).error?.message;
    // Blocked with spaces and capitals, then tried in plain lower case and with a subdomain, so
    // the domain must be tidied before it is compared.
    await block(' JETABLE.example ');
    expect(await signUp('awa@jetable.example')).toContain('ERR-SIGNUP-001');
    expect(await signUp('awa@mail.jetable.example')).toContain('ERR-SIGNUP-001');
    // The service prints what the database refuses.
    vi.spyOn(console, 'error').mockReturnValue();
    // The second address is not on the blocked domain and is refused all the same. Only the
    // presence of an error is checked.
    for (const address of ['awa@jetable.example', 'awa+1@example.com']) {
      expect(await move(address)).toBeDefined();
    }
    vi.restoreAllMocks();
    // The same rule asked directly, with the domain in another case.
    const { error } = await ana.client.rpc('check_email_change', {
      p_email: 'Awa@JETABLE.example',
    });
    expect(error?.message).toContain('ERR-SIGNUP-001');
    await block('jetable.example', false);
    // This sign-up takes the address, which is why the move below uses a different one.
    expect(await signUp('awa@jetable.example')).toBeUndefined();
    expect(await move('bintou@jetable.example')).toBeUndefined();
  });

  // The last one is 254 characters long, 250 letters and '.com'.
  it.each(['', 'jetable', 'a b.com', '-a.com', 'a..com', `${'a'.repeat(250)}.com`])(
    'is refused as %j',
    async (domain) => expect(await block(domain)).toBe('ERR-EMAILSEC-002'),
  );
});

it('a reserved term keeps its name from others, however it is written, while it is on', async () => {
  const add = (term: string) => call('admin_add_reserved_name_term', { p_term: term });
  // True means that the name was refused. The handle is random, so a clash of handles can't be
  // mistaken for a refusal.
  const create = async (name: string) =>
    (await backend.db
      .query(
        `insert into pages (owner_account_id, name, handle, category)
           values ($1, $2, 'h' || left(md5(random()::text), 20), 'BOUTIQUE')`,
        [ana.id, name],
      )
      .catch((error: Error) => error)) instanceof Error;
  await add('Éclat-Rose');
  // Case, accent and hyphen make no difference, but the whole name has to match: one more word and
  // it is free.
  expect([await create('ECLAT ROSE'), await create('Éclat Rose Brazza')]).toEqual([true, false]);
  expect([await add('éclat rose'), await add('A.'), await add(' ')]).toEqual([
    expect.stringContaining('duplicate key'),
    'ERR-GATE-012',
    'ERR-GATE-011',
  ]);

  // An exception is narrower than a term. It ignores the accent, yet the form with a hyphen stays
  // refused.
  await call('admin_add_reserved_name_exception', { p_value: 'Eclat Rose' });
  expect([await create('Éclat Rose'), await create('Eclat-Rose')]).toEqual([false, true]);
  const [exception] = await call('get_reserved_name_exceptions', {});
  await call('admin_remove_reserved_name_exception', { p_id: exception.id });
  expect(await create('Éclat Rose')).toBe(true);

  // The search must take '%' literally. As a wildcard it would also find 'Éclat-Rose', and the
  // count would be 2.
  await add('100 % Karité');
  const found = await call('get_reserved_name_terms', { p_search: '%' });
  expect(found).toMatchObject([{ term: '100 % Karité', total_count: 1 }]);
  const [{ id }] = await call('get_reserved_name_terms', { p_search: 'eclat' });
  // Switching a term off frees the name while the term still exists, so it can then be removed,
  // and a second removal finds nothing.
  await call('admin_set_reserved_name_term_active', { p_id: id, p_active: false });
  expect(await create('Éclat Rose')).toBe(false);
  await call('admin_remove_reserved_name_term', { p_id: id });
  expect(await call('admin_remove_reserved_name_term', { p_id: id })).toBe('ERR-GATE-013');
});

it('all that staff set here stands in the audit log', async () => {
  const log = await call('get_audit_logs', { p_limit: 100 });
  // An exact list of the distinct actions, so it fails both when one was not logged and when an
  // unexpected one appears.
  expect([...new Set(log.map(({ action }: { action: string }) => action))].sort()).toEqual([
    'access_gate.set',
    'email_domain.set',
    ...['reserved_exception.add', 'reserved_exception.remove'],
    ...['reserved_term.add', 'reserved_term.remove', 'reserved_term.set'],
  ]);
  // The time of an entry, sent back as it came, leads on to the very next one.
  const first = await call('get_audit_logs', { p_limit: 3 });
  const next = await call('get_audit_logs', { p_limit: 100, p_before: first[2].occurred_at });
  // Equal only if the second page neither repeats the third entry nor skips one. This holds while
  // the log has no more than 100 entries, the limit of the first call.
  expect([...first, ...next]).toEqual(log);
});
