import { beforeEach, describe, expect, it } from 'vitest';
import type { Caller } from '../../local/db.ts';
import {
  giveRole,
  joinTeam,
  makePage,
  makePerson,
  makeStaff,
  type Person,
} from '../../tests/person.ts';
import { realHome, WITHOUT_SERVER } from '../../tests/postgres.ts';
import { photoFolderOf } from '../seed/call.ts';

// Two people, or one person twice, at the very same moment.

interface Try {
  sql: string;
  params?: unknown[];
  /** Without one it is the backend itself. */
  by?: Person;
  claims?: Record<string, unknown>;
  /** With the same parameters: what the first one still does while the second waits. */
  last?: string;
}

describe.skipIf(WITHOUT_SERVER)(`two at once ${WITHOUT_SERVER ?? ''}`, async () => {
  if (WITHOUT_SERVER) return;
  const home = await realHome();
  let ana: Person;
  let bob: Person;
  let shop: string;

  const query = async <Row = Record<string, unknown>>(sql: string, params: unknown[] = []) =>
    (await home.db.query<Row>(sql, params)).rows;

  /**
   * The second begins when the first has done all its work but is not finished, and the first ends when
   * the second has done its own or waits. Whatever was only looked up, and not held, is then taken twice.
   * Answers how many went through.
   */
  async function atOnce(first: Try, second = first): Promise<number> {
    let finish = () => {};
    const held = new Promise<void>((resolve) => {
      finish = resolve;
    });
    const send = ({ sql, params, by, claims, last }: Try, then?: () => Promise<void>) => {
      const caller: Caller | null = by
        ? { role: 'authenticated', claims: { sub: by.id, aal: 'aal1', ...claims } }
        : null;
      return home.db.run(caller, async (tx) => {
        await tx.query(sql, params);
        await then?.();
        if (then && last) await tx.query(last, params);
      });
    };
    let former!: Promise<void>;
    await new Promise<void>((resolve) => {
      former = send(first, () => {
        resolve();
        return held;
      });
      former.catch(resolve);
    });
    let ended = false;
    const latter = send(second).finally(() => {
      ended = true;
    });
    latter.catch(() => {});
    while (!ended && (await query('select from pg_locks where not granted')).length === 0);
    finish();
    const outcomes = await Promise.allSettled([former, latter]);
    for (const outcome of outcomes) {
      // What is refused, is refused in words that the app knows.
      if (outcome.status === 'rejected')
        expect(outcome.reason.message).toMatch(/^ERR-|^permission denied: /);
    }
    return outcomes.filter(({ status }) => status === 'fulfilled').length;
  }

  const call = (by: Person, sql: string, ...params: unknown[]): Try => ({
    sql: `select ${sql}`,
    params,
    by,
  });
  const limit = (key: string, most: number) =>
    query(
      `update tier_limits set "values" = (
         select jsonb_object_agg(tier, $2::int) from jsonb_object_keys("values") tier)
       where limit_key = $1`,
      [key, most],
    );
  const count = async (from: string, ...params: unknown[]) =>
    (await query(`select from ${from}`, params)).length;

  const soap: Try = {
    sql: `insert into products (page_id, name, price_amount) values ($1, 'Karité', 500) returning id`,
  };
  const sell = async () => (await query<{ id: string }>(soap.sql, [shop]))[0]!.id;

  beforeEach(async () => {
    ana = await makePerson(home);
    bob = await makePerson(home);
    shop = await makePage(home, bob);
  });

  describe('take a last place once:', () => {
    it('a person’s Pages', async () => {
      await limit('PAGES_PER_PROFILE', 1);
      const create = (handle: string) =>
        call(ana, `create_page('Chez Ana', $1, 'BOUTIQUE')`, `${handle}.${ana.id.slice(0, 8)}`);
      expect(await atOnce(create('un'), create('deux'))).toBe(1);
      await limit('PAGES_PER_PROFILE', 5);
    });

    it('a Page’s team', async () => {
      await limit('PAGE_ADMINS', 2);
      const carl = await makePerson(home);
      const invite = ({ id }: Person) => call(bob, `invite_page_member($1, $2, 'ADMIN')`, shop, id);
      expect(await atOnce(invite(ana), invite(carl))).toBe(1);
    });

    it('the Pages that somebody joins', async () => {
      await limit('PAGES_PER_PROFILE', 1);
      const other = await makePage(home, await makePerson(home));
      await query(
        `insert into page_members (page_id, account_id, role)
         select unnest(array[$1, $2]::uuid[]), $3, 'ADMIN'`,
        [shop, other, ana.id],
      );
      const accept = (page: string) => call(ana, 'accept_page_invitation($1)', page);
      expect(await atOnce(accept(shop), accept(other))).toBe(1);
      await limit('PAGES_PER_PROFILE', 5);
    });

    it.each([
      ['PROMO_CODES', `create_promotion($1, 'CODE' || $2, 'PERCENTAGE', 10, 'ALL_PRODUCTS')`],
      ['FOLLOW_CODES', 'create_page_follow_code($1, $2)'],
    ])('%s', async (key, procedure) => {
      await limit(key, 1);
      const create = (name: string) => call(bob, procedure, shop, name);
      expect(await atOnce(create('A'), create('B'))).toBe(1);
    });

    it('a shop’s products', async () => {
      await limit('CATALOG_PRODUCTS', 1);
      expect(await atOnce({ ...soap, params: [shop], by: bob })).toBe(1);
    });

    it('a shop’s ranges', async () => {
      await limit('CATALOG_RANGES', 1);
      const create = `save_range(jsonb_build_object('id', gen_random_uuid(), 'page_id', $1::uuid, 'name', 'Karité'),
        array[$2::uuid], '{}', '{}', '{}')`;
      expect(await atOnce(call(bob, create, shop, await sell()))).toBe(1);
    });

    it('products read from a photo', async () => {
      await query('update product_import_wallets set balance = 1 where page_id = $1', [shop]);
      await atOnce(call(bob, 'begin_product_import($1)', shop));
      expect(await count('product_import_runs where page_id = $1', shop)).toBe(1);
    });
  });

  describe('spend once:', () => {
    const ask = () => call(ana, `ask_assistant('Quel savon ?', 'NONE')`);
    const buyQuestions = (lots: number) =>
      query(
        `insert into assistant_question_lots (account_id, quality, questions, remaining, expires_at)
         select $1, 'GO', 1, 1, now() + interval '1 day' from generate_series(1, $2)`,
        [ana.id, lots],
      );

    it('the last question of the day', async () => {
      await limit('ASSISTANT_QUESTIONS_PER_DAY_PROFILE', 1);
      expect(await atOnce(ask())).toBe(1);
      await limit('ASSISTANT_QUESTIONS_PER_DAY_PROFILE', 0);
    });

    it('the last bought question, and one of each pack', async () => {
      await buyQuestions(1);
      expect(await atOnce(ask())).toBe(1);
      await buyQuestions(2);
      expect(await atOnce(ask())).toBe(2);
    });

    it.each(['credit', 'pass'])('the last %s for a scan', async (means) => {
      const photo = `${await photoFolderOf(home, ana.id)}/skin_analysis/a.jpg`;
      await query(`insert into storage.objects (bucket_id, name) values ('scanner-media', $1)`, [
        photo,
      ]);
      const pass = crypto.randomUUID();
      if (means === 'credit') {
        await query('update scanner_credit_wallets set balance = 1 where account_id = $1', [
          ana.id,
        ]);
      } else {
        await query(
          `insert into scanner_scan_passes (id, account_id, action, quality, source)
           values ($1, $2, 'SKIN_ANALYSIS', 'GO', 'ADMIN_GIFT')`,
          [pass, ana.id],
        );
      }
      const begin = call(
        ana,
        `begin_scan_run('SKIN_ANALYSIS', 'GO', array[$1], null, $2)`,
        photo,
        means === 'pass' ? pass : null,
      );
      expect(await atOnce(begin)).toBe(1);
      expect(await count('scanner_runs where account_id = $1', ana.id)).toBe(1);
    });
  });

  describe('order and pay once:', () => {
    it.each([
      ['sent again', 2, (order: string) => [order, order]],
      ['from two devices', 1, (order: string) => [order, crypto.randomUUID()]],
    ])('a cart %s', async (_, through, orders) => {
      await query('insert into cart_items (account_id, product_id, quantity) values ($1, $2, 1)', [
        ana.id,
        await sell(),
      ]);
      const [first, second] = orders(crypto.randomUUID()).map((order) =>
        call(ana, `submit_cart_order($1, 'Ana', p_order_id => $2)`, shop, order),
      );
      expect(await atOnce(first!, second)).toBe(through);
      expect(await count('orders where buyer_account_id = $1', ana.id)).toBe(1);
    });

    const request = (key: string) =>
      call(
        ana,
        `request_scan_pass_payment('SKIN_ANALYSIS', 'GO', null, $1, 'MOBILE_MONEY', '{"amount": 300}')`,
        key,
      );
    const payments = () =>
      query<{ id: string; amount: number; asked_at: Date | null }>(
        'select id, amount, asked_at from payments where account_id = $1',
        [ana.id],
      );

    it('a payment asked for again', async () => {
      expect(await atOnce(request(crypto.randomUUID()))).toBe(2);
      expect(await payments()).toHaveLength(1);
    });

    it('two payments for the same thing, of which the phone hears one', async () => {
      await query(`insert into payment_network_rates (network_code, country_code, network_name,
          country_name, currency, payin_available)
        values ('FLEUVE_CG', 'CG', 'Fleuve', 'Congo', 'XAF', true)`);
      await atOnce(request(crypto.randomUUID()), request(crypto.randomUUID()));
      const [first, second] = (await payments()).map(({ id }) =>
        call(ana, `begin_payment($1, 'FLEUVE_CG', 'CG', '+242066123456')`, id),
      );
      expect(await atOnce(first!, second)).toBe(2);
      expect((await payments()).filter(({ asked_at }) => asked_at)).toHaveLength(1);
    });

    describe('a Page’s plan', () => {
      const ask = async (by: Person, plan = 'PAGE_PRO') => {
        await query(
          `insert into payment_network_rates (network_code, country_code, network_name, country_name, currency, payin_available)
           values ('FLEUVE_CG', 'CG', 'Fleuve', 'Congo', 'XAF', true) on conflict do nothing`,
        );
        const [payment] = await query<{ id: string }>(
          `insert into payments (account_id, page_id, idempotency_key, kind, item, quantity, amount, currency, payment_method)
           values ($1, $2, gen_random_uuid(), 'PLAN', $3, 1, 4950, 'XAF', 'MOBILE_MONEY') returning id`,
          [by.id, shop, plan],
        );
        return call(by, `begin_payment($1, 'FLEUVE_CG', 'CG', '+242066123456')`, payment!.id);
      };
      const start = (plan: string, paid: number): Try => ({
        sql: `select private.start_plan(null, $1, $2, 'MOBILE_MONEY', $3)`,
        params: [shop, plan, paid],
      });

      it.each(['PAGE_PRO', 'PAGE_BRAND'])('that two of its team want, and %s', async (other) => {
        await joinTeam(home, shop, ana, 'ADMIN');
        expect(await atOnce(await ask(ana), await ask(bob, other))).toBe(1);
      });

      it('that a better one is paid over', async () => {
        expect(await atOnce(start('PAGE_BRAND', 50000), await ask(bob))).toBe(1);
      });

      it('that somebody ends while another month of it is paid', async () => {
        const { sql, params } = start('PAGE_PRO', 4950);
        await query(sql, params);
        const [plan] = await query(
          'select ends_at::text from subscriptions where subject_page_id = $1',
          [shop],
        );
        const end = call(bob, `cancel_own_subscription($1, 'PRO', $2)`, shop, plan!.ends_at);
        expect(await atOnce(start('PAGE_PRO', 4950), end)).toBe(1);
      });
    });

    it('a payment that is confirmed twice', async () => {
      await query(
        `select request_subscription_payment('profile', null, 'PREMIUM', gen_random_uuid(), 'MOBILE_MONEY', '{"amount": 2000}')
         from set_config('request.jwt.claims', $1, true)`,
        [JSON.stringify({ sub: ana.id })],
      );
      const [payment] = await payments();
      const confirm: Try = {
        sql: `select settle_payment($1, 'SUCCEEDED', $2)`,
        params: [payment!.id, payment!.amount],
      };
      expect(await atOnce(confirm)).toBe(2);
      expect(
        await query(
          `select ends_at < now() + interval '32 days' as one_month from subscriptions
           where subject_account_id = $1`,
          [ana.id],
        ),
      ).toEqual([{ one_month: true }]);
    });
  });

  it('get no time back for credits that they use at that moment', async () => {
    const start = (plan: string, paid: number): Try => ({
      sql: `select private.start_plan(null, $1, $2, 'MOBILE_MONEY', $3)`,
      params: [shop, plan, paid],
    });
    await query(start('PAGE_BRAND', 50000).sql, start('PAGE_BRAND', 50000).params);
    const spend: Try = { sql: 'select private.spend_scan_credits(null, $1, 300)', params: [shop] };
    expect(await atOnce(spend, start('PAGE_PRO', 4950))).toBe(2);
    const short = `subscriptions where subject_page_id = $1 and status = 'ACTIVE' and ends_at < now() + interval '32 days'`;
    expect(await count(short, shop)).toBe(1);
  });

  it('get the newer of two plans whose payments are confirmed at once', async () => {
    const asked = await query<{ id: string }>(
      `insert into payments (account_id, page_id, idempotency_key, kind, item, quantity, amount, currency, payment_method, created_at)
       select $1, $2, gen_random_uuid(), 'PLAN', item, 1, amount, 'XAF', 'MOBILE_MONEY', now() - ago
       from (values ('PAGE_PRO', 4950, interval '5 minutes'), ('PAGE_BUSINESS', 15000, interval '1 minute')) plan (item, amount, ago)
       returning id`,
      [ana.id, shop],
    );
    const [pro, business] = asked.map(
      ({ id }): Try => ({
        sql: `select settle_payment($1, 'SUCCEEDED', 15000)`,
        params: [id],
      }),
    );
    expect(await atOnce(pro!, business)).toBe(2);
    expect(await count(`pages where id = $1 and subscription_tier = 'BUSINESS'`, shop)).toBe(1);
  });

  it('give money back for a plan that staff give at the moment of its payment', async () => {
    const [payment] = await query<{ id: string }>(
      `insert into payments (account_id, idempotency_key, kind, item, quantity, amount, currency, payment_method)
       values ($1, gen_random_uuid(), 'PLAN', 'PROFILE_PREMIUM', 1, 2000, 'XAF', 'MOBILE_MONEY') returning id`,
      [ana.id],
    );
    const give: Try = {
      ...call(await makeStaff(home), `admin_set_profile_subscription_tier($1, 'PREMIUM')`, ana.id),
      claims: { aal: 'aal2' },
    };
    const confirm: Try = {
      sql: `select settle_payment($1, 'SUCCEEDED', 2000)`,
      params: [payment!.id],
    };
    expect(await atOnce(give, confirm)).toBe(2);
    expect(
      await count(
        `private.audit_log where target_id = $1 and action = 'payment.plan_given'`,
        payment!.id,
      ),
    ).toBe(1);
  });

  describe('decide once, though two of the staff do:', () => {
    const rival = async (sql: string, ...params: unknown[]): Promise<Try> => ({
      ...call(await makeStaff(home), sql, ...params),
      claims: { aal: 'aal2' },
    });

    it('about somebody’s identity', async () => {
      const [asked] = await query<{ id: string }>(
        `insert into identity_verification_requests (account_id, level, status) values ($1, 1, 'REVIEW')
         returning id`,
        [ana.id],
      );
      const decide = (decision: string) =>
        rival('admin_review_identity_verification($1, $2)', asked!.id, decision);
      expect(await atOnce(await decide('APPROVED'), await decide('REJECTED'))).toBe(1);
    });

    it('about a plan that was asked of them', async () => {
      await query(
        `insert into payments (account_id, idempotency_key, kind, item, quantity, amount, currency, payment_method, awaits_staff)
         values ($1, gen_random_uuid(), 'PLAN', 'PROFILE_PREMIUM', 1, 2000, 'XAF', 'CARD', true)`,
        [ana.id],
      );
      const give = () => rival(`admin_set_profile_subscription_tier($1, 'PREMIUM')`, ana.id);
      await atOnce(await give(), await give());
      expect(
        await count(
          `subscriptions where subject_account_id = $1 and ends_at < now() + interval '32 days'`,
          ana.id,
        ),
      ).toBe(1);
    });

    it('about a suspension', async () => {
      const suspend = () =>
        rival(`admin_apply_decision('account', $1, 'SUSPEND', 'Arnaque', 3)`, ana.id);
      expect(await atOnce(await suspend(), await suspend())).toBe(1);
    });

    it('about a case, with the same warning', async () => {
      const warn = () =>
        rival(
          `admin_apply_decision('account', $1, 'WARN', p_severity => 'LOW', p_if_open => true)`,
          ana.id,
        );
      expect(await atOnce(await warn(), await warn())).toBe(1);
      expect(await count('moderation_decisions where account_id = $1', ana.id)).toBe(1);
    });

    it('about an appeal', async () => {
      const [appeal] = await query<{ id: string }>(
        `with opened as (
           insert into moderation_cases (target_type, target_id, account_id) values ('account', $1, $1) returning id),
         decided as (
           insert into moderation_decisions (case_id, account_id, action, severity)
           select id, $1, 'WARN', 'LOW' from opened returning id)
         insert into ai_appeals (decision_id, account_id, argument)
         select id, $1, 'Je conteste cet avis.' from decided returning id`,
        [ana.id],
      );
      const answer = (outcome: string) =>
        rival('admin_resolve_appeal($1, $2)', appeal!.id, outcome);
      expect(await atOnce(await answer('ACCEPTED'), await answer('REJECTED'))).toBe(1);
    });

    it('about a product that its shop deletes, whose photos an appeal may bring back', async () => {
      const product = await sell();
      await query(
        `insert into product_media (product_id, url) values ($1, 'product-media/karite.jpg')`,
        [product],
      );
      const remove = await rival(`admin_apply_decision('product', $1, 'REMOVE_CONTENT')`, product);
      expect(await atOnce(remove, call(bob, 'delete_product($1)', product))).toBe(2);
      expect(await count('product_media where product_id = $1', product)).toBe(1);
    });

    it('about a limit that both have on their screen', async () => {
      await limit('PROMO_CODES', 1);
      const change = (most: number) =>
        rival(
          `admin_set_tier_limits('PROMO_CODES', jsonb_build_object('BRAND', $1::int), '{"BRAND": 1}')`,
          most,
        );
      expect(await atOnce(await change(5), await change(6))).toBe(1);
    });

    it('about who still manages the roles', async () => {
      await query('delete from admin_role_assignments');
      const take = (by: Person, from: Person): Try => ({
        sql: 'delete from admin_role_assignments where account_id = $1',
        params: [from.id],
        by,
        claims: { aal: 'aal2' },
      });
      for (const person of [ana, bob]) await giveRole(home, person);
      await atOnce(take(ana, bob), take(bob, ana));
      expect(await count('admin_role_assignments')).toBe(1);
    });
  });

  it('keep what timed work has done, though a part of it never ends', async () => {
    const open = () => count(`subscriptions where status = 'ACTIVE' and ends_at <= now()`);
    const renewed = () => count('product_import_wallets where period_renews_at > now()');
    await query(
      `insert into subscriptions (subject_account_id, plan_code, ends_at) values ($1, 'PROFILE_PREMIUM', now())`,
      [ana.id],
    );
    await query('update product_import_wallets set period_renews_at = now()');
    // Comes after the end of plans, and before the new month of fills.
    await query(`create function jobs.last_for_ever(at timestamptz) returns void language sql
      as 'select pg_sleep(600)'`);
    const round = async () => {
      const running = query('call jobs.run(now())').catch(({ message }) => message);
      const slow = `pg_stat_activity where wait_event = 'PgSleep'`;
      await expect.poll(() => count(slow), { timeout: 20_000 }).toBe(1);
      await query(`select pg_cancel_backend(pid) from ${slow}`);
      expect(await running).toMatch('cancel');
    };
    await round();
    expect([await open(), await renewed()]).toEqual([0, 0]);
    await round();
    expect(await renewed()).toBeGreaterThan(0);
    await query('drop function jobs.last_for_ever');
  });

  it('leave no picture behind that is let go of while the night’s round looks at it', async () => {
    const url = `post-media/${crypto.randomUUID()}.jpg`;
    await query(
      `insert into storage.objects (bucket_id, name) select split_part($1, '/', 1), split_part($1, '/', 2)`,
      [url],
    );
    await query(
      `insert into private.uploads (url, account_id, bytes, kept_until) values ($1, $2, 1, now())`,
      [url, ana.id],
    );
    await query(
      `with post as (
         insert into posts (author_account_id, type, visibility) values ($2, 'IMAGE', 'MEMBERS') returning id)
       insert into post_media (post_id, url, position) select id, $1, 0 from post`,
      [url, ana.id],
    );
    await atOnce(
      { sql: 'delete from post_media where url = $1', params: [url] },
      { sql: 'select private.settle_uploads(now())' },
    );
    expect(await count('private.uploads where url = $1 and kept_until > now()', url)).toBe(1);
  });

  describe('speak about what is being deleted:', () => {
    const post = async () =>
      (
        await query<{ id: string }>(
          `insert into posts (author_account_id, type, body, visibility) values ($1, 'TEXT', 'Bonjour', 'MEMBERS')
           returning id`,
          [bob.id],
        )
      )[0]!.id;

    // A constraint would refuse them in words that the app takes for the end of the session.
    it.each([
      ['views', 2, `select record_post_view($1, 'FEED') where $2::uuid is not null`],
      [
        'comments',
        1,
        `insert into comments (post_id, author_account_id, body) values ($1, $2, 'Oh')`,
      ],
      ['shares', 1, 'insert into shares (post_id, account_id) values ($1, $2)'],
      [
        'reactions',
        1,
        `insert into reactions (target_type, target_id, account_id, reaction_type) values ('post', $1, $2, 'LIKE')`,
      ],
    ])('%s of a post', async (_, through, sql) => {
      const id = await post();
      expect(
        await atOnce(call(bob, 'delete_post($1)', id), { sql, params: [id, ana.id], by: ana }),
      ).toBe(through);
      expect(await count('reactions where target_id = $1', id)).toBe(0);
    });

    it('an answer to a comment', async () => {
      const about = await post();
      const comment = crypto.randomUUID();
      const write = (by: Person, id: string, answers: string | null): Try => ({
        sql: `insert into comments (id, post_id, parent_comment_id, author_account_id, body)
          values ($1, $2, $3, $4, 'Merci')`,
        params: [id, about, answers, by.id],
        by,
      });
      await atOnce(write(bob, comment, null), call(ana, 'get_account_status()'));
      const answer = write(ana, crypto.randomUUID(), comment);
      expect(await atOnce(call(bob, 'delete_comment($1)', comment), answer)).toBe(1);
    });

    it('a message, which the other one hides', async () => {
      const [message] = await query<{ id: string }>(
        `insert into messages (conversation_id, sender_account_id, body)
         values (private.open_direct_conversation($1, $2), $2, 'Bonjour') returning id`,
        [ana.id, bob.id],
      );
      const hide: Try = {
        sql: 'insert into message_deletions (message_id, account_id) values ($1, $2)',
        params: [message!.id, ana.id],
        by: ana,
      };
      expect(await atOnce(call(bob, 'delete_message($1)', message!.id), hide)).toBe(2);
    });
  });

  /** A phone on which somebody is signed in. */
  const signInOnPhone = async ({ id }: Person) =>
    (
      await query<{ id: string }>(
        `with session as (insert into auth.sessions (id, user_id, created_at, updated_at)
           values (gen_random_uuid(), $1, now(), now()) returning id)
         insert into devices (id, account_id, session_id, push_token)
         select gen_random_uuid(), $1, id, gen_random_uuid()::text from session returning id`,
        [id],
      )
    )[0]!.id;

  it('hear from somebody while their phone signs out', async () => {
    const signOut: Try = {
      sql: 'delete from devices where id = $1',
      params: [await signInOnPhone(bob)],
    };
    expect(await atOnce(signOut, call(ana, 'send_friend_request($1)', bob.id))).toBe(2);
    expect(await count('notifications where account_id = $1', bob.id)).toBe(1);
  });

  it('are sent as many pushes as were asked for, however many wait since a broadcast', async () => {
    const phone = await signInOnPhone(bob);
    const wait = (many: number) =>
      query(
        `insert into private.push_queue (device_id, type) select $1, 'ADMIN_INFO' from generate_series(1, $2::int)`,
        [phone, many],
      );
    // The database plans for what it found on a quiet day: all were sent.
    await wait(1);
    await query('delete from private.push_queue');
    await query('analyze private.push_queue');
    await wait(3000);
    expect(await count('take_pushes(100)')).toBe(100);
    await query('delete from private.push_queue');
  });

  it('are warned of a dangerous ingredient, though another is added at that moment', async () => {
    const ingredients = await query<{ id: string }>(
      `insert into ingredients (inci_name) values ('Hydroquinone'), ('Aqua') returning id`,
    );
    await query(`insert into ingredient_flags (ingredient_id, risk_level) values ($1, 'RED')`, [
      ingredients[0]!.id,
    ]);
    const product = await sell();
    const [first, second] = ingredients.map(({ id }) =>
      call(
        bob,
        `change_composition($1, '{}', jsonb_build_array(jsonb_build_object('ingredient_id', $2::uuid)))`,
        product,
        id,
      ),
    );
    expect(await atOnce(first!, second)).toBe(2);
    expect(await query('select safety_status from products where id = $1', [product])).toEqual([
      { safety_status: 'DANGEROUS' },
    ]);
  });

  it('both count in the rating of what they review', async () => {
    const product = await sell();
    const review = (by: Person): Try => ({
      sql: 'insert into reviews (product_id, account_id, rating) values ($1, $2, 4)',
      params: [product, by.id],
      by,
    });
    expect(await atOnce(review(ana), review(await makePerson(home)))).toBe(2);
    expect(await query('select rating_count from products where id = $1', [product])).toEqual([
      { rating_count: 2 },
    ]);
  });

  it('leave nothing of their messages in the list, when both delete theirs', async () => {
    const write = async (by: Person) =>
      (
        await query<{ id: string }>(
          `insert into messages (conversation_id, sender_account_id, body)
           values (private.open_direct_conversation($1, $2), $3, 'Secret') returning id`,
          [ana.id, bob.id, by.id],
        )
      )[0]!.id;
    const [first, last] = [await write(ana), await write(bob)];
    const remove = (by: Person, message: string) => call(by, 'delete_message($1)', message);
    expect(await atOnce(remove(ana, first), remove(bob, last))).toBe(2);
    expect(
      await count(
        `conversations c join conversation_members m on m.conversation_id = c.id
         where m.account_id = $1 and c.last_message_preview is not null`,
        ana.id,
      ),
    ).toBe(0);
  });

  it('have one conversation, when two Pages write to each other', async () => {
    const other = await makePage(home, ana);
    const write = (by: Person, to: string, as: string) =>
      call(by, 'start_page_conversation($1, $2)', to, as);
    expect(await atOnce(write(ana, shop, other), write(bob, other, shop))).toBe(2);
    expect(await count('conversations where page_id in ($1, $2)', shop, other)).toBe(1);
  });

  it('hear from the team once, though its message is sent twice', async () => {
    const send: Try = {
      ...call(
        await makeStaff(home),
        `admin_send_notification('PROFILES', 'ADMIN_INFO', 'SINGLE', 'Bonjour', p_target_id => $1, p_id => $1)`,
        ana.id,
      ),
      claims: { aal: 'aal2' },
    };
    expect(await atOnce(send)).toBe(2);
    expect(await count('notifications where account_id = $1', ana.id)).toBe(1);
  });

  it.each([
    ['after', 1],
    ['before', 2],
  ])('are neither friends nor followers of whom they block a moment %s', async (order, through) => {
    const block: Try = {
      sql: 'insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)',
      params: [bob.id, ana.id],
      by: bob,
    };
    const ask = call(ana, 'send_friend_request($1)', bob.id);
    const follow: Try = {
      sql: 'insert into follows (follower_account_id, target_page_id) values ($1, $2)',
      params: [ana.id, shop],
      by: ana,
    };
    for (const approach of [ask, follow]) {
      await query('delete from blocks');
      const tries: [Try, Try] = order === 'after' ? [block, approach] : [approach, block];
      expect(await atOnce(...tries)).toBe(through);
    }
    const open = `friendships where status <> 'REMOVED' and $1 in (account_a_id, account_b_id)`;
    expect(await count(open, ana.id)).toBe(0);
    expect(await count('follows where follower_account_id = $1', ana.id)).toBe(0);
  });

  it('order nothing from a shop that is closing', async () => {
    await query('insert into cart_items (account_id, product_id, quantity) values ($1, $2, 1)', [
      ana.id,
      await sell(),
    ]);
    const order = call(ana, `submit_cart_order($1, 'Ana')`, shop);
    expect(await atOnce(call(bob, 'delete_page($1)', shop), order)).toBe(1);
  });

  describe('don’t wait for each other:', () => {
    it('a payment that is confirmed, and the end of its buyer’s account', async () => {
      const [payment] = await query<{ id: string }>(
        `insert into payments (account_id, idempotency_key, kind, item, quantity, amount, currency, payment_method)
         values ($1, gen_random_uuid(), 'PLAN', 'PROFILE_PREMIUM', 1, 2000, 'XAF', 'MOBILE_MONEY') returning id`,
        [ana.id],
      );
      const erase: Try = {
        sql: 'select private.hold_plan($1, null)',
        last: 'update payments set payer = null where account_id = $1',
        params: [ana.id],
      };
      const confirm: Try = {
        sql: `select settle_payment($1, 'SUCCEEDED', 2000)`,
        params: [payment!.id],
      };
      expect(await atOnce(erase, confirm)).toBe(2);
    });

    it('somebody who signs out, and the end of their account', async () => {
      const phone = await signInOnPhone(ana);
      await query(`select private.start_plan($1, null, 'PROFILE_PREMIUM', 'MOBILE_MONEY', 2000)`, [
        ana.id,
      ]);
      const signOut: Try = {
        sql: 'select from auth.sessions where id = (select session_id from devices where id = $1) for update',
        last: 'delete from devices where id = $1',
        params: [phone],
      };
      const erase: Try = { sql: 'select private.erase_account($1)', params: [ana.id] };
      expect(await atOnce(signOut, erase)).toBe(2);
    });

    it('a product that is deleted, and its shop', async () => {
      const product = await sell();
      await query(
        `insert into product_media (product_id, url) values ($1, 'product-media/karite.jpg')`,
        [product],
      );
      const remove: Try = {
        sql: 'select from products where id = $1 for no key update',
        last: 'delete from product_media where product_id = $1',
        params: [product],
      };
      expect(await atOnce(remove, call(bob, 'delete_page($1)', shop))).toBe(2);
    });

    it.each<[string, () => Try | Promise<Try>]>([
      ['the end of their shop', () => call(bob, 'delete_page($1)', shop)],
      [
        'a name that staff give to what is in both',
        () => ({
          sql: `with known as (insert into ingredients (inci_name) values ('Lanolin') returning id)
            select private.resolve_pending('Lanoline', id) from known`,
        }),
      ],
      [
        'the end of whoever reviewed both',
        () => ({ sql: 'select private.ban($1, null, null)', params: [ana.id] }),
      ],
      [
        'the end of their seller, who reviewed the second before',
        async () => {
          await query(
            `insert into reviews (product_id, account_id, rating)
             select id, $2, 1 from products where page_id = $1 order by id desc limit 1`,
            [shop, bob.id],
          );
          return { sql: 'select private.ban($1, null, null)', params: [bob.id] };
        },
      ],
    ])('a change of two products, and %s', async (_, other) => {
      await limit('CATALOG_PRODUCTS', 2);
      // Found in the other order.
      const products = [crypto.randomUUID(), crypto.randomUUID()].sort();
      await query(
        `insert into products (id, page_id, name, created_at)
         values ($2, $3, 'Savon', now()), ($1, $3, 'Savon', now() - interval '1 day')`,
        [...products, shop],
      );
      for (const product of products.toReversed()) {
        await query(
          `with reviewed as (insert into reviews (product_id, account_id, rating) values ($1, $2, 1))
           insert into product_ingredients (product_id, suggested_name, position) values ($1, 'Lanoline', 0)`,
          [product, ana.id],
        );
      }
      const hold = (place: number) =>
        `select from products where id = ($1::uuid[])[${place}] for no key update`;
      const change: Try = { sql: hold(1), last: hold(2), params: [products] };
      expect(await atOnce(change, await other())).toBe(2);
    });

    it('a product that an appeal brings back, and a change of its range', async () => {
      await limit('CATALOG_PRODUCTS', 2);
      const [kept, removed] = [await sell(), await sell()];
      const range = crypto.randomUUID();
      await query(
        `with made as (insert into product_ranges (id, page_id, name) values ($1, $2, 'Mains'))
         insert into product_range_items select $1, id, 0 from unnest($3::uuid[]) id`,
        [range, shop, [kept, removed]],
      );
      await query(
        `with opened as (
           insert into moderation_cases (target_type, target_id, page_id) values ('product', $1, $2) returning id)
         insert into moderation_decisions (case_id, page_id, action) select id, $2, 'REMOVE_CONTENT' from opened`,
        [removed, shop],
      );
      await query(`select private.remove_content('product', $1)`, [removed]);
      const restore: Try = {
        sql: 'select private.hold_standing(null, $1)',
        params: [shop],
        last: 'select private.restore_content(id) from moderation_decisions where page_id = $1',
      };
      const save = `save_range(jsonb_build_object('id', $1::uuid, 'name', 'Pieds'), array[$2::uuid], '{}', '{}', '{}')`;
      expect(await atOnce(restore, call(bob, save, range, kept))).toBe(2);
      expect(await count('product_range_items where range_id = $1', range)).toBe(2);
    });

    it('two rounds of pushes that each find a phone without the app', async () => {
      const phones = [await signInOnPhone(ana), await signInOnPhone(bob)];
      const sent: string[] = [];
      for (const phone of phones) {
        const [news] = await query<{ id: string }>(
          `insert into private.push_queue (device_id, type) values ($1, 'FOLLOW') returning id`,
          [phone],
        );
        sent.push(news!.id);
      }
      const settle = (phone: string, news: string) =>
        `select settle_pushes(array[${news}]::bigint[], array(select push_token from devices where id = '${phone}'))`;
      const none = crypto.randomUUID();
      expect(
        await atOnce(
          { sql: settle(phones[0]!, '0'), last: settle(none, sent[1]!) },
          { sql: settle(phones[1]!, sent[0]!) },
        ),
      ).toBe(2);
    });

    it('two scans that match products of the same shops', async () => {
      const shops = [shop, await makePage(home, bob)].sort();
      const products = [];
      for (const id of shops) products.push((await query<{ id: string }>(soap.sql, [id]))[0]!.id);
      const [run] = await query<{ id: string }>(
        `insert into scanner_runs (action, quality, account_id, started_by, photos)
         values ('PRODUCT_AUTHENTICITY', 'GO', $1, $1, '{a.jpg}') returning id`,
        [ana.id],
      );
      const match = (place: number) =>
        `insert into page_events (page_id, event_type, product_id)
         select ($1::uuid[])[${place}], 'AUTHENTICITY_MATCH', ($2::uuid[])[${place}]`;
      const other: Try = { sql: match(1), last: match(2), params: [shops, products] };
      const save: Try = {
        sql: `select save_authenticity_scan($1, '{"decision": "AUTHENTIC", "confidence": 1, "verification_tier": "N0"}',
          (select jsonb_agg(jsonb_build_object('product_id', id, 'similarity', 1) order by place desc)
           from unnest($2::uuid[]) with ordinality as given (id, place)), true)`,
        params: [run!.id, products],
      };
      expect(await atOnce(other, save)).toBe(2);
    });
  });

  it('become friends once, when each asks the other', async () => {
    const befriending = (by: Person, other: Person) =>
      call(by, 'send_friend_request($1)', other.id);
    expect(await atOnce(befriending(ana, bob), befriending(bob, ana))).toBe(2);
    expect(await count('friendships where $1 in (account_a_id, account_b_id)', ana.id)).toBe(1);
  });
});
