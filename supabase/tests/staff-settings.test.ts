import { beforeAll, beforeEach, describe, expect, it } from 'vitest';
import texts from '../../src/i18n/fr/admin/limits.ts';
import { makePage, makePerson, makeStaff, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { photoFolderOf } from '../seed/call.ts';
import { act } from './act.ts';

const backend = await testBackend();
let admin: Person;
let ana: Person;
let shop: string;

beforeAll(async () => {
  admin = await makeStaff(backend);
});
beforeEach(async () => {
  ana = await makePerson(backend);
  shop = await makePage(backend, ana);
});

const query = async (sql: string, params: unknown[] = []) =>
  (await backend.db.query<Record<string, unknown>>(sql, params)).rows;

/** What a procedure answers to staff. */
const set = (call: string, ...params: unknown[]) =>
  act(backend, admin, `select ${call}`, params, { aal: 'aal2' });
const setLimit = (key: string, values: object, seen: object | null = null) =>
  set('admin_set_tier_limits($1, $2, $3)', key, values, seen);
const setPlatform = (values: object, seen: object | null = null) =>
  set('admin_set_platform_settings($1, $2)', values, seen);

/** What a procedure answers to Ana. */
const ask = async (call: string, ...params: unknown[]) =>
  (await act<{ answer: unknown }>(backend, ana, `select ${call} as answer`, params))[0]!.answer;

const balanceOf = async (id: string) =>
  (
    await query('select balance from scanner_credit_wallets where $1 in (account_id, page_id)', [
      id,
    ])
  )[0]!.balance;

async function scanWith(photos: number, action = 'SKIN_ANALYSIS') {
  const folder = await photoFolderOf(backend, ana.id);
  const paths = Array.from(
    { length: photos },
    () => `${folder}/${action.toLowerCase()}/${crypto.randomUUID()}.jpg`,
  );
  await query(
    `insert into storage.objects (bucket_id, name) select 'scanner-media', unnest($1::text[])`,
    [paths],
  );
  return ask('begin_scan_run($1, $2, $3)', action, 'GO', paths);
}

const failedScans = (count: number, minutesAgo: number) =>
  query(
    `insert into scanner_runs (action, quality, account_id, started_by, photos, credits, period_credits, status, started_at)
     select 'SKIN_ANALYSIS', 'GO', $1, $1, '{a}', 1, 0, 'RETURNED', now() - make_interval(mins => $3)
     from generate_series(1, $2)`,
    [ana.id, count, minutesAgo],
  );

it('staff read of every limit and setting what it is', async () => {
  const { sections, limits, retention } = texts.tierLimits;
  const named = { title: expect.any(String), description: expect.any(String) };
  for (const { limit_key, section } of await query('select * from tier_limits')) {
    expect(sections).toHaveProperty(section as string);
    expect(limits).toMatchObject({ [limit_key as string]: named });
  }
  for (const { key, unit } of await query('select * from platform_settings')) {
    expect(retention.unit).toHaveProperty(unit as string);
    expect(retention.settings).toMatchObject({ [key as string]: named });
  }
});

describe('a limit that staff set holds at once:', () => {
  it.each<[string, number, () => Promise<unknown>, string]>([
    [
      'PROMO_CODES',
      0,
      () => ask(`create_promotion($1, 'SOLDE', 'PERCENTAGE', 10, 'ALL_PRODUCTS')`, shop),
      'ERR-PROMO-011',
    ],
    ['FOLLOW_CODES', 0, () => ask(`create_page_follow_code($1, 'Un')`, shop), 'ERR-PAGES-060'],
    [
      'CATALOG_RANGES',
      0,
      async () => {
        const [soap] = await query(
          `insert into products (page_id, name) values ($1, 'Savon') returning id`,
          [shop],
        );
        const range = { id: crypto.randomUUID(), page_id: shop, name: 'Gamme' };
        await ask(`save_range($1, $2, '{}', '{}', '{}')`, range, [soap!.id]);
      },
      'ERR-CATALOG-003',
    ],
    [
      'CATALOG_PRODUCTS',
      0,
      () => act(backend, ana, `insert into products (page_id, name) values ($1, 'Savon')`, [shop]),
      'ERR-CATALOG-001',
    ],
    [
      'PAGE_ADMINS',
      1,
      async () => ask(`invite_page_member($1, $2, 'ADMIN')`, shop, (await makePerson(backend)).id),
      'ERR-PAGES-066',
    ],
    [
      'PAGES_PER_PROFILE',
      1,
      () => ask(`create_page('Chez Ana', $1, 'BOUTIQUE')`, `ana.${ana.id.slice(0, 8)}`),
      'ERR-PAGES-04',
    ],
  ])('%s', async (key, most, another, code) => {
    await setLimit(key, { FREE: most });
    await expect(another()).rejects.toThrow(code);
    await setLimit(key, { FREE: most + 1 });
    await another();
  });

  it('what comes with a plan each month or day', async () => {
    for (const key of [
      'SCANNER_CREDITS_PAGE',
      'SCANNER_CREDITS_PROFILE',
      'PRODUCT_IMPORT_PER_MONTH',
      'ASSISTANT_QUESTIONS_PER_DAY_PAGE',
      'ASSISTANT_QUESTIONS_PER_DAY_PROFILE',
    ]) {
      await setLimit(key, { FREE: 7 });
    }
    ana = await makePerson(backend);
    shop = await makePage(backend, ana);
    expect([await balanceOf(ana.id), await balanceOf(shop)]).toEqual([7, 7]);
    expect(
      await query('select balance from product_import_wallets where page_id = $1', [shop]),
    ).toEqual([{ balance: 7 }]);
    expect(await ask('get_assistant_quota()')).toMatchObject({ includedLimit: 7 });
    expect(await ask('get_assistant_quota($1)', shop)).toMatchObject({ includedLimit: 7 });
  });
});

describe('a setting of the platform holds at once:', () => {
  it.each(['SKIN', 'AUTHENTICITY'])('the photos of a scan: %s', async (kind) => {
    const action = kind === 'SKIN' ? 'SKIN_ANALYSIS' : 'PRODUCT_AUTHENTICITY';
    await query('update scanner_credit_wallets set balance = 9 where account_id = $1', [ana.id]);
    await setPlatform({ [`SCANNER_${kind}_MAX_PHOTOS`]: 1 });
    await expect(scanWith(2, action)).rejects.toThrow('ERR-SCANNER-059');
    await setPlatform({ [`SCANNER_${kind}_MAX_PHOTOS`]: 2 });
    await scanWith(2, action);
  });

  it('how many failed scans block somebody, and for how long', async () => {
    await query('update scanner_credit_wallets set balance = 9 where account_id = $1', [ana.id]);
    await failedScans(2, 10);
    await setPlatform({ SCANNER_FAILURE_MAX_ATTEMPTS: 2 });
    await expect(scanWith(1)).rejects.toThrow('ERR-SCANNER-056');
    await setPlatform({ SCANNER_FAILURE_WINDOW_MINUTES: 5, SCANNER_FAILURE_MAX_PER_DAY: 2 });
    await expect(scanWith(1)).rejects.toThrow('ERR-SCANNER-056');
    await setPlatform({ SCANNER_FAILURE_MAX_PER_DAY: 3 });
    await scanWith(1);
  });

  it('how long what was bought or given stays good', async () => {
    await setPlatform({
      SCAN_PASS_VALIDITY_DAYS: 21,
      ASSISTANT_PACK_VALIDITY_DAYS: 22,
      SCAN_PASS_VALIDITY_DAYS_NO_SUB: 11,
      ASSISTANT_PACK_VALIDITY_DAYS_NO_SUB: 12,
      SCAN_GIFT_VALIDITY_DAYS: 13,
    });
    const validity = () => ask('get_paid_item_validity()');
    expect(await validity()).toEqual({ scanPassDays: 11, assistantPackDays: 12 });
    await query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [ana.id]);
    expect(await validity()).toEqual({ scanPassDays: 21, assistantPackDays: 22 });
    await set(`admin_grant_scan_passes('SKIN_ANALYSIS', 'GO', 1, 'APP', $1)`, ana.id);
    expect(
      await query(
        `select extract(day from expires_at - created_at)::int as days from scanner_scan_passes
         where account_id = $1`,
        [ana.id],
      ),
    ).toEqual([{ days: 13 }]);
  });

  it('when an event loses who it was and when it goes, though not before the next 3:30', async () => {
    await query(
      `insert into page_events (page_id, event_type, actor_id, occurred_at)
       select $1, 'PAGE_VIEW', $2, now() - make_interval(days => age) from unnest(array[5, 15, 95]) age`,
      [shop, ana.id],
    );
    await setPlatform({
      RT_INSIGHTS_IDENTITY_RETENTION_DAYS: 10,
      RT_INSIGHTS_ROW_RETENTION_MONTHS: 3,
    });
    const left = async (days: number) => {
      await query('select jobs.forget_page_events(now() + make_interval(days => $1))', [days]);
      return query(
        'select actor_id from page_events where page_id = $1 order by occurred_at desc',
        [shop],
      );
    };
    expect(await left(0)).toEqual(Array(3).fill({ actor_id: ana.id }));
    expect(await left(1)).toEqual([{ actor_id: ana.id }, { actor_id: null }]);
  });

  it('when somebody confirms their e-mail again', async () => {
    await setPlatform({
      EMAIL_REVERIFICATION_INTERVAL_DAYS: 100,
      EMAIL_REVERIFICATION_GRACE_DAYS: 9,
    });
    expect(await ask('get_email_reverification_policy()')).toEqual({
      intervalDays: 100,
      graceDays: 9,
    });
  });
});

