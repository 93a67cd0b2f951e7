/*
 * Checks how the backend watches its own pushes, e-mails and network reports, and how it counts
 * accounts by platform. The tests put rows in place by direct SQL, let timed work or a watch
 * function run, then read the summaries as the staff member `chief` and the notices from
 * `notifications`. All tests share one backend and one `chief`, and the hook between them clears
 * only the notices.
 */
import { beforeAll, beforeEach, expect, it } from 'vitest';
import { runTimedWork } from '../../local/timers.ts';
import { makePerson, makeStaff, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let chief: Person;

const query = async (sql: string, params: unknown[] = []) =>
  (await backend.db.query<Record<string, unknown>>(sql, params)).rows;
const read = async (name: string, args = {}) => (await chief.client.rpc(name, args)).data;
/**
 * Oldest first and with repeats kept, so the expected lists also prove that no notice was sent
 * twice.
 */
const news = async () =>
  (await query('select type from notifications order by created_at')).map(({ type }) => type);

beforeAll(async () => {
  chief = await makeStaff(backend);
});
beforeEach(() => query('delete from notifications'));

it('knows from the function itself whether pushes get out, and tells staff of the change', async () => {
  const health = async () => {
    const [row] = await read('get_push_dispatch_health');
    return [row.job_exists, row.last_status, row.consecutive_failures];
  };
  // The clock has to move before the work runs, so that a job due each minute has its turn.
  const minute = async () => {
    backend.advance(60_000);
    await runTimedWork(backend);
  };
  // Before its first run the job exists but has no status, which is null and not a failure.
  expect(await health()).toEqual([true, null, 0]);
  await minute();
  expect(await health()).toEqual([true, 'succeeded', 0]);

  // A message that the push service does not take.
  await query(
    `with session as (insert into auth.sessions (user_id, created_at, updated_at) values ($1, now(), now()) returning id)
     insert into devices (id, account_id, session_id, push_token) select gen_random_uuid(), $1, id, 'phone' from session`,
    [chief.id],
  );
  await query(`select private.notify('WARNING', $1)`, [chief.id]);
  backend.outbox.failing = true;
  await minute();
  await minute();
  expect((await health()).slice(0, 2)).toEqual([true, 'failed']);
  backend.outbox.failing = false;
  // A refused message waits for its next try, so it is made due now instead of letting the clock
  // run until then.
  await query('update private.push_queue set next_try_at = now()');
  await minute();
  expect(await health()).toEqual([true, 'succeeded', 0]);

  // The function can't be reached.
  await query(`delete from notifications`);
  // The empty body makes each call succeed in SQL while nothing is reached, so the failure has to
  // be noticed from the function's silence.
  const calls = `create or replace function private.call_function(name text) returns void language sql as ''`;
  // Must be read before the replacement below. The result is a complete create or replace
  // statement, which can later be run as it stands to restore the function.
  const [original] = await query(
    `select pg_get_functiondef('private.call_function(text)'::regprocedure) as sql`,
  );
  await query(calls);
  for (let i = 0; i < 6; i++) await minute();
  // The count trails the minutes by one: six silent minutes give five failures, and one notice in
  // all.
  expect(await health()).toEqual([true, 'failed', 5]);
  expect(await news()).toEqual(['SYSTEM_PUSH_DOWN']);
  await query(original!.sql as string);
  await minute();
  await minute();
  expect(await news()).toEqual(['SYSTEM_PUSH_DOWN', 'SYSTEM_PUSH_RECOVERED']);

  // Comes last because the job isn't put back. Health must then report it as absent.
  await query(`delete from cron.job where jobname = 'notification-push-dispatch'`);
  expect((await health())[0]).toBe(false);
});

it('tells staff that e-mails have stopped, and keeps warnings until they leave', async () => {
  for (let i = 0; i < 3; i++) {
    const reader = await makePerson(backend);
    await query(
      `insert into private.emails (account_id, subject, body, urgent, created_at)
       values ($1, 'Alerte', 'Ton mot de passe a changé', true, now() - interval '4 days')`,
      [reader.id],
    );
  }
  backend.outbox.failing = true;
  await runTimedWork(backend);
  backend.outbox.failing = false;
  expect(await news()).toEqual(['SYSTEM_MAIL_DOWN']);
  // After days without mail one warning has its turn before the others.
  await query(`update private.emails set tries = 25, next_try_at = now() + interval '5 hours'`);
  // All three warnings were just put off by five hours, and this makes exactly one of them due.
  // The smallest id is found in text form and cast back to uuid for the comparison.
  await query(
    `update private.emails set next_try_at = now() where id = (select min(id::text)::uuid from private.emails)`,
  );
  await runTimedWork(backend);
  await runTimedWork(backend);
  // Only the due warning has left. The other two wait for their own time, although mail works
  // again.
  expect(await query('select from private.emails where sent_at is null')).toHaveLength(2);
  await query('update private.emails set next_try_at = now()');
  await runTimedWork(backend);
  // Even after 25 tries the warnings weren't given up: they leave as soon as they are due.
  expect(await query('select from private.emails where sent_at is null')).toEqual([]);
  // The watch takes its time as an argument, so it can look three minutes ahead without moving the
  // clock.
  await query(`select jobs.watch_emails(now() + interval '3 minutes')`);
  expect(await news()).toEqual(['SYSTEM_MAIL_DOWN', 'SYSTEM_MAIL_RECOVERED']);
});

it('sums up what devices report, and warns when three of them find the network bad', async () => {
  // Each report comes from a new person, whose id serves as the session, so three reports count as
  // three reporters. Each covers 10 requests taking 2000 ms together, an average of 200.
  const report = async (stalled: number, colo = 'BZV', platform = 'android') => {
    const person = await makePerson(backend, undefined, { session_id: undefined });
    await query(
      `insert into network_reports
        (session_id, platform, colo, route, req_total, req_stalled, req_slow, req_failed, max_ms, sum_ms)
       values ($1, $2, $3, 'rpc:get_feed', 10, $4, 1, 0, 900, 2000)`,
      [person.id, platform, colo, stalled],
    );
  };
  // Without any reports the sums and the average must be 0 and the lists empty, not null.
  const empty = await read('admin_get_network_health', { p_hours: 24 });
  expect(empty).toMatchObject({
    totals: { total: 0, avg_ms: 0, reporters: 0 },
    alert_state: { is_down: false, updated_at: null },
    by_colo: [],
    by_hour: [],
  });
  const watch = () => query(`select jobs.watch_network(now())`);
  await report(9);
  await report(9, 'UNK', 'web');
  await watch();
  expect(await news()).toEqual([]);
  // This reporter has no stalled requests, yet completes the three needed for a warning: 9 + 9 + 0
  // makes 18 stalled out of 30. The second watch must not repeat the notice.
  await report(0);
  await watch();
  await watch();
  expect(await news()).toEqual(['SYSTEM_NETWORK_DEGRADED']);
  expect(await read('admin_get_network_health', { p_hours: 1 })).toMatchObject({
    totals: { total: 30, stalled: 18, slow: 3, failed: 0, avg_ms: 200, max_ms: 900, reporters: 3 },
    alert_state: { is_down: true },
    by_colo: [
      { colo: 'BZV', total: 20, stalled: 9, avg_ms: 200, reporters: 2 },
      { colo: 'UNK', total: 10, stalled: 9 },
    ],
    by_platform: [
      { platform: 'android', total: 20 },
      { platform: 'web', total: 10 },
    ],
    top_routes: [{ route: 'rpc:get_feed', total: 30, max_ms: 900 }],
    by_hour: [{ total: 30 }],
  });
  // Silence is no recovery.
  await query(`select jobs.watch_network(now() + interval '1 hour')`);
  expect(await news()).toEqual(['SYSTEM_NETWORK_DEGRADED']);
  // Moves the two BZV reports an hour back, which leaves one recent report with 9 of 10 stalled. A
  // single bad reporter must not end the alarm either.
  await query(
    `update network_reports set received_at = now() - interval '1 hour' where colo = 'BZV'`,
  );
  await watch();
  expect(await news()).toEqual(['SYSTEM_NETWORK_DEGRADED']);
  // With 1 stalled request in 10 the network counts as recovered, though far fewer than three
  // reporters are recent.
  await query('update network_reports set req_stalled = 1');
  await watch();
  expect(await news()).toEqual(['SYSTEM_NETWORK_DEGRADED', 'SYSTEM_NETWORK_RECOVERED']);
});

it('counts accounts by where they were lately', async () => {
  const visit = async (...platforms: string[]) => {
    const person = await makePerson(backend);
    for (const platform of platforms) {
      await person.client.rpc('record_platform_presence', { p_platform: platform });
    }
    return person;
  };
  await visit('web');
  await visit('web', 'android');
  await visit('ios', 'android');
  // Eight days back falls outside the 7-day count but inside the 30-day one.
  const old = await visit('web');
  await query(
    `update platform_presence set last_seen_at = now() - interval '8 days' where account_id = $1`,
    [old.id],
  );
  const count = (days: number) => read('admin_get_platform_presence_summary', { p_days: days });
  // An account counts once in `total` but under each platform it used. The visits web, web with
  // android, and ios with android give one webOnly, one both and one appOnly, with android at 2.
  // The 30-day count adds the old web visitor.
  const week = { total: 3, webOnly: 1, appOnly: 1, both: 1, web: 2, android: 2, ios: 1 };
  expect(await count(7)).toEqual(week);
  expect(await count(30)).toEqual({ ...week, total: 4, webOnly: 2, web: 3 });
});
