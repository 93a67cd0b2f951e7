/*
 * Plays 40 random but repeatable courses of 14 events on the plans of a Page: asking, confirming,
 * giving, taking away and waiting. Around each event it adds up the money left in the paid plans
 * and compares the change with what that event should have brought or used up. It then checks that
 * the time left of each plan matches its money. The plans live in the database alone, so each step
 * reads them anew before and after.
 */
import { expect, it } from 'vitest';
import { makePage, makePerson } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

/* Whatever happens to a Page's plans, in whatever order: what was paid is there as time, or is given back. */

const backend = await testBackend();
const owner = await makePerson(backend);
const query = async <Row>(sql: string, params: unknown[]) =>
  (await backend.db.query<Row>(sql, params)).rows;

const PRICES = { PRO: 4950, BUSINESS: 15000, BRAND: 50000 };
type Tier = keyof typeof PRICES;
const MONTH_DAYS = 365.25 / 12;

/** The same numbers for the same seed. */
function chanceOf(seed: number) {
  let state = seed * 7919;
  return <T>(choices: readonly T[]): T => {
    for (let i = 0; i < 3; i++) state = (state * 1103515245 + 12345) % 2 ** 31;
    return choices[Math.floor((state / 2 ** 31) * choices.length)]!;
  };
}

/** The paid plans that run or wait, with the time and the money that is left of each. */
const paidPlans = (page: string) =>
  query<{ tier: Tier; runs: boolean; months: number; money: number }>(
    `select replace(plan_code, 'PAGE_', '') as tier, s.status = 'ACTIVE' as runs,
       extract(epoch from s.ends_at - coalesce(paused_at, now()))::float / 86400 / ${MONTH_DAYS} as months,
       (paid_ahead + paid_this_month * private.share_of(
         month.period_renews_at - coalesce(paused_at, now()), month.period_renews_at - month.period_began_at))::float as money
     from subscriptions s join scanner_credit_wallets w on w.page_id = s.subject_page_id,
       jsonb_populate_record(w, coalesce(paused_month, '{}')) month
     where s.subject_page_id = $1 and s.status in ('ACTIVE', 'PAUSED') and s.ends_at is not null`,
    [page],
  );

async function ask(page: string, tier: Tier) {
  const [payment] = await query<{ id: string }>(
    `insert into payments (account_id, page_id, idempotency_key, kind, item, quantity, amount, currency,
       payment_method, asked_at)
     values ($1, $2, gen_random_uuid(), 'PLAN', 'PAGE_' || $3::text, 1, $4, 'XAF', 'MOBILE_MONEY', now()) returning id`,
    [owner.id, page, tier, PRICES[tier]],
  );
  return { id: payment!.id, amount: PRICES[tier] };
}

/** How much of the money counts: none, where staff have to give it back. */
async function confirm({ id, amount }: { id: string; amount: number }) {
  await query(`select settle_payment($1, 'SUCCEEDED', $2)`, [id, amount]);
  // A payment that isn't found counts as not kept, and so as no gain.
  const [{ kept } = { kept: false }] = await query<{ kept: boolean }>(
    'select in_vain is null as kept from payments where id = $1',
    [id],
  );
  return kept ? amount : 0;
}

/**
 * Moves the stored dates back instead of the clock forward, which keeps the distances between
 * them. The dates inside the JSON of paused months need their own update. The jobs come last, as
 * they have to see all dates moved.
 */
async function passDays(page: string, days: number) {
  const shift = (table: string, owned: string, columns: string[]) =>
    query(
      `update ${table} set ${columns.map((name) => `${name} = ${name} - $2 * interval '1 day'`)}
       where ${owned} = $1`,
      [page, days],
    );
  const month = ['period_began_at', 'period_renews_at'];
  await shift('scanner_credit_wallets', 'page_id', month);
  await shift('payments', 'page_id', ['created_at', 'asked_at', 'settled_at']);
  const times = ['starts_at', 'ends_at', 'paused_at', 'created_at'];
  await shift('subscriptions', 'subject_page_id', times);
  const paused = month.map(
    (name) => `'${name}', (paused_month ->> '${name}')::timestamptz - $2 * interval '1 day'`,
  );
  await query(
    `update subscriptions set paused_month = paused_month || jsonb_build_object(${paused})
     where subject_page_id = $1`,
    [page, days],
  );
  await query('select jobs.end_plans(now()), jobs.renew_scan_credits(now())', []);
}

it.each(Array.from({ length: 40 }, (_, seed) => seed + 1))('course of events %i', async (seed) => {
  const pick = chanceOf(seed);
  const page = await makePage(backend, owner);
  const open: Awaited<ReturnType<typeof ask>>[] = [];
  const story: string[] = [];
  const give = (tier: string) => query('select private.give_plan(null, $1, $2)', [page, tier]);

  for (let step = 0; step < 14; step++) {
    const before = await paidPlans(page);
    const running = before.find(({ runs }) => runs);
    const tier = pick(['PRO', 'BUSINESS', 'BRAND'] as const);
    // Repeated names are weights: 3 of 8 draws confirm and 2 ask, so that enough plans are really
    // paid.
    const event = pick(['ask', 'ask', 'confirm', 'confirm', 'confirm', 'give', 'take', 'wait']);
    const days = pick([1, 5, 20]);
    let gained = 0;
    // Months differ by some days, and so does what a day of them costs.
    let tolerance = 5;
    story.push(`${event} ${event === 'wait' ? days : tier}`);
    if (event === 'ask') open.push(await ask(page, tier));
    else if (event === 'confirm' && open.length > 0) {
      // Takes out any open payment, not the oldest, so confirmations also arrive out of order.
      gained = await confirm(open.splice(open.indexOf(pick(open)), 1)[0]!);
    } else if (event === 'give') await give(tier);
    // Staff are asked before they end a paid one.
    else if (event === 'take' && !running) await give('FREE');
    else if (event === 'wait') {
      await passDays(page, days);
      if (running) {
        // Only the running plan uses up money, and no more than it has left. Five days of Pro cost
        // 4950 * 5 / 30.4375, about 813, and the tolerance grows by 495 to 500.
        gained = -Math.min(running.money, (PRICES[running.tier] * days) / MONTH_DAYS);
        tolerance += PRICES[running.tier] * days * 0.02;
      }
    }
    const after = await paidPlans(page);
    const sum = (plans: typeof after) => plans.reduce((total, { money }) => total + money, 0);
    expect(Math.abs(sum(after) - sum(before) - gained), story.join(', ')).toBeLessThan(tolerance);
    for (const { tier, months, money } of after) {
      // Money divided by the monthly price gives the months it should last. The margin widens with
      // the time left: 0.22 for two months.
      const off = Math.abs(months - money / PRICES[tier]);
      expect(off, story.join(', ')).toBeLessThan(0.12 + 0.05 * months);
    }
  }
});