it('a price that staff set is the one that is asked', async () => {
  await set(`admin_set_subscription_plan_price('PROFILE_PREMIUM', 2100)`);
  await set(`admin_set_scanner_pay_per_use_price('SKIN_ANALYSIS', 'GO', 310, true)`);
  await set(`admin_upsert_scanner_credit_pack('CREDITS_5', 5, 800, true)`);
  await set(`admin_upsert_assistant_question_pack('QUESTIONS_5', 5, 'GO', 260, true)`);
  await set(`admin_set_scanner_credit_cost('SKIN_ANALYSIS', 'GO', 3)`);
  await query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [ana.id]);
  const balance = Number(await balanceOf(ana.id));
  const rest = `p_page_id => null, p_idempotency_key => gen_random_uuid(), p_payment_method => 'MOBILE_MONEY'`;
  const amount = (request: string, seen: number) =>
    ask(`(${request}, ${rest}, p_seen => '{"amount": ${seen}}')).amount`);
  expect([
    await amount(`request_subscription_payment(p_for => 'profile', p_tier => 'PREMIUM'`, 2100),
    await amount(`request_scan_pass_payment(p_action => 'SKIN_ANALYSIS', p_quality => 'GO'`, 310),
    await amount(
      `request_scanner_credit_purchase(p_for => 'profile', p_pack_code => 'CREDITS_5'`,
      800,
    ),
    await amount(`request_assistant_pack_payment(p_pack_code => 'QUESTIONS_5'`, 260),
  ]).toEqual([2100, 310, 800, 260]);
  await scanWith(1);
  expect(await balanceOf(ana.id)).toBe(balance - 3);
  await set(`admin_set_scanner_pay_per_use_price('SKIN_ANALYSIS', 'GO', 310, false)`);
  await expect(
    amount(`request_scan_pass_payment(p_action => 'SKIN_ANALYSIS', p_quality => 'GO'`, 310),
  ).rejects.toThrow('ERR-SCANPASS-004');
});

