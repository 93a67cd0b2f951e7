/*
 * Follows money from the request for a payment to what it buys: plans, credits, scan passes and
 * questions for the assistant. `plan`, `credits`, `scan` and `questions` ask as a person would,
 * and `settle` then reports the outcome as the backend does; nothing is granted before that.
 * `tierOf`, `subscriptionsOf` and `balanceOf` read the result for an account or a Page alike. Time
 * is moved by giving jobs a later moment or by shifting stored dates. Each test has new people and
 * a new Page, but prices and packs are shared and must be put back.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let owner: Person;
let viewer: Person;
let stranger: Person;
let page: string;

beforeEach(async () => {
  // `owner` has the Page and `viewer` is in its team; `stranger` belongs to nothing until a test
  // says so.
  [owner, viewer, stranger] = (await Promise.all(
    Array.from({ length: 3 }, () => makePerson(backend)),
  )) as [Person, Person, Person];
  page = await makePage(backend, owner);
  await joinTeam(backend, page, viewer, 'VIEWER');
});

/**
 * Runs without a caller, so it can do what people are refused, such as settling payments and
 * giving plans.
 */
const query = async <Row = Record<string, unknown>>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

interface Payment {
  id: string;
  amount: number;
  status: string;
}

interface Purchase {
  /**
   * Left out or null, the buyers pay for themselves; an id makes it a purchase for that Page.
   */
  page?: string | null;
  /**
   * Two requests with the same key are one payment. Left out, each request gets a key of its own.
   */
  key?: string;
  method?: string;
  /** What its buyer was shown; by itself today's price. */
  seen?: object;
  /**
   * Read by `plan` alone; the other requests take no notice of it.
   */
  byHand?: boolean;
}

/** Asks for a payment as the app does, with the wanted things first. */
const request =
  (procedure: string, shape: (wanted: string[]) => string) =>
  async (by: Person, wanted: string[], options: Purchase = {}): Promise<Payment> => {
    // A fresh key by default, so that requests are told apart unless a test repeats a key on
    // purpose.
    const { page = null, key = crypto.randomUUID(), method = 'MOBILE_MONEY' } = options;
    // Looks up today's price by item, and by quality where the item has one. An unknown item has
    // no offer; the request is sent all the same, so that the procedure's own refusal is what gets
    // tested.
    const [offer] = await query<{ amount: number }>(
      'select amount from private.offers where item = $1 and (quality is null or $2::text is null or quality = $2)',
      [wanted[0], wanted[1] ?? null],
    );
    // `shape` writes the arguments that belong to one procedure, and the four that all of them
    // share follow by name.
    const [payment] = await act<Payment>(
      backend,
      by,
      `select * from ${procedure}(${shape(wanted)}, p_page_id => $1, p_idempotency_key => $2, p_payment_method => $3,
         p_seen => $4)`,
      [page, key, method, options.seen ?? { amount: offer?.amount }],
    );
    return payment!;
  };

/**
 * The scope is used twice: as it stands for `p_for`, and in capitals as the start of a plan's
 * code.
 */
const scopeOf = ({ page }: Purchase) => (page ? 'page' : 'profile');
/**
 * The wanted item is put together for the price lookup: PRO with a Page is `PAGE_PRO`, PREMIUM
 * without one is `PROFILE_PREMIUM`.
 */
const plan = (by: Person, tier: string, options: Purchase = {}) =>
  request(
    'request_subscription_payment',
    () =>
      `p_for => '${scopeOf(options)}', p_tier => '${tier}', p_by_hand => ${options.byHand === true}`,
  )(by, [`${scopeOf(options).toUpperCase()}_${tier}`], options);
const credits = (by: Person, pack: string, options: Purchase = {}) =>
  request(
    'request_scanner_credit_purchase',
    () => `p_for => '${scopeOf(options)}', p_pack_code => '${pack}'`,
  )(by, [pack], options);
/**
 * The quality is part of what is wanted, because the price of a scan depends on it.
 */
const scan = request(
  'request_scan_pass_payment',
  ([action, quality]) => `p_action => '${action}', p_quality => '${quality}'`,
);
const questions = request('request_assistant_pack_payment', ([pack]) => `p_pack_code => '${pack}'`);

/**
 * Reports an outcome for a payment, by default success with the full amount, and gives the status
 * that the payment has afterwards. That can differ from the one reported: too little money ends as
 * FAILED.
 */
const settle = async ({ id, amount }: Payment, status = 'SUCCEEDED', paid = amount) =>
  (
    await query<{ status: string }>('select settle_payment($1, $2, $3) as status', [
      id,
      status,
      paid,
    ])
  )[0]!.status;

/**
 * Takes the id of an account or of a Page; whichever table knows it gives the one row.
 */
const tierOf = async (id: string) =>
  (
    await query<{ tier: string }>(
      `select subscription_tier as tier from accounts where id = $1
       union all select subscription_tier from pages where id = $1`,
      [id],
    )
  )[0]!.tier;

/**
 * Oldest first, with the days left rounded. `days` is null for a plan without an end.
 */
const subscriptionsOf = (id: string) =>
  query(
    `select plan_code, status, round(extract(epoch from ends_at - now()) / 86400)::int as days
     from subscriptions where $1 in (subject_account_id, subject_page_id) order by created_at`,
    [id],
  );

/**
 * Plan credits and bought ones together. It needs a wallet to exist and throws without one.
 */
const balanceOf = async (id: string) =>
  (
    await query<{ balance: number }>(
      'select balance from scanner_credit_wallets where $1 in (account_id, page_id)',
      [id],
    )
  )[0]!.balance;

/** What staff read about a payment. */
const notedOf = ({ id }: Payment) =>
  query('select action, details from private.audit_log where target_id = $1', [id]);

