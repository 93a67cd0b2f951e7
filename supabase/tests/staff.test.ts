import { beforeAll, expect, it } from 'vitest';
import { makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let ana: Person;
let admin: Person;

beforeAll(async () => {
  ana = await makePerson(backend);
  admin = await makePerson(backend);
  await backend.db.query(
    `insert into admin_role_assignments (account_id, role_code) values ($1, 'SUPER_ADMIN')`,
    [admin.id],
  );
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
  expect((await backend.db.query(`select from network_reports`)).rows).toHaveLength(2);
  await backend.db.query(`select jobs.forget_network_reports(now() + interval '9 days')`);
  expect((await backend.db.query(`select from network_reports`)).rows).toEqual([]);
});