it('apps are told of the versions that staff set', async () => {
  const store = 'https://play.google.com/store/apps/details?id=app';
  await set(`admin_set_app_version_policy('android', '1.2.0', '1.10.0', $1)`, store);
  expect(await act(backend, null, `select get_app_version_policy('android') as policy`)).toEqual([
    { policy: { min_version: '1.2.0', latest_version: '1.10.0', store_url: store } },
  ]);
  // One that was set otherwise can stay as it is.
  await query(
    `update app_version_policies set store_url = 'https://x.org/' where platform = 'web'`,
  );
  await set(`admin_set_app_version_policy('web', '1.0.0', '1.1.0', 'https://x.org/')`);
});

it.each<[string, string]>([
  [`admin_set_tier_limits('NOTHING', '{}')`, 'ERR-LIMIT-002'],
  [`admin_set_tier_limits('PROMO_CODES', '{"PREMIUM": 5}')`, 'ERR-LIMIT-002'],
  [`admin_set_tier_limits('PROMO_CODES', '{"PRO": 101}')`, 'ERR-LIMIT-003'],
  [`admin_set_tier_limits('PROMO_CODES', '{"PRO": 10.5}')`, 'ERR-LIMIT-003'],
  [`admin_set_tier_limits('PROMO_CODES', '{"PRO": null}')`, 'ERR-LIMIT-003'],
  [`admin_set_tier_limits('PROMO_CODES', '{"BRAND": 29}')`, 'ERR-LIMIT-004'],
  [`admin_set_platform_settings('{"NOTHING": 1}')`, 'ERR-SETTING-002'],
  [`admin_set_platform_settings('{"SCANNER_SKIN_MAX_PHOTOS": 11}')`, 'ERR-SETTING-003'],
  [`admin_set_platform_settings('{"SCANNER_SKIN_MAX_PHOTOS": "2"}')`, 'ERR-SETTING-003'],
  [
    `admin_set_platform_settings('{"RT_INSIGHTS_IDENTITY_RETENTION_DAYS": 91, "RT_INSIGHTS_ROW_RETENTION_MONTHS": 3}')`,
    'ERR-SETTING-004',
  ],
  [`admin_set_app_version_policy('tv', '1.0.0', '1.0.0', null)`, 'ERR-VERSION-002'],
  [`admin_set_app_version_policy('ios', '1.0', '1.0.0', null)`, 'ERR-VERSION-003'],
  [`admin_set_app_version_policy('ios', '1.10.0', '1.9.9', null)`, 'ERR-VERSION-004'],
  ...['http://play.google.com/a', 'https://play.google.com.example.org/a', 'https://x.org/a'].map(
    (link): [string, string] => [
      `admin_set_app_version_policy('ios', '1.0.0', '1.0.0', '${link}')`,
      'ERR-VERSION-005',
    ],
  ),
  [`admin_set_subscription_plan_price('PAGE_FREE', 100)`, 'ERR-CREDIT-006'],
  [`admin_set_subscription_plan_price('PAGE_PRO', 0)`, 'ERR-CREDIT-004'],
  [`admin_set_scanner_credit_cost('HAIR', 'GO', 1)`, 'ERR-CREDIT-003'],
  [`admin_set_scanner_credit_cost('SKIN_ANALYSIS', 'BEST', 1)`, 'ERR-CREDIT-015'],
  [`admin_set_scanner_pay_per_use_price('SKIN_ANALYSIS', 'GO', null, true)`, 'ERR-SCANPASS-001'],
  [`admin_set_scanner_pay_per_use_price('SKIN_ANALYSIS', 'GO', 249, false)`, 'ERR-SCANPASS-006'],
  [`admin_upsert_scanner_credit_pack('PAGE_X', 1, 500, true)`, 'ERR-CREDIT-013'],
  [`admin_upsert_scanner_credit_pack('1PACK', 1, 500, true)`, 'ERR-CREDIT-005'],
])('refuses %s', async (call, code) => {
  await expect(set(call)).rejects.toThrow(code);
});