describe('asking for a payment', () => {
  it('costs what we charge', async () => {
    expect(await plan(owner, 'PREMIUM')).toMatchObject({ amount: 2000, status: 'PENDING' });
    expect(await plan(owner, 'PRO', { page })).toMatchObject({ amount: 4950 });
    expect(await scan(owner, ['SKIN_ANALYSIS', 'GO'])).toMatchObject({ amount: 300 });
    expect(await questions(owner, ['QUESTIONS_10'])).toMatchObject({ amount: 500 });
  });

  it('at another price than the buyer was shown is refused, and for less of it', async () => {
    // Credits can't be bought without a plan, so one has to run before the pack is asked for.
    await settle(await plan(owner, 'PREMIUM'));
    // What the buyer was shown: a scan at 300, and ten credits for 1500.
    const [amount, pack] = [{ amount: 300 }, { amount: 1500, quantity: 10 }];
    await query('update scanner_pay_per_use_prices set price_amount = 2500');
    await query(`update scanner_credit_packs set credits = 5 where code = 'CREDITS_10'`);
    // Refused are an old price, no price at all, and a pack that costs the same but now holds 5
    // credits instead of 10.
    for (const asking of [
      scan(owner, ['SKIN_ANALYSIS', 'GO'], { seen: amount }),
      scan(owner, ['SKIN_ANALYSIS', 'GO'], { seen: {} }),
      credits(owner, 'CREDITS_10', { seen: pack }),
    ]) {
      await expect(asking).rejects.toThrow('ERR-PAY-021');
    }
    // Put back for the tests that follow, and to show that the very same `seen` is accepted once
    // it is true again.
    await query('update scanner_pay_per_use_prices set price_amount = 300');
    await query(`update scanner_credit_packs set credits = 10 where code = 'CREDITS_10'`);
    expect(await scan(owner, ['SKIN_ANALYSIS', 'GO'], { seen: amount })).toMatchObject(amount);
    expect(await credits(owner, 'CREDITS_10', { seen: pack })).toMatchObject(pack);
  });

  it('again with the same key gives the same payment, but for nothing else', async () => {
    const key = crypto.randomUUID();
    const { id } = await scan(owner, ['SKIN_ANALYSIS', 'GO'], { key });
    expect(await scan(owner, ['SKIN_ANALYSIS', 'GO'], { key })).toMatchObject({ id });
    // A key stands for one purchase. Using it for another quality or another product is refused,
    // rather than answered with a payment for something else.
    await expect(scan(owner, ['SKIN_ANALYSIS', 'GO_DEEP'], { key })).rejects.toThrow(
      'ERR-CREDIT-011',
    );
    await expect(plan(owner, 'PREMIUM', { key })).rejects.toThrow('ERR-CREDIT-011');
    // Keys belong to their buyer: the same one from another person makes a new payment.
    expect((await scan(stranger, ['SKIN_ANALYSIS', 'GO'], { key })).id).not.toBe(id);
  });

  // Both kinds wait for staff. Each call below has a new key, so it is the wanted plan that makes
  // two requests one, and not the key.
  it.each([
    ['by card', { method: 'CARD' }],
    ['where no operator can be asked', { byHand: true }],
  ])('%s is one request for one thing, until staff have seen to it', async (_, card) => {
    const { id } = await plan(owner, 'PRO', { ...card, page });
    expect(await plan(owner, 'PRO', { ...card, page })).toMatchObject({ id });
    expect((await plan(owner, 'BUSINESS', { ...card, page })).id).not.toBe(id);
    // Once the request is no longer pending, asking again opens a new one.
    await query(`update payments set status = 'CANCELLED' where id = $1`, [id]);
    expect((await plan(owner, 'PRO', { ...card, page })).id).not.toBe(id);
  });

  describe('of staff', () => {
    // The requests of this Page that staff still have to see to, cheapest first.
    const asked = async () =>
      (
        await query<{ item: string }>(
          `select item from payments where page_id = $1 and awaits_staff and status = 'PENDING' order by amount`,
          [page],
        )
      ).map(({ item }) => item);

    it('for a better plan outlasts one more month of the one that runs, but no other plan', async () => {
      await settle(await plan(owner, 'BUSINESS', { page }));
      // Asked by hand while BUSINESS runs. Another month of BUSINESS settles the matter for PRO
      // and BUSINESS but leaves BRAND, which is better; going over to PRO then closes that one
      // too.
      for (const tier of ['PRO', 'BUSINESS', 'BRAND'])
        await plan(owner, tier, { page, byHand: true });
      await settle(await plan(owner, 'BUSINESS', { page }));
      expect(await asked()).toEqual(['PAGE_BRAND']);
      await settle(await plan(owner, 'PRO', { page }));
      expect(await asked()).toEqual([]);
    });

    it('ends when its asker leaves the team', async () => {
      await joinTeam(backend, page, stranger, 'ADMIN');
      await plan(stranger, 'BRAND', { page, byHand: true });
      await plan(owner, 'PRO', { page, byHand: true });
      const leave = 'delete from page_members where page_id = $1 and account_id = $2';
      // Done as the owner, through the table itself. The request of the one who left goes, and the
      // owner's own stays.
      await act(backend, owner, leave, [page, stranger.id]);
      expect(await asked()).toEqual(['PAGE_PRO']);
    });
  });

  // Each request is a function, because the people and the Page don't exist yet when this table is
  // read; they are made before each test.
  it.each<[string, () => Promise<unknown>, string]>([
    ['a plan of the other kind', () => plan(owner, 'PRO'), 'ERR-PAY-008'],
    ['no plan', () => plan(owner, ''), 'ERR-PAY-008'],
    ['an unknown pack', () => questions(owner, ['NOTHING']), 'ERR-ASSIST-035'],
    ['an unknown level', () => scan(owner, ['SKIN_ANALYSIS', 'GO_FAR']), 'ERR-SCANPASS-004'],
    ['credits without a plan', () => credits(owner, 'CREDITS_10'), 'ERR-CREDIT-016'],
    [
      'a scan by card',
      () => scan(owner, ['SKIN_ANALYSIS', 'GO'], { method: 'CARD' }),
      'ERR-PAY-019',
    ],
    [
      'credits by card',
      async () => {
        // With a plan running, the card is the only thing left to refuse. Without one the error
        // would be about the missing plan.
        await settle(await plan(owner, 'PREMIUM'));
        await credits(owner, 'CREDITS_10', { method: 'CARD' });
      },
      'ERR-PAY-019',
    ],
    ['another’s Page', () => scan(stranger, ['SKIN_ANALYSIS', 'GO'], { page }), 'ERR-PAY-007'],
    ['a plan by a mere viewer', () => plan(viewer, 'PRO', { page }), 'ERR-PAY-007'],
    [
      'a plan by a moderator',
      async () => {
        await joinTeam(backend, page, stranger, 'MODERATOR');
        await plan(stranger, 'PRO', { page });
      },
      'ERR-PAY-007',
    ],
    [
      'a plan by a moderator who asked for it as an admin',
      async () => {
        // Whoever asks may lose the role before paying, so the right is checked again when the
        // payment begins and not only when it is requested.
        await joinTeam(backend, page, stranger, 'ADMIN');
        const { id } = await plan(stranger, 'PRO', { page });
        await query(`update page_members set role = 'MODERATOR' where account_id = $1`, [
          stranger.id,
        ]);
        const phone = `'FLEUVE_CG', 'CG', '+242066123456'`;
        await act(backend, stranger, `select begin_payment($1, ${phone})`, [id]);
      },
      'ERR-PAY-007',
    ],
    [
      'a Page that goes with its owner’s account',
      async () => {
        // An admin may buy for the Page, so this refusal comes from the owner's account, whose
        // deletion was requested.
        await joinTeam(backend, page, stranger, 'ADMIN');
        await query('update accounts set deletion_requested_at = now() where id = $1', [owner.id]);
        await plan(stranger, 'PRO', { page });
      },
      'ERR-PAY-024',
    ],
  ])('is refused for %s', async (_, asking, code) => {
    await expect(asking()).rejects.toThrow(code);
  });

  it('for another plan tells first what becomes of the one that runs', async () => {
    const change = async (tier: string, by = owner) =>
      act(backend, by, 'select * from get_plan_change($1, $2)', [tier, page]);
    const give = (tier: string) => query('select private.give_plan(null, $1, $2)', [page, tier]);
    // No rows mean that nothing would be lost: here no plan runs yet, and further down the plan
    // asked about is the one that runs.
    expect(await change('PRO')).toEqual([]);
    await settle(await plan(owner, 'BRAND', { page }));
    expect(await change('BRAND')).toEqual([]);
    const paid = { tier: 'BRAND', ends_at: expect.any(Date) };
    // What was paid for a month of BRAND lasts 30 × 50000 / 4950, about 303 days, at the price of
    // PRO. The precision of -2 allows for less than 50 days of difference.
    const days = expect.closeTo((30 * 50000) / 4950, -2);
    expect(await change('PRO')).toEqual([{ ...paid, days_kept: days }]);
    // Somebody from outside the Page learns nothing about its plan, not even by an error.
    expect(await change('PRO', stranger)).toEqual([]);
    // All 300 credits of the month are used, so nothing of it is left to turn into days of PRO.
    await query('select private.spend_scan_credits(null, $1, 300)', [page]);
    expect(await change('PRO')).toEqual([{ ...paid, days_kept: 0 }]);
    await give('BUSINESS');
    // A plan given by staff has no end.
    expect(await change('PRO')).toMatchObject([{ tier: 'BUSINESS', ends_at: null }]);

    // Somebody else of the Page chose another one meanwhile.
    const asking = (replaces: string | null) =>
      plan(owner, 'PRO', { page, seen: { amount: 4950, replaces } });
    // `replaces` must name the plan that runs now, which is BUSINESS. Neither "none" nor the
    // earlier BRAND will do, though the price is right.
    for (const former of [null, 'BRAND'])
      await expect(asking(former)).rejects.toThrow('ERR-PAY-021');
    expect(await asking('BUSINESS')).toMatchObject({ status: 'PENDING' });
  });

  it('that ends a plan is refused when that was paid for another month meanwhile', async () => {
    await settle(await plan(owner, 'BRAND', { page }));
    const asking = async () => {
      // Shapes the answer of `get_plan_change` into what a buyer would have been shown, with the
      // end of the running plan included.
      const told = `select 4950 as amount, tier as replaces, ends_at as replaces_until from get_plan_change('PRO', $1)`;
      const [seen] = await act(backend, owner, told, [page]);
      // Returns the request unsent, so that what the buyer saw can grow old before it is used.
      return () => plan(owner, 'PRO', { page, seen });
    };
    const old = await asking();
    // The same plan runs on, but its end has moved by a month. The end is what tells the old view
    // from the new one.
    await settle(await plan(owner, 'BRAND', { page }));
    await expect(old()).rejects.toThrow('ERR-PAY-021');
    await (await asking())();
  });

  it('is refused for a plan that has no end', async () => {
    // Started without an amount, the plan has no end, and another month could add nothing to it.
    await query(`select private.start_plan($1, null, 'PROFILE_PREMIUM')`, [owner.id]);
    await expect(plan(owner, 'PREMIUM')).rejects.toThrow('ERR-PAY-020');
  });

  it('is refused to somebody who asks without end', async () => {
    // Ten open payments are let through and the eleventh is refused. Each has its own key, so none
    // of them is a repeat.
    for (let i = 0; i < 10; i++) await scan(owner, ['SKIN_ANALYSIS', 'GO']);
    await expect(scan(owner, ['SKIN_ANALYSIS', 'GO'])).rejects.toThrow('ERR-PAY-009');
  });
});

