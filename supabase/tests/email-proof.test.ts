import { expect, it } from 'vitest';
import { startWithPeople } from '../../local/auth/people.fixture.ts';
import { clientOf } from '../../tests/backend.ts';
import { makeStaff } from '../../tests/person.ts';

const people = await startWithPeople();
const { backend } = people;
const chief = await makeStaff(backend);

const query = async (sql: string, params: unknown[] = []) =>
  (await backend.db.query<Record<string, unknown>>(sql, params)).rows;

/** An hour of a coming day in Brazzaville. */
const MOMENT = `date_trunc('day', now() at time zone 'Africa/Brazzaville') at time zone 'Africa/Brazzaville'
  + make_interval(days => $1, hours => $2)`;

/** Some day's round of the timed work, at four or another hour. */
const runDay = (day: number, hour = 4) =>
  query(`select jobs.ask_for_email_proofs(${MOMENT})`, [day, hour]);

/** The reminders that wait leave on this day. */
async function sendReminders(day: number) {
  await query('select take_emails(1000)');
  await query(
    `update accounts set email_reverification_notified_at = ${MOMENT}
     where email_reverification_notified_at < now() + interval '1 minute'`,
    [day, 4],
  );
}

async function join() {
  const person = await people.signUp();
  await query(`update accounts set status = 'ACTIVE' where id = $1`, [person.id]);
  const state = async () => {
    const [row] = await query(
      `select status, email_reverification_notified_at is not null as asked,
        (select array_agg(type order by created_at, type) from notifications where account_id = a.id) as news
       from accounts a where id = $1`,
      [person.id],
    );
    return row;
  };
  return { ...person, state };
}

const listed = async (status: string) => {
  const { data } = await chief.client.rpc('admin_search_email_integrity_accounts', {
    p_status: status,
  });
  return data.map(({ id }: { id: string }) => id);
};

it('asks for a proof, locks after the days of grace, and opens by the code', async () => {
  const ana = await join();
  await query('update accounts set email_last_verified_at = now() where id = $1', [chief.id]);
  await runDay(170);
  await runDay(185, 12);
  expect(await ana.state()).toEqual({ status: 'ACTIVE', asked: false, news: null });
  await runDay(185);
  await sendReminders(185);
  await runDay(198);
  const asked = { status: 'ACTIVE', asked: true, news: ['EMAIL_REVERIFICATION_REQUIRED'] };
  expect(await ana.state()).toEqual(asked);
  expect([await listed('PENDING'), await listed('LOCKED')]).toEqual([
    expect.arrayContaining([ana.id]),
    [],
  ]);

  await query(`update accounts set status = 'SUSPENDED' where id = $1`, [chief.id]);
  await runDay(200);
  await query(`update accounts set status = 'ACTIVE' where id = $1`, [chief.id]);
  expect(await ana.state()).toMatchObject({
    status: 'EMAIL_UNVERIFIED_LOCKED',
    news: ['EMAIL_REVERIFICATION_REQUIRED', 'EMAIL_VERIFICATION_LOCKED'],
  });
  expect(await listed('LOCKED')).toEqual([ana.id]);
  const { data } = await chief.client.rpc('admin_email_integrity_summary');
  expect(data).toEqual({ locked: 1, pending: 1 });

  backend.advance(61_000);
  const reader = clientOf(backend);
  await reader.auth.signInWithOtp({ email: ana.email });
  await reader.auth.verifyOtp({
    email: ana.email,
    token: people.codeTo(ana.email),
    type: 'email',
  });
  expect((await reader.rpc('confirm_email_liveness')).error).toBeNull();
  expect(await ana.state()).toMatchObject({ status: 'ONBOARDING', asked: false });
});

it('a new address is a proof, and so is more time that staff give', async () => {
  const [moved, waiting] = [await join(), await join()];
  await runDay(185);
  const email = people.newEmail();
  await moved.client.auth.updateUser({ email });
  await moved.client.auth.verifyOtp({ email, token: people.codeTo(email), type: 'email_change' });
  expect(await moved.state()).toMatchObject({ asked: false });

  await query(
    `update platform_settings set value = 300 where key = 'EMAIL_REVERIFICATION_INTERVAL_DAYS'`,
  );
  await runDay(200);
  expect(await waiting.state()).toMatchObject({ status: 'ACTIVE', asked: false });
  await query(
    `update platform_settings set value = 7 where key = 'EMAIL_REVERIFICATION_GRACE_DAYS'`,
  );
  await runDay(301);
  await sendReminders(301);
  await runDay(307);
  expect(await waiting.state()).toMatchObject({ status: 'ACTIVE', asked: true });
  await runDay(308);
  expect(await waiting.state()).toMatchObject({ status: 'EMAIL_UNVERIFIED_LOCKED' });
});

it('reminds by e-mail, too, and gives their days to who could not get in meanwhile', async () => {
  await query(
    `update platform_settings set value = default_value where section = 'EMAIL_INTEGRITY'`,
  );
  const kept = await join();
  await runDay(185);
  expect(
    await query('select subject, can_wait from private.emails where account_id = $1', [kept.id]),
  ).toEqual([{ subject: 'Confirme ton adresse e-mail', can_wait: true }]);
  await sendReminders(185);
  await query(`update accounts set status_changed_at = now() + interval '198 days' where id = $1`, [
    kept.id,
  ]);
  await runDay(200);
  expect(await kept.state()).toMatchObject({ status: 'ACTIVE', asked: true });
  await runDay(213);
  expect(await kept.state()).toMatchObject({ status: 'EMAIL_UNVERIFIED_LOCKED' });
});

it('locks nobody whose reminder has not left, and asks no more people than can be reminded', async () => {
  await query('delete from private.emails');
  await query(`update platform_settings set value = 1 where key = 'EMAIL_DAILY_SEND_CAP'`);
  const together = [await join(), await join()];
  const states = async () => {
    const found = await Promise.all(together.map(({ state }) => state()));
    return found.map((state) => `${state!.status} ${state!.asked}`).sort();
  };
  await query('update accounts set email_last_verified_at = now() where id = $1', [chief.id]);
  await query(`update accounts set status = 'SUSPENDED' where id <> all ($1)`, [
    together.map(({ id }) => id),
  ]);
  await runDay(185);
  // The mail service takes nothing for days.
  await query('update private.emails set tries = 20');
  await query(`select jobs.send_emails(now() + interval '4 days')`);
  await runDay(230);
  expect(await states()).toEqual(['ACTIVE false', 'ACTIVE true']);
  await sendReminders(230);
  await runDay(243);
  expect(await states()).toEqual(['ACTIVE true', 'ACTIVE true']);
  await runDay(244);
  expect(await states()).toEqual(['ACTIVE true', 'EMAIL_UNVERIFIED_LOCKED true']);
});
