/*
 * Tests what staff can send out: broadcasts to people and Pages, their e-mails, recommendations of
 * a Page or product, and automations that repeat them. Calls go through the signed-in staff
 * member's client, while direct SQL prepares states and reads private tables. All tests share one
 * database, so the outer `beforeEach` first puts earlier accounts and Pages out of reach and then
 * makes three new accounts, on which the exact counts rest. Notifications are there once a send
 * returns, but e-mails wait in a queue until timed work moves them to the outbox.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { runTimedWork } from '../../local/timers.ts';
import {
  joinTeam,
  makePage,
  makePerson,
  makeStaff,
  type Person,
  publishPost,
} from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let staff: Person;
let ana: Person;
let bob: Person;

/**
 * Runs on the database connection itself and not through a person's client, so tests can set up
 * states and read the `private` schema.
 */
const query = async <Row = Record<string, unknown>>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

/**
 * Reads `staff` when it is called, so a test that assigns another person to `staff` changes who
 * acts from then on. The thrown error keeps only the message, which is where the ERR codes are
 * matched.
 */
async function call<Reply = unknown>(procedure: string, args: object): Promise<Reply> {
  const { data, error } = await staff.client.rpc(procedure, args);
  if (error) throw new Error(error.message);
  return data;
}

// Everybody of the tests before is out of reach.
beforeEach(async () => {
  // Must run before the new accounts are made, or they would be suspended too. Without it, people
  // of earlier tests would be counted in every ALL_MATCHING audience.
  await query(`update accounts set status = 'SUSPENDED'`);
  await query(`update pages set deleted_at = now()`);
  await query(`delete from private.emails`);
  // Some tests lower the limit to 0, 1 or 2, and the setting outlives them in the shared database.
  await query(`update platform_settings set value = 200 where key = 'EMAIL_DAILY_SEND_CAP'`);
  // Empties the array in place, so whoever already holds it sees it empty too.
  backend.outbox.messages.length = 0;
  backend.outbox.failing = false;
  staff = await makeStaff(backend);
  [ana, bob] = [await makePerson(backend), await makePerson(backend)];
});

/**
 * With nothing added this reaches three people: the staff member, who is part of the audience, Ana
 * and Bob.
 */
const everybody = { p_target_tab: 'PROFILES', p_target_scope: 'ALL_MATCHING' };
/**
 * The spaces around the message are deliberate: the stored message and the e-mail are both
 * expected to begin with a bare "Bonjour".
 */
const news = { ...everybody, p_notification_type: 'ADMIN_INFO', p_message: ' Bonjour ' };
/**
 * `more` is spread last, so a test can override any default. The procedure answers with a list of
 * rows, of which the first is the result.
 */
const send = async (more: object = {}) =>
  (
    await call<{ broadcast_id: string; recipient_count: number; email_count: number }[]>(
      'admin_send_notification',
      { ...news, ...more },
    )
  )[0]!;
/**
 * Takes the audience alone, without type or message, so the preview can be compared with what
 * `send` later reports for the same filters.
 */
const count = (more: object = {}) =>
  call<number>('admin_preview_notification_recipients', { ...everybody, ...more });
const reach = async (more: object = {}) =>
  (await call<{ count: number }>('admin_preview_broadcast_email_reach', { ...everybody, ...more }))
    .count;
/**
 * The SQL names no account, so the count rests on `act` running it as that person, with only the
 * rows they may see.
 */
const heard = async (person: Person) =>
  (await act(backend, person, 'select type, target_id from notifications')).length;
/**
 * Returns all e-mails since the test began, not just those of this round, because the outbox is
 * not emptied in between. Expected lengths therefore add up from call to call.
 */
const letters = async () => {
  await runTimedWork(backend);
  return backend.outbox.messages.filter(({ kind }) => kind === 'email');
};