describe('a confirmed payment', () => {
  it('starts a plan, tells its owner and brings its credits, once', async () => {
    const payment = await plan(owner, 'PREMIUM');
    expect(await settle(payment)).toBe('SUCCEEDED');
    // The same news may come twice, or be contradicted later. Neither changes the payment or
    // grants anything again: the balance stays at 30 and not 60, with one subscription and one
    // notification.
    expect(await settle(payment)).toBe('SUCCEEDED');
    expect(await settle(payment, 'FAILED')).toBe('SUCCEEDED');
    expect(await tierOf(owner.id)).toBe('PREMIUM');
    expect(await balanceOf(owner.id)).toBe(30);
    // A calendar month has 28 to 31 days. The precision of -1 allows for less than 5 days of
    // difference.
    expect(await subscriptionsOf(owner.id)).toEqual([
      { plan_code: 'PROFILE_PREMIUM', status: 'ACTIVE', days: expect.closeTo(30, -1) },
    ]);
    expect(await query('select type from notifications where account_id = $1', [owner.id])).toEqual(
      [{ type: 'PROFILE_PREMIUM_ACTIVATED' }],
    );
  });

  it('adds a month to the plan one has, and replaces another by what was left of it', async () => {
    await settle(await plan(owner, 'PRO', { page }));
    // The second month is added to the same subscription, so there is one row of about 61 days and
    // not two rows.
    await settle(await plan(owner, 'PRO', { page }));
    expect(await subscriptionsOf(page)).toEqual([
      { plan_code: 'PAGE_PRO', status: 'ACTIVE', days: expect.closeTo(61, -1) },
    ]);
    await settle(await plan(owner, 'BUSINESS', { page }));
    expect(await subscriptionsOf(page)).toMatchObject([
      { plan_code: 'PAGE_PRO', status: 'CANCELLED' },
      // A month, and two months of Pro at a third of the price.
      { plan_code: 'PAGE_BUSINESS', status: 'ACTIVE', days: expect.closeTo(51, -1) },
    ]);
    // The credits of the new plan take the place of the old ones: 100, not 130.
    expect(await balanceOf(page)).toBe(100);
    // A plan of the Page leaves its owner's personal one alone.
    expect(await tierOf(owner.id)).toBe('FREE');
  });

  describe('for another plan gives the paid rest back as time', () => {
    const spend = (credits: number) =>
      query('select private.spend_scan_credits(null, $1, $2)', [page, credits]);
    /** How many months it lasts. */
    const lengthOf = async () =>
      (
        await query<{ months: number }>(
          `select extract(epoch from ends_at - now())::float / extract(epoch from now() + interval '1 month' - now())::float as months
           from subscriptions where subject_page_id = $1 and status = 'ACTIVE'`,
          [page],
        )
      )[0]!.months;

    // The new plan brings its own month, hence the 1. To that comes the unused share of what was
    // paid: with 150 of 300 credits used, half of 50000 is left, and 25000 / 4950 makes about 5
    // more months of PRO.
    it.each([
      // Of Pro, a month of Marque is worth ten.
      ['none of its credits', 0, 1 + 50000 / 4950],
      ['half of its credits', 150, 1 + 25000 / 4950],
      ['all of its credits', 300, 1],
    ])('after %s were used', async (_, used, months) => {
      await settle(await plan(owner, 'BRAND', { page }));
      await spend(used);
      await settle(await plan(owner, 'PRO', { page }));
      expect(await lengthOf()).toBeCloseTo(months, 2);
    });

    it('at what was paid for each month, of which the running one is used up', async () => {
      await settle(await plan(owner, 'BRAND', { page }));
      const next = await plan(owner, 'BRAND', { page });
      // The second month is made to cost 4950, in the table and in what is reported as paid.
      await query('update payments set amount = 4950 where id = $1', [next.id]);
      await settle({ ...next, amount: 4950 });
      // Uses up the running month, for which 50000 was paid. What remains is the month ahead,
      // worth 4950, which is one month of PRO beside the new one: two in all. At an average price
      // it would be more.
      await spend(300);
      await settle(await plan(owner, 'PRO', { page }));
      expect(await lengthOf()).toBeCloseTo(2, 2);
    });

    it('and brings credits for that time alone', async () => {
      await settle(await plan(owner, 'PRO', { page }));
      await settle(await plan(owner, 'BRAND', { page }));
      expect(await balanceOf(page)).toBe(300);
      // The rest of PRO adds 4950 / 50000, about a tenth of a month, to BRAND. When the first
      // month is over, that tenth brings about 29.7 of 300 credits, so 30 and not another full
      // 300.
      await query(`select jobs.renew_scan_credits(now() + interval '1 month')`);
      expect(await balanceOf(page)).toBe(30);
    });

    it('in whatever order', async () => {
      for (const tier of ['PRO', 'BUSINESS', 'BRAND', 'BUSINESS', 'PRO', 'BRAND']) {
        await settle(await plan(owner, tier, { page }));
      }
      // No credits are used, so no money is lost on the way: each of the three prices was paid
      // twice, and together they make about 2.8 months of the plan bought last.
      expect(await lengthOf()).toBeCloseTo((2 * (4950 + 15000 + 50000)) / 50000, 2);
    });

    it('by what both cost then, whatever they cost today', async () => {
      await settle(await plan(owner, 'PRO', { page }));
      const next = await plan(owner, 'BUSINESS', { page });
      // The price falls after the request and before the payment. The rest of PRO is still counted
      // against 15000 and gives a third of a month; against a price of 1 it would last for ages.
      await query(`update subscription_plans set price_amount = 1 where code = 'PAGE_BUSINESS'`);
      await settle(next);
      // Prices are shared by all tests, so this one goes back before anything else is checked.
      await query(
        `update subscription_plans set price_amount = 15000 where code = 'PAGE_BUSINESS'`,
      );
      expect(await lengthOf()).toBeCloseTo(1 + 4950 / 15000, 2);
    });
  });

  // People read what became of it from the same columns as staff.
  it.each<[string, string[], string[], string, string[]]>([
    ['an older request', ['PRO', 'BUSINESS'], ['BUSINESS', 'PRO'], 'BUSINESS', ['PRO']],
    ['an older request for more', ['BRAND', 'PRO'], ['PRO', 'BRAND'], 'PRO', ['BRAND']],
    ['a cheaper one that was open', ['BUSINESS', 'PRO'], ['BUSINESS', 'PRO'], 'BUSINESS', ['PRO']],
    [
      'nothing, the newest being confirmed last',
      ['PRO', 'BUSINESS'],
      ['PRO', 'BUSINESS'],
      'BUSINESS',
      [],
    ],
    ['nothing, for the same plan', ['PRO', 'PRO'], ['PRO', 'PRO'], 'PRO', []],
  ])(
    'that comes late for another plan than the one paid meanwhile is given back: %s',
    async (_, asked, confirmed, runs, givenBack) => {
      const payments: [string, Payment][] = [];
      // All are asked for before any is confirmed, which is what makes the order of confirmation
      // matter.
      for (const tier of asked) payments.push([tier, await plan(owner, tier, { page })]);
      for (const tier of confirmed) {
        // Takes each payment out once it is used. With PRO asked for twice, the second round then
        // finds the second payment and not the first again.
        const at = payments.findIndex(([wanted]) => wanted === tier);
        await settle(payments.splice(at, 1)[0]![1]);
      }
      expect(await tierOf(page)).toBe(runs);
      // A payment in vain stays a payment and carries its reason. Those without one were of use.
      const inVain = `select replace(item, 'PAGE_', '') as tier, in_vain from payments
        where page_id = $1 and in_vain is not null`;
      expect(await query(inVain, [page])).toEqual(
        givenBack.map((tier) => ({ tier, in_vain: 'payment.plan_bought' })),
      );
    },
  );

  it.each(['PRO', 'BRAND'])(
    'leaves %s without an end that staff gave meanwhile: the money is given back',
    async (given) => {
      const payment = await plan(owner, 'PRO', { page });
      // Started without an amount, so it has no end. This holds even when staff gave the same plan
      // as the one being paid for.
      await query('select private.start_plan(null, $1, $2)', [page, `PAGE_${given}`]);
      await settle(payment);
      // No days means that the plan is still the given one: the paid month neither replaced it nor
      // set an end to it.
      expect(await subscriptionsOf(page)).toMatchObject([{ status: 'ACTIVE', days: null }]);
      expect(await notedOf(payment)).toMatchObject([{ action: 'payment.plan_given' }]);
    },
  );

  it('goes on with what was left of it, once staff take back the plan that they gave over it', async () => {
    const [give, takeBack] = ['private.start_plan', 'private.end_running_plan'];
    await settle(await plan(owner, 'PRO', { page }));
    // The gift pauses the paid plan instead of ending it.
    await query(`select ${give}(null, $1, 'PAGE_BRAND')`, [page]);
    // Moves the start of the pause and the end of the plan by the same year, as if the gift had
    // lasted that long. What was left between the two stays the same, and that is what must come
    // back, not the old end date.
    await query(
      `update subscriptions set paused_at = paused_at - interval '1 year', ends_at = ends_at - interval '1 year'
       where subject_page_id = $1 and status = 'PAUSED'`,
      [page],
    );
    await query(`select ${takeBack}(null, $1)`, [page]);
    expect(await tierOf(page)).toBe('PRO');
    expect(await balanceOf(page)).toBe(30);
    const [paid] = await subscriptionsOf(page);
    expect(paid).toEqual({
      plan_code: 'PAGE_PRO',
      status: 'ACTIVE',
      days: expect.closeTo(30, -1),
    });

    // Or once its owner ends the given one. Whoever ends the paid one has none.
    await query(`select ${give}(null, $1, 'PAGE_BRAND')`, [page]);
    // The first call ends the gift and the paid plan comes back; the second ends that one, and
    // nothing is left beneath it.
    for (const left of ['PRO', 'FREE']) {
      await act(backend, owner, 'select cancel_own_subscription($1)', [page]);
      expect(await tierOf(page)).toBe(left);
    }
  });

  // A month of PRO brings 30 credits, so the cases are an untouched month, one partly used and one
  // used up.
  it.each([0, 12, 30])(
    'keeps its month under a plan that staff give and take back, with %i of its credits used',
    async (used) => {
      const asStaff = async (tier: string) =>
        query('select private.give_plan(null, $1, $2)', [page, tier]);
      // All that the gift must leave as it was: the money counted for this month and ahead, both
      // balances, and the hours until the plan ends and its credits renew. Rounding to hours hides
      // the time the test takes.
      const month = async () =>
        query(
          `select s.plan_code, s.paid_this_month + s.paid_ahead as paid, balance, period_balance,
             round(extract(epoch from s.ends_at - now()) / 3600) as hours,
             round(extract(epoch from w.period_renews_at - now()) / 3600) as renews
           from subscriptions s join scanner_credit_wallets w on w.page_id = s.subject_page_id
           where s.subject_page_id = $1 and s.status = 'ACTIVE'`,
          [page],
        );
      // Two months and a pack, so that there is something paid ahead and something bought apart
      // from the plan.
      await settle(await plan(owner, 'PRO', { page }));
      await settle(await plan(owner, 'PRO', { page }));
      await settle(await credits(owner, 'CREDITS_10', { page }));
      await query('select private.spend_scan_credits(null, $1, $2)', [page, used]);
      const before = await month();
      await asStaff('BRAND');
      // These come out of the gift's credits and must not be taken from the paid month.
      await query('select private.spend_scan_credits(null, $1, 300)', [page]);
      // Makes the pause nine days long. The dates kept in `paused_month` have to move with the
      // others, or the month would come back with its beginning and renewal out of step with its
      // end.
      await query(
        `update subscriptions set
           paused_at = paused_at - past, ends_at = ends_at - past,
           paused_month = paused_month || jsonb_build_object(
             'period_began_at', (paused_month ->> 'period_began_at')::timestamptz - past,
             'period_renews_at', (paused_month ->> 'period_renews_at')::timestamptz - past)
         from (select interval '9 days' as past) gift
         where subject_page_id = $1 and status = 'PAUSED'`,
        [page],
      );
      // Another gift over the first one changes nothing for what was paid.
      await asStaff('PRO');
      // Giving FREE takes the gift back, and the paid plan goes on from where it stopped.
      await asStaff('FREE');
      expect(await month()).toEqual(before);
    },
  );

  it('for a month of a better plan than staff gave gives that one back afterwards', async () => {
    await query(`select private.start_plan(null, $1, 'PAGE_PRO')`, [page]);
    await settle(await plan(owner, 'BRAND', { page }));
    expect(await tierOf(page)).toBe('BRAND');
    // By then the paid month of BRAND is over, and the plan from staff, which has no end, takes
    // its place again.
    await query(`select jobs.end_plans(now() + interval '32 days')`);
    expect(await tierOf(page)).toBe('PRO');
    // In the order in which they were made: the given PRO is the same row as before, and BRAND has
    // expired.
    expect(await subscriptionsOf(page)).toMatchObject([
      { status: 'ACTIVE', days: null },
      { status: 'EXPIRED' },
    ]);
  });

  it('counts after a refusal or after it was given up', async () => {
    const payment = await scan(owner, ['SKIN_ANALYSIS', 'GO']);
    await settle(payment, 'FAILED');
    // A refusal is not the last word: money that arrives after it still buys the pass. Success is
    // final, as shown further up.
    expect(await settle(payment)).toBe('SUCCEEDED');
    const status = `select * from get_scan_pass_payment_status($1)`;
    expect(await act(backend, owner, status, [payment.id])).toEqual([
      { payment_status: 'SUCCEEDED', pass_id: expect.any(String) },
    ]);
    await expect(act(backend, stranger, status, [payment.id])).rejects.toThrow('ERR-SCANPASS-005');
  });

  it('gives a Page what stays when its buyer leaves', async () => {
    const editor = await makePerson(backend);
    await joinTeam(backend, page, editor, 'EDITOR');
    // Bought by the editor but for the Page, so the questions are the Page's and survive the
    // deletion of the editor.
    await settle(await questions(editor, ['QUESTIONS_10'], { page }));
    const personal = await scan(editor, ['SKIN_ANALYSIS', 'GO']);
    await query('delete from auth.users where id = $1', [editor.id]);
    expect(
      await query('select remaining from assistant_question_lots where page_id = $1', [page]),
    ).toEqual([{ remaining: 10 }]);
    // The money did come in, so the payment succeeds; but there is nobody left to give the pass
    // to, and a note tells staff.
    expect(await settle(personal)).toBe('SUCCEEDED');
    expect(await notedOf(personal)).toMatchObject([{ action: 'payment.buyer_gone' }]);
  });

  it('of too little grants nothing but work for staff, and of more what was bought', async () => {
    const payment = await scan(owner, ['SKIN_ANALYSIS', 'GO']);
    // 3 of 300 is too little. The payment counts as failed, and the note gives both amounts to
    // staff.
    expect(await settle(payment, 'SUCCEEDED', 3)).toBe('FAILED');
    expect(await notedOf(payment)).toEqual([
      { action: 'payment.too_little', details: { amount: 300, paid: 3 } },
    ]);
    // Selects no columns, since it only matters whether there is a row.
    expect(
      await query('select from scanner_scan_passes where payment_id = $1', [payment.id]),
    ).toEqual([]);
    // The full amount may still follow, and a little more than asked is accepted.
    expect(await settle(payment, 'SUCCEEDED', 306)).toBe('SUCCEEDED');
  });

  it('of too little is given back once, whatever old news comes after it', async () => {
    const payment = await scan(owner, ['SKIN_ANALYSIS', 'GO']);
    await settle(payment, 'SUCCEEDED', 200);
    await query('update payments set refunded_at = now() where id = $1', [payment.id]);
    // Late news must not clear `refunded_at`, or staff would see the payment as open and give the
    // money back again.
    for (const status of ['CANCELLED', 'FAILED']) await settle(payment, status);
    const isOpen = 'select refunded_at is null as open from payments where id = $1';
    expect(await query(isOpen, [payment.id])).toEqual([{ open: false }]);
  });

  it('buys nothing for who is gone: staff give it back', async () => {
    // Both are asked for while Page and account still exist; they are gone by the time the money
    // arrives.
    const forPage = await plan(owner, 'PRO', { page });
    const own = await plan(owner, 'PREMIUM');
    await act(backend, owner, 'select delete_page($1)', [page]);
    await query('select private.erase_account($1)', [owner.id]);
    for (const [payment, buyer] of [
      [forPage, page],
      [own, owner.id],
    ] as const) {
      expect(await settle(payment)).toBe('SUCCEEDED');
      // The rows of a deleted Page and an erased account can still be read, which shows that no
      // plan was started on them.
      expect(await tierOf(buyer)).toBe('FREE');
      expect(await subscriptionsOf(buyer)).toEqual([]);
      expect(await notedOf(payment)).toMatchObject([{ action: 'payment.buyer_gone' }]);
    }
  });

  it('is settled by nobody but the backend', async () => {
    const payment = await plan(owner, 'PREMIUM');
    // Refused by the grants on the function, before anything in it runs. That is why `settle` goes
    // through `query`.
    await expect(
      act(backend, owner, `select settle_payment($1, 'SUCCEEDED', 2000)`, [payment.id]),
    ).rejects.toThrow('permission denied');
  });
});