describe('two of the staff at the same card', () => {
  it('keep each other’s changes, or are shown them first', async () => {
    await setLimit('PROMO_CODES', { FREE: 1, PRO: 10 });
    const seen = { FREE: 1, PRO: 10, BUSINESS: 30, BRAND: 100 };
    await setLimit('PROMO_CODES', { PRO: 12 }, seen);
    await setLimit('PROMO_CODES', { BUSINESS: 40 }, seen);
    // The first answer got lost, and it is sent again.
    await setLimit('PROMO_CODES', { PRO: 12 }, seen);
    await expect(setLimit('PROMO_CODES', { PRO: 15 }, seen)).rejects.toThrow('ERR-SETTING-005');
    await setLimit('PROMO_CODES', { PRO: 15 }, { ...seen, PRO: 12 });
    expect(await query(`select "values" from tier_limits where limit_key = 'PROMO_CODES'`)).toEqual(
      [{ values: { FREE: 1, PRO: 15, BUSINESS: 40, BRAND: 100 } }],
    );
    expect(
      await query(`select details from private.audit_log where action = 'limit.set'
                   order by occurred_at desc limit 1`),
    ).toEqual([{ details: { PRO: [12, 15] } }]);
  });

  it('do not take a code twice for new packs', async () => {
    const create = (credits: number) =>
      set(`admin_upsert_scanner_credit_pack('NOUVEAU', $1, 500, true, '{}')`, credits);
    await create(5);
    await expect(create(6)).rejects.toThrow('ERR-SETTING-005');
  });
});