describe('the audience', () => {
  // Each row holds the filters, the number of recipients and the number who get an e-mail. Bob's
  // address is unconfirmed, so he counts as a recipient but not as a reader: everybody is 3 and 2,
  // and PHONE_EMPTY leaves the staff member and Bob, hence 2 and 1.
  it('is the same for the preview and for the message, whatever is chosen', async () => {
    await query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [ana.id]);
    await query(`update accounts set declared_phone = '+242066000000' where id = $1`, [ana.id]);
    await query(`update auth.users set email_confirmed_at = null where id = $1`, [bob.id]);
    // Both Pages belong to Ana, whose account is PREMIUM, yet the PREMIUM filter on Pages finds
    // one. It goes by the Page's own tier and not by its owner's.
    const pages = [await makePage(backend, ana, { tier: 'BRAND' }), await makePage(backend, ana)];
    await query(`update pages set description = 'Savons' where id = $1`, [pages[0]]);
    const pagesOf = { p_target_tab: 'PAGES' };
    for (const [audience, people, readers] of [
      [{}, 3, 2],
      [{ p_subscription_filter: 'PREMIUM' }, 1, 1],
      [{ p_reminder_criterion: 'PHONE_EMPTY' }, 2, 1],
      [{ p_reminder_criterion: 'EMAIL_UNVERIFIED' }, 1, 0],
      [{ p_reminder_criterion: 'AVATAR_EMPTY', p_subscription_filter: 'FREE' }, 2, 1],
      // One person has both Pages, and gets one e-mail.
      [pagesOf, 2, 1],
      [{ ...pagesOf, p_subscription_filter: 'PREMIUM' }, 1, 1],
      [{ ...pagesOf, p_reminder_criterion: 'DESCRIPTION_EMPTY' }, 1, 1],
      [{ p_target_scope: 'SINGLE', p_target_id: bob.id }, 1, 0],
    ] as const) {
      // Passed to `expect` as its message, so a failure names the row of the table that caused it.
      const about = JSON.stringify(audience);
      expect([await count(audience), await reach(audience)], about).toEqual([people, readers]);
      // A reminder needs a criterion and is refused without one, so the type follows from the
      // filters of the row.
      const type = 'p_reminder_criterion' in audience ? 'ADMIN_REMINDER' : 'ADMIN_INFO';
      const sent = await send({ ...audience, p_notification_type: type, p_channel: 'BOTH' });
      expect(sent, about).toMatchObject({ recipient_count: people, email_count: readers });
      // A notification keeps the broadcast's id as text in `target_id`, hence the cast of `$1`.
      // Counting the stored rows checks the numbers that the reply claims.
      const told = `select count(*)::int as told, (select count(*)::int from private.emails where broadcast_id = $1) as mailed
        from notifications where target_id = $1::text`;
      expect(await query(told, [sent.broadcast_id]), about).toEqual([
        { told: people, mailed: readers },
      ]);
    }
  });

  // Each case spoils one thing in a message that would otherwise be accepted. ADDRESS_EMPTY fails
  // because the default target is PROFILES, and PROSPECTION because recommendations have a
  // procedure of their own.
  it.each([
    ['an empty message', { p_message: ' \n ' }, '090'],
    ['a message too long', { p_message: 'a'.repeat(1001) }, '090'],
    ['no target', { p_target_scope: 'SINGLE' }, '090'],
    ['a reminder of nothing', { p_notification_type: 'ADMIN_REMINDER' }, '090'],
    [
      'a reminder that Pages alone have',
      { p_notification_type: 'ADMIN_REMINDER', p_reminder_criterion: 'ADDRESS_EMPTY' },
      '090',
    ],
    ['an unknown channel', { p_channel: 'SMS' }, '090'],
    ['a recommendation in disguise', { p_notification_type: 'PROSPECTION' }, '090'],
  ])('%s is refused', async (_, more, code) => {
    await expect(send(more)).rejects.toThrow(`ERR-ADMIN-${code}`);
  });

  // Code 083 tells staff that the target exists but is suspended, apart from the 090 of a
  // malformed request.
  it('a suspended target is refused as such', async () => {
    await query(`update accounts set status = 'SUSPENDED' where id = $1`, [bob.id]);
    const sending = send({ p_target_scope: 'SINGLE', p_target_id: bob.id });
    await expect(sending).rejects.toThrow('ERR-ADMIN-083');
  });
});