describe('ending a plan', () => {
  // `tier` and `end` are what the person saw when asked to confirm. Left out, they are sent as
  // null and the plan is ended whatever it is.
  const cancel = (by: Person, id: string | null = null, [tier, end]: unknown[] = []) =>
    act(backend, by, 'select cancel_own_subscription($1, $2, $3)', [id, tier ?? null, end ?? null]);

  it('takes it away at once, with the credits that came with it and not with those bought', async () => {
    await settle(await plan(owner, 'PREMIUM'));
    await settle(await credits(owner, 'CREDITS_10'));
    // 30 credits came with the plan and 10 were bought. Ending it takes the 30.
    expect(await balanceOf(owner.id)).toBe(40);
    await cancel(owner);
    expect(await tierOf(owner.id)).toBe('FREE');
    expect(await balanceOf(owner.id)).toBe(10);
    await expect(cancel(owner)).rejects.toThrow('ERR-BILLING-001');
  });

  it('is for those who run the Page', async () => {
    await settle(await plan(owner, 'PRO', { page }));
    await expect(cancel(viewer, page)).rejects.toThrow('permission denied');
    await expect(cancel(stranger, page)).rejects.toThrow('permission denied');
    // Only so many of a team have a seat: the first ones.
    for (let i = 0; i < 3; i++) await joinTeam(backend, page, await makePerson(backend), 'VIEWER');
    await joinTeam(backend, page, stranger, 'ADMIN');
    // Makes `stranger` the last to be invited, behind the viewer and the three others. The role
    // would be enough, but without a seat it counts for nothing.
    await query(
      `update page_members set invited_at = now() + interval '1 hour' where account_id = $1`,
      [stranger.id],
    );
    await expect(cancel(stranger, page)).rejects.toThrow('permission denied');
    await cancel(owner, page);
    expect(await tierOf(page)).toBe('FREE');
  });

  it.each<[string, string, number | null, string, number | null]>([
    ['another month of it was', 'PRO', 4950, 'PRO', 4950],
    ['a better one was', 'PRO', 4950, 'BRAND', 50000],
    ['a month of one that had no end was', 'PRO', null, 'PRO', 4950],
  ])('ends none when %s paid since its person was asked', async (_, tier, paid, next, price) => {
    // Without an amount the plan has no end; with one it lasts a month.
    const start = (wanted: string, amount: number | null) =>
      query(`select private.start_plan(null, $1, $2, 'MOBILE_MONEY', $3)`, [
        page,
        `PAGE_${wanted}`,
        amount,
      ]);
    const seen = async () => {
      // Read as text, because a JavaScript date would cut the moment to milliseconds and it would
      // no longer be exactly the stored one.
      const sql = `select ends_at::text as until from subscriptions where subject_page_id = $1 and status = 'ACTIVE'`;
      return [await tierOf(page), (await query<{ until: string | null }>(sql, [page]))[0]!.until];
    };
    await start(tier, paid);
    const asked = await seen();
    await start(next, price);
    // `asked` holds the plan and end from before the last payment. One of the two has changed in
    // each case, so the request is refused and the plan runs on.
    await expect(cancel(owner, page, asked)).rejects.toThrow('ERR-BILLING-002');
    expect(await tierOf(page)).toBe(next);
    // With a fresh look at plan and end, the same request goes through.
    await cancel(owner, page, await seen());
    expect(await tierOf(page)).toBe('FREE');
  });

  it('comes with the end of the Page', async () => {
    await settle(await plan(owner, 'PRO', { page }));
    await act(backend, owner, 'select delete_page($1)', [page]);
    expect(await subscriptionsOf(page)).toMatchObject([{ status: 'CANCELLED' }]);
  });

  it('comes by itself when its time is over', async () => {
    await settle(await plan(owner, 'PREMIUM'));
    // 27 days are less than any month and 32 are more, so the result doesn't depend on the day the
    // test runs.
    await query(`call jobs.run(now() + interval '27 days')`);
    expect(await tierOf(owner.id)).toBe('PREMIUM');
    await query(`call jobs.run(now() + interval '32 days')`);
    expect(await tierOf(owner.id)).toBe('FREE');
    expect(await subscriptionsOf(owner.id)).toMatchObject([{ status: 'EXPIRED' }]);
  });
});