it('a switch turned to where it stands changes nothing, neither the log nor the next run', async () => {
  const [term] = await query(
    `insert into reserved_name_terms (term) values ('Karité d’or') returning id`,
  );
  const [automation] = await query(
    `insert into admin_notification_automations (name, notification_kind, message, target_tab, target_scope,
       subscription_filter, cycle_minutes, next_run_at)
     values ('Relance', 'ADMIN_INFO', 'Bonjour', 'PAGES', 'ALL_MATCHING', 'ALL', 60, '2100-01-01') returning id`,
  );
  const turnOn = async () => {
    await set(`admin_set_blocked_email_domain('jetable.example', true)`);
    await set('admin_set_reserved_name_term_active($1, true)', term!.id);
    await set(`admin_set_feed_distribution_agent_active('DIST_1', true)`);
    await set('admin_set_notification_automation_enabled($1, true)', automation!.id);
    return query(`select count(*) as entries, max(next_run_at) as next_run
      from private.audit_log, admin_notification_automations`);
  };
  expect(await turnOn()).toEqual(await turnOn());
  expect(await turnOn()).toMatchObject([{ next_run: new Date('2100-01-01') }]);
});

it('staff find the payments that bought nothing', async () => {
  // For a Page, too, money goes back to whoever paid it.
  const pay = (kind: string) =>
    query(
      `insert into payments (account_id, page_id, idempotency_key, kind, item, quality, quantity, amount, currency, payment_method)
       values ($1, $3, gen_random_uuid(), 'SCAN_PASS', $2, 'GO', 1, 300, 'XAF', 'MOBILE_MONEY') returning id`,
      [ana.id, kind, shop],
    );
  const [[short], [settled]] = [await pay('SKIN_ANALYSIS'), await pay('SKIN_ANALYSIS')];
  for (const { id } of [short!, short!, settled!]) {
    await query(`select settle_payment($1, 'SUCCEEDED', 100)`, [id]);
  }
  await query(`select settle_payment($1, 'SUCCEEDED', 300)`, [settled!.id]);
  // However many plans are asked of them meanwhile.
  await query(
    `insert into payments (account_id, idempotency_key, kind, item, quantity, amount, currency, payment_method, awaits_staff)
     select $1, gen_random_uuid(), 'PLAN', 'PROFILE_PREMIUM', 1, 2000, 'XAF', 'CARD', true from generate_series(1, 120)`,
    [ana.id],
  );
  const found = await act(backend, admin, 'select * from admin_list_payments_to_check()', [], {
    aal: 'aal2',
  });
  expect(found).toHaveLength(121);
  await query(`update payments set status = 'CANCELLED' where awaits_staff`);
  expect(found.slice(0, 1)).toMatchObject([
    {
      payment_id: short!.id,
      reason: 'payment.too_little',
      paid: 100,
      price: 300,
      account_id: ana.id,
      page_id: null,
      buyer: 'Personne',
    },
  ]);
  await query('update accounts set erased_at = now() where id = $1', [ana.id]);
  expect(await set('page_id from admin_list_payments_to_check()')).toMatchObject([
    { page_id: shop },
  ]);

  const giveBack = () =>
    act(backend, admin, 'select admin_settle_refund($1)', [short!.id], { aal: 'aal2' });
  await giveBack();
  await expect(giveBack()).rejects.toThrow('ERR-PAY-023');
  // The aggregator tells it once more.
  await query(`select settle_payment($1, 'SUCCEEDED', 100)`, [short!.id]);
  expect(
    await act(backend, admin, 'select * from admin_list_payments_to_check()', [], { aal: 'aal2' }),
  ).toEqual([]);
});