it('a message sent twice arrives once, and so does one that was broken off', async () => {
  // The sender chooses the id, which makes a repeated request recognisable: the second call gives
  // the same reply and adds no notification.
  const p_id = crypto.randomUUID();
  const sent = await send({ p_id });
  expect(await send({ p_id })).toEqual(sent);
  expect([await heard(ana), await heard(bob)]).toEqual([1, 1]);

  // Puts the broadcast back into an unfinished state. A `reached` that is not null marks work
  // still to do, and it is null again once delivery has ended.
  await query('update admin_broadcasts set reached = $2, sent_count = 0 where id = $1', [
    p_id,
    '00000000-0000-0000-0000-000000000000',
  ]);
  await query('delete from notifications');
  // Delivers one person at a time. Four rounds for three people go one past the end, and the timed
  // work after them must not add a second copy either.
  for (let slice = 0; slice < 4; slice++) await query('select private.deliver($1, 1)', [p_id]);
  await runTimedWork(backend);
  expect([await heard(ana), await heard(bob), await heard(staff)]).toEqual([1, 1, 1]);
  expect(
    await query('select sent_count, reached from admin_broadcasts where id = $1', [p_id]),
  ).toEqual([{ sent_count: 3, reached: null }]);
});

// The right to send is checked again while delivering and not only when the message is written:
// once the role is gone, timed work resumes the unfinished broadcast and reaches nobody.
it('ends with its author’s right, also half-way', async () => {
  const { broadcast_id: id } = await send();
  await query('delete from notifications');
  await query(
    `update admin_broadcasts set reached = '00000000-0000-0000-0000-000000000000' where id = $1`,
    [id],
  );
  await query('delete from admin_role_assignments where account_id = $1', [staff.id]);
  await runTimedWork(backend);
  expect([await heard(ana), await heard(bob)]).toEqual([0, 0]);
});