it('credits of a plan begin anew each month, and what was bought stays', async () => {
  await settle(await plan(owner, 'PREMIUM'));
  // A second month keeps the plan running past the 32 days below, so that its credits renew
  // instead of ending with it.
  await settle(await plan(owner, 'PREMIUM'));
  await settle(await credits(owner, 'CREDITS_10'));
  const spend = async (cost: number) =>
    (
      await query<{ spent: boolean }>('select private.spend_scan_credits($1, null, $2) as spent', [
        owner.id,
        cost,
      ])
    )[0]!.spent;
  // Of 30 plan credits and 10 bought ones, 35 are used: the plan's first, then 5 of the others.
  // The 5 that are left don't cover 6, and nothing is taken.
  expect(await spend(35)).toBe(true);
  expect(await spend(6)).toBe(false);
  await query(`call jobs.run(now() + interval '32 days')`);
  // 30 new ones and the 5 bought ones that were left. Had the bought ones gone first, it would be
  // 30.
  expect(await balanceOf(owner.id)).toBe(35);
});

// The day of the beginning is kept through short months: from 31 January to 28 February, and from
// there to 31 March rather than the 28th. A plan that began on the 28th stays on it.
it.each([
  ['2027-01-31', '2027-01-31', '2027-02-28'],
  ['2027-02-28', '2027-01-31', '2027-03-31'],
  ['2027-04-30', '2027-01-31', '2027-05-31'],
  ['2027-02-28', '2027-01-30', '2027-03-30'],
  ['2028-01-31', '2027-12-31', '2028-02-29'],
  ['2027-02-28', '2027-01-28', '2027-03-28'],
  // A plan that lasts longer by what another had cost.
  ['2027-03-10', '2027-01-31', '2027-04-10'],
])('a month after %s, of what began on %s, is %s', async (moment, began, later) => {
  const sql = `select private.month_after($1, $2)::date::text as later`;
  expect(await query(sql, [moment, began])).toEqual([{ later }]);
});

