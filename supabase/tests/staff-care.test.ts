import { beforeEach, expect, it } from 'vitest';
import { makePage, makePerson, makeStaff, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
const staff = await makeStaff(backend);
let awa: Person;
let page: string;

const query = async <Row = Record<string, unknown>>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

beforeEach(async () => {
  awa = await makePerson(backend);
  page = await makePage(backend, awa);
});

async function call<Reply>(procedure: string, args: object): Promise<Reply> {
  const { data, error } = await staff.client.rpc(procedure, args);
  if (error) throw new Error(error.message);
  return data;
}

it('a plan given by hand counts like a bought one, has no end, and stands in the history', async () => {
  const give = (p_tier: string) =>
    call('admin_set_profile_subscription_tier', { p_account_id: awa.id, p_tier });
  await give('PREMIUM');
  await give('PREMIUM');
  const state = () =>
    query(
      `select a.subscription_tier, w.period_balance > 0 as credits, s.plan_code, s.status, s.ends_at
       from accounts a join scanner_credit_wallets w on w.account_id = a.id
         join subscriptions s on s.subject_account_id = a.id where a.id = $1`,
      [awa.id],
    );
  const plan = { subscription_tier: 'PREMIUM', credits: true, plan_code: 'PROFILE_PREMIUM' };
  expect(await state()).toEqual([{ ...plan, status: 'ACTIVE', ends_at: null }]);
  await give('FREE');
  expect(await state()).toMatchObject([{ subscription_tier: 'FREE', status: 'CANCELLED' }]);
  // Who of the staff it was is nobody's business.
  expect(
    await act(backend, awa, 'select type, actor_account_id from notifications order by type'),
  ).toEqual([
    { type: 'PROFILE_PREMIUM_ACTIVATED', actor_account_id: null },
    { type: 'PROFILE_PREMIUM_DEACTIVATED', actor_account_id: null },
  ]);
  await expect(give('BRAND')).rejects.toThrow('ERR-ADMIN-090');
  await call('admin_set_page_subscription_tier', { p_page_id: page, p_tier: 'BRAND' });
  expect(await call('admin_get_page', { p_page_id: page })).toMatchObject([
    { subscription_tier: 'BRAND', owner_account_id: awa.id },
  ]);
});

it('staff undo no plan and no segment that a colleague chose meanwhile', async () => {
  const target = { p_target_type: 'page', p_target_id: page };
  const choose = (p_tier: string, p_segment: string, p_seen: string[]) => [
    () => call('admin_set_page_subscription_tier', { p_page_id: page, p_tier, p_seen: p_seen[0] }),
    () => call('admin_set_commercial_segment', { ...target, p_segment, p_seen: p_seen[1] }),
  ];
  for (const first of choose('PRO', 'PROSPECT', ['FREE', 'NONE'])) {
    await first();
    // The same once more is no other choice: its answer was lost.
    await first();
  }
  for (const blind of choose('BRAND', 'HIGH_POTENTIAL', ['FREE', 'NONE']))
    await expect(blind()).rejects.toThrow('ERR-SETTING-005');
  for (const knowing of choose('FREE', 'NONE', ['PRO', 'PROSPECT'])) await knowing();
});

it('staff find the plans that were asked of them, and give them for a month', async () => {
  let asked = 0;
  const ask = (item: string, owner: object, awaits = true) =>
    query(
      `insert into payments (account_id, page_id, idempotency_key, kind, item, quantity, amount, currency, payment_method, awaits_staff, created_at)
       values ($1, $2, gen_random_uuid(), 'PLAN', $3, 1, 2000, 'XAF', 'MOBILE_MONEY', $4, now() - interval '1 hour' + make_interval(mins => $5))`,
      // Each at a time of its own, as their order is looked at.
      [awa.id, ...Object.values(owner), item, awaits, asked++],
    );
  const waiting = async () =>
    (await call<{ reason: string; plan: string }[]>('admin_list_payments_to_check', {}))
      .filter(({ reason }) => reason === 'payment.awaits_staff')
      .map(({ plan }) => plan);
  await ask('PROFILE_PREMIUM', { page: null });
  await ask('PAGE_PRO', { page });
  await ask('PAGE_BRAND', { page });
  await ask('PAGE_BUSINESS', { page }, false);
  expect(await waiting()).toEqual(['PROFILE_PREMIUM', 'PAGE_PRO', 'PAGE_BRAND']);
  // For as long as its owner means to delete their account, nothing is sold to the Page.
  const leaves = (at: Date | null) =>
    query('update accounts set deletion_requested_at = $2 where id = $1', [awa.id, at]);
  await leaves(new Date());
  expect(await waiting()).toEqual(['PROFILE_PREMIUM']);
  await leaves(null);
  const give = () => call('admin_set_page_subscription_tier', { p_page_id: page, p_tier: 'PRO' });
  const lasts = async () =>
    (
      await query<{ days: number }>(
        `select extract(day from ends_at - now())::int as days from subscriptions where subject_page_id = $1 and status = 'ACTIVE'`,
        [page],
      )
    )[0]!.days;
  await give();
  await give();
  expect(await lasts()).toBeLessThan(32);
  // The other plan was asked for instead, and is no question any more.
  expect(await waiting()).toEqual(['PROFILE_PREMIUM']);
  // To go on with the plan one has is asked of them, too.
  await ask('PAGE_PRO', { page });
  await give();
  expect(await lasts()).toBeGreaterThan(55);
});

it('a plan asked of staff is given from their list once, however old the list is', async () => {
  const [request] = await query<{ id: string }>(
    `insert into payments (account_id, page_id, idempotency_key, kind, item, quantity, amount, currency, payment_method, awaits_staff)
     values ($1, $2, gen_random_uuid(), 'PLAN', 'PAGE_BRAND', 1, 50000, 'XAF', 'CARD', true) returning id`,
    [awa.id, page],
  );
  const give = () => call('admin_give_asked_plan', { p_payment_id: request!.id });
  await give();
  await call('admin_set_page_subscription_tier', { p_page_id: page, p_tier: 'PRO' });
  await expect(give()).rejects.toThrow('ERR-PAY-023');
});

it('gives scans that the scanner takes, and tells by the chosen ways', async () => {
  const gift = { p_page_id: null, p_action: 'SKIN_ANALYSIS', p_quality: 'GO_PLUS', p_count: 2 };
  const give = (more: object) =>
    call<{ emailQueued: boolean; expiresAt: string }>('admin_grant_scan_passes', {
      ...gift,
      p_account_id: awa.id,
      p_channel: 'BOTH',
      ...more,
    });
  expect((await give({})).emailQueued).toBe(true);
  const told = await act(backend, awa, 'select type, body_i18n from notifications');
  const values = { action: 'SKIN_ANALYSIS', quality: 'GO_PLUS', count: 2, days: 30 };
  expect(told).toEqual([{ type: 'SCAN_GIFTED', body_i18n: values }]);
  const passes = await act(
    backend,
    awa,
    `select id from scanner_scan_passes where status = 'AVAILABLE'`,
  );
  expect(passes).toHaveLength(2);
  await query(`select private.use_scan_pass($1, $2, null, 'SKIN_ANALYSIS', 'GO_PLUS')`, [
    passes[0]!.id,
    awa.id,
  ]);
  await query(`update scanner_scan_passes set expires_at = now() where id = $1`, [passes[1]!.id]);
  // Sent again after a lost answer, a gift is given once.
  const again = { p_gift_id: crypto.randomUUID(), p_quality: 'GO' };
  const [once, twice] = [await give(again), await give(again)];
  expect(twice).toEqual(once);
  const given = `delete from scanner_scan_passes where quality = 'GO' returning id`;
  expect(await query(given)).toHaveLength(2);

  const { items } = await call<{ items: { status: string }[] }>('admin_list_scan_gifts', {
    p_account_id: awa.id,
    p_page_id: null,
  });
  expect(items.map(({ status }) => status).sort()).toEqual(['CONSUMED', 'EXPIRED']);

  await query(`update auth.users set email_confirmed_at = null where id = $1`, [awa.id]);
  const toPage = { p_account_id: null, p_page_id: page, p_channel: 'EMAIL' };
  expect((await give(toPage)).emailQueued).toBe(false);
  for (const [wrong, code] of [
    [{ p_action: 'X' }, 'ERR-GIFT-002'],
    [{ p_count: 11 }, 'ERR-GIFT-004'],
    [{ p_page_id: page }, 'ERR-GIFT-007'],
    [{ p_account_id: crypto.randomUUID() }, 'ERR-GIFT-006'],
  ] as const) {
    await expect(give(wrong)).rejects.toThrow(code);
  }
});

it('keeps what sales note to the staff', async () => {
  const target = { p_target_type: 'account', p_target_id: awa.id };
  const read = () => call('admin_get_commercial_segment', target);
  for (const segment of ['PROSPECT', 'CONFIRMED_BUYER', 'NONE']) {
    await call('admin_set_commercial_segment', { ...target, p_segment: segment });
    expect(await read()).toEqual({ allowed: true, segment });
    expect(await act(backend, awa, 'select from commercial_segments')).toEqual([]);
  }
  await expect(
    call('admin_set_commercial_segment', {
      ...target,
      p_target_type: 'page',
      p_segment: 'PROSPECT',
    }),
  ).rejects.toThrow('ERR-SEGMENT-003');
});