describe('e-mails', () => {
  const mail = { p_channel: 'EMAIL' };

  // Six e-mails wait: three of the broadcast and three queued by hand. "Attention" leaves even at
  // a limit of 0, and "Rappel" comes last although it was queued first.
  it('leave within the day’s limit, the personal ones first, warnings always', async () => {
    await query('update accounts set email_reverification_notified_at = now()');
    await query(`select private.queue_email($1, 'Rappel', 'a', 'Reminder', 'a', false, true)`, [
      bob.id,
    ]);
    await send(mail);
    await query(`select private.queue_email($1, 'À toi', 'a', 'Yours', 'a')`, [bob.id]);
    await query(`select private.queue_email($1, 'Attention', 'a', 'Beware', 'a', true)`, [bob.id]);
    await query(`update platform_settings set value = 0 where key = 'EMAIL_DAILY_SEND_CAP'`);
    expect((await letters()).map(({ subject }) => subject)).toEqual(['Attention']);
    // The limit is read when sending, so raising it frees what is already queued. Two more leave,
    // "À toi" before one of the broadcast, which shows that the warning used up none of the two
    // places.
    await query(`update platform_settings set value = 2 where key = 'EMAIL_DAILY_SEND_CAP'`);
    expect((await letters()).map(({ subject }) => subject)).toEqual([
      'Attention',
      'À toi',
      expect.stringContaining('a un message pour vous'),
    ]);
    // The day's two places are taken, so another round sends nothing and the total stays at 3.
    expect(await letters()).toHaveLength(3);
    // Moves the sent e-mails into the day before instead of moving the clock. That frees two
    // places for the rest of the broadcast, 3 + 2 = 5, and doing it again lets "Rappel" go.
    await query(`update private.emails set sent_at = sent_at - interval '1 day'`);
    expect(await letters()).toHaveLength(5);
    await query(`update private.emails set sent_at = sent_at - interval '1 day'`);
    expect((await letters()).map(({ subject }) => subject).at(-1)).toBe('Rappel');
  });

  it('that nobody could send for three days are not sent any more', async () => {
    await send(mail);
    backend.outbox.failing = true;
    // The failure is expected to be logged. The spy keeps it out of the test output and proves
    // that it was reported.
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    expect(await letters()).toEqual([]);
    expect(log).toHaveBeenCalled();
    log.mockRestore();
    backend.outbox.failing = false;
    // Not again at once.
    expect(await letters()).toEqual([]);
    // Ends the wait after the failed attempt, so that age alone decides what is still sent.
    await query(`update private.emails set next_try_at = now()`);
    // 73 hours is just over three days. Ana's e-mail keeps its real age and is the one that still
    // leaves.
    await query(
      `update private.emails set created_at = now() - interval '73 hours' where account_id <> $1`,
      [ana.id],
    );
    expect(await letters()).toHaveLength(1);
  });

  it('reach nobody who has unsubscribed since, and carry the link to do so', async () => {
    await send(mail);
    // Happens after the e-mails were queued, so the choice has to be looked at again when sending.
    await query('update account_settings set email_announcements = false where account_id <> $1', [
      ana.id,
    ]);
    // Nor do they take the others' place in the day.
    await query(`update platform_settings set value = 1 where key = 'EMAIL_DAILY_SEND_CAP'`);
    // Gives the other two e-mails several chances to slip out before the outbox is looked at.
    for (let round = 0; round < 3; round++) await letters();
    const [letter, ...others] = await letters();
    expect(others).toEqual([]);
    // The `s` flag lets `.*` run across line breaks between the message and the link. The link
    // carries the id of the account that it unsubscribes.
    expect(letter!.body).toMatch(new RegExp(`^Bonjour\n.*/desabonnement\\?u=${ana.id}&t=`, 's'));
  });
});