it('a year of months that begins on a 31st lasts a year, credits included', async () => {
  const pay = () =>
    query(`select private.start_plan($1, null, 'PROFILE_PREMIUM', 'MOBILE_MONEY', 2000)`, [
      owner.id,
    ]);
  await pay();
  // Moves the first month so that it begins on 31 December and the next ends fall on months of
  // different lengths.
  await query(
    `update subscriptions set starts_at = '2090-12-31', ends_at = '2091-01-31' where subject_account_id = $1`,
    [owner.id],
  );
  await query(
    `update scanner_credit_wallets set period_renews_at = '2091-01-31' where account_id = $1`,
    [owner.id],
  );
  // Eleven more make twelve months. If the day slipped to the 28th in February, the year would end
  // too early.
  for (let month = 1; month < 12; month++) await pay();
  // The credits renew twice: from 31 January to 28 February, then to 31 March, back on the day it
  // began.
  for (const day of ['2091-01-31', '2091-02-28']) {
    await query(`select jobs.renew_scan_credits($1::date)`, [day]);
  }
  const ends = `select ends_at::date::text as ends, period_renews_at::date::text as renews
    from subscriptions, scanner_credit_wallets where subject_account_id = $1 and account_id = $1`;
  expect(await query(ends, [owner.id])).toEqual([{ ends: '2091-12-31', renews: '2091-03-31' }]);
});

