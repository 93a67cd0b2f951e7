import { beforeAll, expect, it } from 'vitest';
import { giveRole, makePerson, makeStaff, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let ana: Person;
let admin: Person;

beforeAll(async () => {
  ana = await makePerson(backend);
  admin = await makeStaff(backend);
});

it('gives staff their rights with the second factor only, and while the role lasts', async () => {
  const accounts = async (aal: string) =>
    (await act(backend, admin, `select from accounts`, [], { aal })).length;
  const roles = async () =>
    (await act(backend, admin, `select from admin_role_assignments`)).length;
  expect([await accounts('aal1'), await accounts('aal2'), await roles()]).toEqual([1, 2, 1]);
  expect(await act(backend, ana, `select from accounts`, [], { aal: 'aal2' })).toHaveLength(1);
  await backend.db.query(`update admin_role_assignments set expires_at = now()`);
  expect(await accounts('aal2')).toBe(1);
  await backend.db.query(`update admin_role_assignments set expires_at = null`);
});

it('accepts an authenticator only after a fresh code by e-mail, and tells the log', async () => {
  const newcomer = await makePerson(backend);
  await giveRole(backend, newcomer);
  await backend.db.query(
    `delete from private.staff_factors using auth.mfa_factors f where f.id = factor_id and f.user_id = $1`,
    [newcomer.id],
  );
  const { rows } = await backend.db.query<{ id: string }>(
    'select id from auth.mfa_factors where user_id = $1',
    [newcomer.id],
  );
  const accept = (person: Person, method: string, secondsAgo = 0) =>
    act(backend, person, 'select record_admin_mfa_enrollment($1)', [rows[0]!.id], {
      aal: 'aal2',
      amr: [{ method, timestamp: Math.floor(backend.now() / 1000) - secondsAgo }],
    });
  await expect(accept(admin, 'otp')).rejects.toThrow('ERR-ADMIN-070');
  await expect(accept(newcomer, 'password')).rejects.toThrow('ERR-ADMIN-073');
  await expect(accept(newcomer, 'otp', 3600)).rejects.toThrow('ERR-ADMIN-073');
  // A password is enough to add a phone, and to sign in with a code sent there.
  const confirmPhone = `update auth.users set phone_confirmed_at = $2 where id = $1`;
  await backend.db.query(confirmPhone, [newcomer.id, new Date(backend.now() - 60_000)]);
  await expect(accept(newcomer, 'otp', 60)).rejects.toThrow('ERR-ADMIN-073');
  const logs = (person: Person) =>
    act(backend, person, 'select action, target_id from get_audit_logs()', [], { aal: 'aal2' });
  await expect(logs(newcomer)).rejects.toThrow('ERR-ADMIN-070');
  await accept(newcomer, 'otp');
  expect(await logs(newcomer)).toEqual([{ action: 'staff_factor.accept', target_id: newcomer.id }]);
  // Whoever took the account over must not be the only one to know.
  const { rows: warnings } = await backend.db.query(
    `select urgent, (select type from notifications n where n.account_id = e.account_id) as told
     from private.emails e where account_id = $1`,
    [newcomer.id],
  );
  expect(warnings).toEqual([{ urgent: true, told: 'ADMIN_MFA_ENROLLED' }]);
});

it('roles are given by who may, in their own name, and one who may is always left', async () => {
  const [lead, friend] = [await makeStaff(backend, 'MODERATION_LEAD'), await makePerson(backend)];
  const as = (person: Person, sql: string, params: unknown[]) =>
    act(backend, person, sql, params, { aal: 'aal2' });
  const give = (person: Person, account: string) =>
    as(
      person,
      `insert into admin_role_assignments (account_id, role_code, granted_by)
       values ($1, 'SUPER_ADMIN', $2) returning id, granted_by`,
      [account, lead.id],
    );
  const take = (person: Person, id: unknown) =>
    as(person, 'delete from admin_role_assignments where id = $1 returning id', [id]);
  await expect(give(lead, lead.id)).rejects.toThrow('row-level security');
  await expect(give(admin, crypto.randomUUID())).rejects.toThrow('ERR-MOD-031');
  // A role that has run out can be given again.
  await give(admin, friend.id);
  await backend.db.query(
    'update admin_role_assignments set expires_at = now() where account_id = $1',
    [friend.id],
  );
  const [given] = await give(admin, friend.id);
  expect(given!.granted_by).toBe(admin.id);
  expect(await take(lead, given!.id)).toEqual([]);
  // Only those who could still manage the roles tomorrow count.
  await backend.db.query(
    `delete from admin_role_assignments where role_code = 'SUPER_ADMIN' and account_id <> all ($1)`,
    [[admin.id, friend.id]],
  );
  expect(await take(admin, given!.id)).toHaveLength(1);
  const [last] = await as(
    admin,
    `select id from admin_role_assignments where role_code = 'SUPER_ADMIN'`,
    [],
  );
  await expect(take(admin, last!.id)).rejects.toThrow('ERR-ADMIN-072');
});

it('opens to visitors the version policy and what share links show, and nothing else', async () => {
  expect(await act(backend, null, `select get_app_version_policy('web') as policy`)).toEqual([
    { policy: { min_version: '1.0.0', latest_version: '1.0.0', store_url: null } },
  ]);
  const { rows } = await backend.db.query<{ name: string }>(
    `select p.proname as name from pg_proc p
     where p.pronamespace = 'public'::regnamespace and has_function_privilege('anon', p.oid, 'execute')
     union all
     select c.relname from pg_class c
     where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v')
       and (has_any_column_privilege('anon', c.oid, 'select') or not c.relrowsecurity)`,
  );
  expect(rows.map(({ name }) => name).sort()).toEqual([
    'get_app_version_policy',
    'get_public_page',
    'get_public_product',
  ]);
});

it('flags repeated wrong addresses once, and tells staff', async () => {
  for (let i = 0; i < 12; i++) {
    await act(backend, ana, `select record_security_probe('page', $1)`, [
      `../${'x'.repeat(500)}${i}`,
    ]);
  }
  expect(await act(backend, ana, `select from security_probe_flags`)).toEqual([]);
  expect(
    await act(backend, admin, `select account_id, event_count from security_probe_flags`, [], {
      aal: 'aal2',
    }),
  ).toEqual([{ account_id: ana.id, event_count: 10 }]);
  expect(await act(backend, admin, `select type, target_id from notifications`)).toEqual([
    { type: 'SECURITY_PROBE_DETECTED', target_id: ana.id },
  ]);
});

it('keeps a network report whole or not at all', async () => {
  const bucket = (more: object) => ({
    route: 'rpc:get_feed',
    req_total: 10,
    req_stalled: 1,
    req_slow: 0,
    req_failed: 0,
    max_ms: 300,
    sum_ms: 900,
    ...more,
  });
  const report = (buckets: object[]) =>
    act(backend, ana, `select record_network_health('android', 'BZV', $1)`, [
      JSON.stringify(buckets),
    ]);
  await report([bucket({}), bucket({ route: 'auth' })]);
  await expect(report([bucket({}), bucket({ req_stalled: 11 })])).rejects.toThrow(
    'check constraint',
  );
  await expect(report(Array(41).fill(bucket({})))).rejects.toThrow('ERR-RATE-001');
  const busy = bucket({ req_total: 3000 });
  await expect(report([busy, busy])).rejects.toThrow('ERR-RATE-001');
  expect((await backend.db.query(`select from network_reports`)).rows).toHaveLength(2);
  await backend.db.query(`select jobs.forget_network_reports(now() + interval '9 days')`);
  expect((await backend.db.query(`select from network_reports`)).rows).toEqual([]);
});