describe('recommending a Page', () => {
  let shop: string;
  let product: string;
  // Recommends the product to all people unless told otherwise. `shop` and `product` are read at
  // call time, after the inner `beforeEach` has set them.
  const recommend = async (more: object = {}) =>
    (
      await call<{ recipient_count: number }[]>('admin_send_prospection_notification', {
        ...everybody,
        ...{ p_prospection_type: 'PRODUCT', p_source_page_id: shop, p_message: 'Regarde' },
        p_source_product_id: product,
        ...more,
      })
    )[0]!.recipient_count;

  beforeEach(async () => {
    shop = await makePage(backend, bob, { name: 'Chez Bob' });
    const [row] = await query<{ id: string }>(
      `insert into products (page_id, name) values ($1, 'Savon noir') returning id`,
      [shop],
    );
    product = row!.id;
  });

  it('leads to what is recommended, past the Page itself and whom it may not address', async () => {
    const other = await makePage(backend, ana);
    // Two Pages exist, the shop and Ana's. The shop is not recommended to itself, which leaves 1
    // in the preview and in the sending alike.
    expect(await count({ p_target_tab: 'PAGES', p_source_page_id: shop })).toBe(1);
    expect(await recommend({ p_target_tab: 'PAGES' })).toBe(1);
    expect(
      await query(
        'select type, target_type, target_id, body_i18n from notifications where recipient_page_id = $1',
        [other],
      ),
    ).toEqual([
      {
        ...{ type: 'PROSPECTION_PRODUCT', target_type: 'product', target_id: product },
        body_i18n: { text: 'Regarde' },
      },
    ]);
    await query(`insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)`, [
      ana.id,
      bob.id,
    ]);
    // Ana has blocked the shop's owner and drops out, leaving the staff member and Bob. The one
    // notification she still has is the earlier one to her Page.
    expect(await recommend()).toBe(2);
    expect(await heard(ana)).toBe(1);
  });

  it('is refused for what nobody can open', async () => {
    const media = await makePage(backend, ana, { category: 'MEDIA' });
    // The product has to be set to null here, because `recommend` would otherwise fill in its
    // default.
    const shopOf = (page: string) => ({
      ...{ p_prospection_type: 'SHOP', p_source_page_id: page, p_source_product_id: null },
    });
    await expect(recommend(shopOf(media))).rejects.toThrow('ERR-ADMIN-090');
    await expect(recommend({ p_source_page_id: media })).rejects.toThrow('ERR-ADMIN-090');
    // Among all Pages the shop is silently passed over, but naming it as the single target is an
    // error.
    const itself = { p_target_tab: 'PAGES', p_target_scope: 'SINGLE', p_target_id: shop };
    await expect(recommend(itself)).rejects.toThrow('ERR-ADMIN-090');
    await query('update products set deleted_at = now() where id = $1', [product]);
    await expect(recommend()).rejects.toThrow('ERR-ADMIN-090');
    // The shop can still be recommended after its product is deleted, so the refusal just before
    // concerned the product alone.
    expect(await recommend(shopOf(shop))).toBe(3);
  });

  it('ends when what it recommends is taken away half-way', async () => {
    await recommend();
    const [sent] = await query<{ id: string }>(
      `update admin_broadcasts set reached = '00000000-0000-0000-0000-000000000000', sent_count = 0
       where source_product_id = $1 returning id`,
      [product],
    );
    await query('delete from notifications');
    // One person is reached before the product disappears. The rest of the broadcast is then given
    // up, not kept waiting: `sent_count` stays at 1 and `reached` becomes null.
    await query('select private.deliver($1, 1)', [sent!.id]);
    await query('update products set deleted_at = now() where id = $1', [product]);
    await runTimedWork(backend);
    expect(
      await query('select sent_count, reached from admin_broadcasts where id = $1', [sent!.id]),
    ).toEqual([{ sent_count: 1, reached: null }]);
  });

  it('finds the Page’s products and posts by their text, taken literally', async () => {
    const options = { author_account_id: null, author_page_id: shop, visibility: 'PUBLIC' };
    const post = await publishPost(bob, 'Karité 100% pur', options);
    const find = async (what: string, p_query: string | null) =>
      (await call<{ id: string }[]>(`admin_search_page_${what}`, { p_page_id: shop, p_query })).map(
        ({ id }) => id,
      );
    expect([await find('products', null), await find('products', 'NOIR')]).toEqual([
      [product],
      [product],
    ]);
    // The first search ignores case and accents but needs the percent sign as written. Used as a
    // pattern, "1%0" would match "100", so an empty result shows that it is taken as text.
    expect([await find('posts', 'karite 100%'), await find('posts', '1%0')]).toEqual([[post], []]);
  });

  describe('again and again', () => {
    // Automations get the moment as an argument, so the tests jump ahead without touching the
    // clock. Fractions such as 0.9 and 1.1 fall just before and after the one-day cycle of 1440
    // minutes.
    const later = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString();
    const run = (days: number) => query('select jobs.run_automations($1)', [later(days)]);
    // Takes the newest automation, since `beforeEach` does not remove those of earlier tests. It
    // reads as the current `staff`, in a session at level `aal2`.
    const state = async () =>
      (
        await act(
          backend,
          staff,
          `select status, pause_reason, last_recipient_count, run_cursor_created_at from admin_notification_automations
           where deleted_at is null order by created_at desc limit 1`,
          [],
          { aal: 'aal2' },
        )
      )[0];
    const automate = (more: object = {}) =>
      call<string>('admin_create_notification_automation', {
        ...everybody,
        ...{ p_name: 'Relance', p_notification_kind: 'PROSPECTION', p_prospection_type: 'PRODUCT' },
        ...{ p_source_page_id: shop, p_source_product_id: product, p_message: 'Regarde' },
        p_cycle_minutes: 1440,
        ...more,
      });

    it('goes out once a cycle, until what it names is gone, which its author hears', async () => {
      await automate();
      await run(0.9);
      expect(await heard(ana)).toBe(0);
      await run(1.1);
      // The cycle was served at 1.1, so a round at 1.2 finds nothing due and Ana still has one
      // message.
      await run(1.2);
      expect(await heard(ana)).toBe(1);
      // A null cursor means that the round got through its whole audience and has nothing left to
      // resume.
      expect(await state()).toMatchObject({ last_recipient_count: 3, run_cursor_created_at: null });
      await query('update products set deleted_at = now() where id = $1', [product]);
      await run(2.1);
      expect(await state()).toMatchObject({
        ...{ status: 'PAUSED', pause_reason: 'MISSING_SOURCE_PRODUCT' },
      });
      expect(
        await act(
          backend,
          staff,
          `select body_i18n from notifications where type = 'AUTOMATION_PAUSED'`,
        ),
      ).toEqual([{ body_i18n: { automationName: 'Relance', reason: 'MISSING_SOURCE_PRODUCT' } }]);
    });

    it('is sent once after a long silence, not again at the next round', async () => {
      await automate();
      // Ten cycles have passed by then, but the missed ones are not made up: one message goes out,
      // and the next only when another day has gone by.
      await run(10.3);
      await run(10.4);
      expect(await heard(ana)).toBe(1);
      await run(11.4);
      expect(await heard(ana)).toBe(2);
    });

    it('ends with its author’s right, and goes on with that of who switches it on', async () => {
      const id = await automate();
      const author = staff;
      await query('delete from admin_role_assignments where account_id = $1', [author.id]);
      // From here on `call` and `state` act as the new staff member. The former author is kept in
      // `author` to check that they are not told.
      staff = await makeStaff(backend);
      await run(1.1);
      expect(await state()).toMatchObject({ pause_reason: 'CREATOR_LOST_PERMISSION' });
      const told = await query(
        `select account_id from notifications where body_i18n ->> 'reason' = 'CREATOR_LOST_PERMISSION'`,
      );
      expect(told).toContainEqual({ account_id: staff.id });
      expect(told).not.toContainEqual({ account_id: author.id });
      expect(await heard(ana)).toBe(0);
      const enable = (p_enabled: boolean) =>
        call('admin_set_notification_automation_enabled', { p_id: id, p_enabled });
      await enable(true);
      // The same moment as before, when nothing was sent. What changed is who stands behind the
      // automation: whoever enabled it last.
      await run(1.1);
      expect(await heard(ana)).toBe(1);
      await enable(false);
      await run(3);
      await call('admin_delete_notification_automation', { p_id: id });
      // A deleted automation cannot be brought back by enabling it, and a much later round sends
      // nothing more.
      await expect(enable(true)).rejects.toThrow('ERR-ADMIN-090');
      await run(9);
      expect(await heard(ana)).toBe(1);
    });

    it('is refused like the message itself, and for a cycle out of bounds', async () => {
      await expect(automate({ p_message: ' ' })).rejects.toThrow('ERR-ADMIN-090');
      await expect(automate({ p_cycle_minutes: 14 })).rejects.toThrow('ERR-ADMIN-090');
      await expect(automate({ p_name: 'A' })).rejects.toThrow('ERR-ADMIN-090');
    });
  });
});

it('a Page’s team reads what was written to it', async () => {
  const page = await makePage(backend, ana);
  await joinTeam(backend, page, bob, 'EDITOR');
  const { broadcast_id } = await send({ p_target_tab: 'PAGES' });
  // Goes through Bob's own client, as `call` would ask as staff. He is only an EDITOR of the Page,
  // not its owner, and that is enough to read the message.
  const { data } = await bob.client.rpc('get_admin_broadcast', { p_broadcast_id: broadcast_id });
  expect(data).toMatchObject([{ message: 'Bonjour' }]);
  const details = { p_target_tab: 'PAGES', p_target_id: page };
  expect(await call('admin_get_notification_target_details', details)).toMatchObject([
    { name: 'Maison Test', status: 'UNVERIFIED', category: 'BOUTIQUE', last_post_at: null },
  ]);
});