it('a plan that can’t be ended keeps no other from its end', async () => {
  await settle(await plan(owner, 'PREMIUM'));
  await settle(await plan(stranger, 'PREMIUM'));
  await query(
    `update subscriptions set ends_at = now() - interval '1 day' where subject_account_id = $1`,
    [owner.id],
  );
  // Makes every change to the owner's account fail, so that the job stumbles over this one plan.
  await query(`create function pg_temp.fail() returns trigger language plpgsql as $$
    begin raise 'stuck'; end $$`);
  await query(`create trigger stuck before update on accounts for each row
    when (new.id = '${owner.id}') execute function pg_temp.fail()`);
  await query(`select jobs.end_plans(now() + interval '32 days')`);
  // The failure is kept to the plan that caused it: the owner's stays as it was, and the other one
  // still ends in the same run.
  expect([await tierOf(owner.id), await tierOf(stranger.id)]).toEqual(['PREMIUM', 'FREE']);
  // Once the cause is gone, the next run ends the plan that was left over.
  await query('drop trigger stuck on accounts');
  await query(`select jobs.end_plans(now() + interval '33 days')`);
  expect(await tierOf(owner.id)).toBe('FREE');
});

it('bought questions go lot by lot, the first to lapse first', async () => {
  await settle(await questions(owner, ['QUESTIONS_10']));
  await settle(await questions(owner, ['QUESTIONS_30_DEEP']));
  // Leaves one question in the GO lot and lets it lapse tomorrow, so it has to go before the other
  // lot.
  await query(
    `update assistant_question_lots set remaining = 1, expires_at = now() + interval '1 day' where quality = 'GO'`,
  );
  const spend = () => query('select quality from private.spend_question($1, null)', [owner.id]);
  // The two are awaited in order. The first empties the GO lot, and the second moves on to
  // GO_DEEP.
  expect([await spend(), await spend()]).toEqual([[{ quality: 'GO' }], [{ quality: 'GO_DEEP' }]]);
  // Somebody without questions gets one row of nulls, not an empty result.
  expect(await query('select id from private.spend_question($1, null)', [stranger.id])).toEqual([
    { id: null },
  ]);
});

it('a scan pass is good for one run of its kind', async () => {
  const payment = await scan(owner, ['SKIN_ANALYSIS', 'GO']);
  await settle(payment);
  // Tries to use the pass for a skin analysis of this quality and tells whether it was accepted.
  const use = async (quality: string, by = owner) =>
    (
      await query<{ used: boolean }>(
        `select private.use_scan_pass(id, $2, null, 'SKIN_ANALYSIS', $3) as used
         from scanner_scan_passes where payment_id = $1`,
        [payment.id, by.id, quality],
      )
    )[0]!.used;
  expect(await use('GO_DEEP')).toBe(false);
  expect(await use('GO', stranger)).toBe(false);
  // The two refusals before, for a better quality and for another person, have not used the pass
  // up. This run does.
  expect(await use('GO')).toBe(true);
  expect(await use('GO')).toBe(false);
});

it('payments that nobody answers are given up, once they were asked about after a day', async () => {
  const asked = await scan(owner, ['SKIN_ANALYSIS', 'GO']);
  const neverAsked = await scan(owner, ['SKIN_ANALYSIS', 'GO']);
  const byHand = await plan(owner, 'PREMIUM', { method: 'CARD' });
  // Runs the jobs as if 25 hours had passed, then reads all three. The changes stay, so each call
  // goes on from the one before.
  const statuses = async () => {
    await query(`call jobs.run(now() + interval '25 hours')`);
    const status = 'select status from payments where id = $1';
    const rows = [asked, neverAsked, byHand].map(({ id }) => query(status, [id]));
    return (await Promise.all(rows)).map(([row]) => row!.status);
  };
  // Asked about just now, which is less than a day after the request, so it isn't given up yet.
  // The one never asked about is.
  await query('update payments set asked_at = now() where id = $1', [asked.id]);
  const isOpen = (after: string) =>
    query(`update payments set open_at = now() + $2::interval where id = $1`, [asked.id, after]);
  expect(await statuses()).toEqual(['PENDING', 'CANCELLED', 'PENDING']);
  // Found open 23 hours after the request: still within its first day, so it keeps waiting. At 24
  // hours and 1 minute the day is over and it is given up. The card payment waits for staff and is
  // left alone throughout.
  await isOpen('23 hours');
  expect(await statuses()).toEqual(['PENDING', 'CANCELLED', 'PENDING']);
  await isOpen('24 hours 1 minute');
  expect(await statuses()).toEqual(['CANCELLED', 'CANCELLED', 'PENDING']);
});
