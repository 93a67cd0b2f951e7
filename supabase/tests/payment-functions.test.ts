/*
 * Takes mobile-money payments through a shared test backend, from the recorded request over the
 * prompt on a phone to the settled status. Before each test a new buyer, a stranger and one
 * recorded pass payment are made. The helpers read `buyer` and `payment` at the moment they are
 * called, so a test reassigns `payment` to choose which one is initiated or looked up. Time passes
 * by moving timestamps back in the database and then running the timed work by hand. Phone numbers
 * are not interchangeable: different ones lead to a confirmation, a refusal, a lost answer or
 * silence.
 */
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { sendCallback } from '../../local/functions/payments/stand-in.ts';
import { runTimedWork } from '../../local/timers.ts';
import { joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let buyer: Person;
let stranger: Person;
let payment: string;

beforeAll(async () => {
  backend.settings.paymentSeconds = 0;
  // The first run also takes over the operators; the test on the daily sync expects its row to
  // exist before it runs timed work itself.
  await runTimedWork(backend);
});

const PRICES = { GO: 300, GO_DEEP: 900 };

/**
 * Each call without a key gets a new one, so it asks for another payment. With the same key it
 * repeats a request, and the id that comes back can then be that of an earlier payment which the
 * request was joined to.
 */
async function record(quality: keyof typeof PRICES = 'GO', key = crypto.randomUUID()) {
  const { data, error } = await buyer.client.rpc('request_scan_pass_payment', {
    p_action: 'SKIN_ANALYSIS',
    p_quality: quality,
    p_page_id: null,
    p_idempotency_key: key,
    p_payment_method: 'MOBILE_MONEY',
    p_seen: { amount: PRICES[quality] },
  });
  expect(error).toBeNull();
  return data.id as string;
}

beforeEach(async () => {
  buyer = await makePerson(backend);
  stranger = await makePerson(backend);
  payment = await record();
});

/**
 * Gives the answer's data on success and the error's message text on failure, without throwing.
 * That is why tests use `toMatchObject` for a success and `toMatch` with a code for a refusal.
 */
async function initiate(phoneE164: string, { by = buyer, network = 'FLEUVE_CG' } = {}) {
  const { data, error } = await by.client.functions.invoke('payment-initiate', {
    body: { paymentId: payment, network, phoneE164 },
  });
  // The message of a refusal is in the body of the HTTP response, which the client hands over
  // unread as `error.context`.
  return error ? (await error.context.json()).error.message : data;
}

/**
 * Nothing here empties the outbox, so the count for a number adds up over the tests. A test that
 * expects an exact total needs a number that no test before it has prompted.
 */
const prompts = (phone: string) =>
  backend.outbox.messages.filter(({ to, kind }) => to === phone && kind === 'sms').length;

const outcome = async () => {
  const status = { p_payment_id: payment };
  const { data } = await buyer.client.rpc('get_scan_pass_payment_status', status);
  return data[0];
};

it('operators are taken over from the aggregator once a day', async () => {
  const sync = () =>
    backend.db.query('select last_synced_at as at, last_status from payment_rate_sync_state');
  const { rows } = await sync();
  expect(rows).toMatchObject([{ last_status: 'OK' }]);
  await runTimedWork(backend);
  // The rows hold the time of the sync, so they are equal only if the second run left the
  // operators alone.
  expect((await sync()).rows).toEqual(rows);
  // A signed-in person can't start the sync, which is left to timed work.
  const { error } = await buyer.client.functions.invoke('payment-rates-sync', { body: {} });
  expect(error.context.status).toBe(403);
});

it('a confirmed payment gives the pass, and a second request prompts nobody', async () => {
  expect(await initiate('+242066123456')).toMatchObject({ ok: true, provider: 'saspay' });
  expect(await initiate('+242066123456')).toMatchObject({ ok: true, provider: 'saspay' });
  expect(prompts('+242066123456')).toBe(1);
  // The confirmation comes after the answer to `initiate`, hence the polling. `toEqual` also
  // demands that the row has no other columns.
  await expect.poll(outcome).toEqual({ payment_status: 'SUCCEEDED', pass_id: expect.any(String) });
});

it('a request whose answer was lost is asked for again without paying twice', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await initiate('+242066123402')).toMatch('ERR-NET-DOWN');
  expect(await initiate('+242066123402')).toMatchObject({ ok: true });
  // The prompt went out although the first answer was an error. One message after two calls shows
  // that the second call found the earlier request instead of making another.
  expect(prompts('+242066123402')).toBe(1);
  log.mockRestore();
});

it('a phone that is still asked is not asked again for the same thing', async () => {
  const first = payment;
  const silent = '+242066123401';
  await initiate(silent);
  payment = await record();
  // The answer names the payment that the phone is really being asked for, which is the first one
  // and not the one just sent.
  expect(await initiate(silent)).toMatchObject({ ok: true, paymentId: first });
  expect(prompts(silent)).toBe(1);

  // From here each try differs in one thing that makes it a payment of its own: the quality, the
  // network, the phone, and finally the time since the last prompt.
  payment = await record('GO_DEEP');
  expect(await initiate(silent)).toMatchObject({ paymentId: payment });
  payment = await record();
  const corrected = await initiate(silent, { network: 'MOSAKA_CG' });
  expect(corrected).toMatchObject({ paymentId: payment });
  payment = await record();
  expect(await initiate('+242066123501')).toMatchObject({ paymentId: payment });
  // Without a `where` this ages every payment in the table. Six minutes are enough for a prompt to
  // no longer count as open.
  await backend.db.query(`update payments set asked_at = asked_at - interval '6 minutes'`);
  payment = await record();
  expect(await initiate(silent)).toMatchObject({ paymentId: payment });
  // The first try, the deeper scan, the other network and the try after six minutes make 4. The
  // joined request sent nothing, and the other phone is not counted here.
  expect(prompts(silent)).toBe(4);
});

it('a try that went on with an earlier payment asks for that one, though its operator never answered', async () => {
  const first = payment;
  const phone = '+242066123601';
  await initiate(phone);
  payment = await record();
  // This try is joined to the first payment, since the phone is still being asked for the same
  // thing.
  await initiate(phone);
  // Leaves the first payment as if its operator had never answered and its prompt had run out. A
  // new payment would now get its own prompt, but `payment` still holds the second id, which stays
  // tied to the first.
  await backend.db.query(
    `update payments set asked_at = asked_at - interval '6 minutes', initiated_at = null where id = $1`,
    [first],
  );
  expect(await initiate(phone)).toMatchObject({ paymentId: first, status: 'PENDING' });
});

it('a try that went on with an earlier payment stays with it once that is paid', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const first = payment;
  const phone = '+242066123502';
  // Holds the confirmation back, so that the second try still meets the first payment while it is
  // pending. It has to go back to 0 afterwards, because the backend is shared with the tests that
  // follow.
  backend.settings.paymentSeconds = 1;
  await initiate(phone);
  const key = crypto.randomUUID();
  payment = await record('GO', key);
  // Its answer gets lost.
  await initiate(phone);
  backend.settings.paymentSeconds = 0;
  await vi.waitFor(async () => {
    // `outcome` looks up whatever `payment` holds, so it has to point at the first payment while
    // waiting. The limit of 5000 ms leaves room for the delayed confirmation.
    payment = first;
    expect(await outcome()).toMatchObject({ payment_status: 'SUCCEEDED' });
  }, 5000);
  // The key of the second try now leads to the first payment, so a client that repeats its request
  // ends up with the one that was paid.
  payment = await record('GO', key);
  expect(payment).toBe(first);
  expect(await initiate(phone)).toMatchObject({ paymentId: first, provider: 'saspay' });
  expect(prompts(phone)).toBe(1);
  log.mockRestore();
});

it('what is paid and not used yet is not paid again', async () => {
  const first = payment;
  await initiate('+242066123456');
  await expect.poll(outcome).toMatchObject({ payment_status: 'SUCCEEDED' });
  payment = await record();
  // Another phone makes no difference: the buyer has a paid pass left, so the answer is that
  // payment, already `SUCCEEDED`, and this phone gets no message.
  expect(await initiate('+242066123556')).toMatchObject({ paymentId: first, status: 'SUCCEEDED' });
  expect(prompts('+242066123556')).toBe(0);
  // Nor when it was paid long ago, at another price, and the answer gets lost.
  await backend.db.query(
    `update payments set amount = 250, created_at = created_at - interval '3 days' where id = $1`,
    [first],
  );
  const key = crypto.randomUUID();
  payment = await record('GO', key);
  // The result is dropped on purpose, as if it never arrived. Repeating the request with the same
  // key must still find the paid one.
  await initiate('+242066123556');
  expect(await record('GO', key)).toBe(first);
  payment = first;
  expect(await initiate('+242066123556')).toMatchObject({ paymentId: first, status: 'SUCCEEDED' });

  // Once the pass is used up, a new request is a real purchase again, and the phone that was
  // spared so far gets its first message.
  await backend.db.query(`update scanner_scan_passes set status = 'CONSUMED'`);
  payment = await record();
  expect(await initiate('+242066123556')).toMatchObject({ paymentId: payment });
  expect(prompts('+242066123556')).toBe(1);
});

it('a price of yesterday is not paid today, and a suspended account pays nothing', async () => {
  await backend.db.query(`update accounts set status = 'SUSPENDED' where id = $1`, [buyer.id]);
  expect(await initiate('+242066123456')).toMatch('ERR-SUPPORT-001');
  // The account has to be active again, or the next refusal would show the suspension and not the
  // age of the payment.
  await backend.db.query(`update accounts set status = 'ACTIVE' where id = $1`, [buyer.id]);
  // One hour more than a day, so the price that was seen no longer holds.
  await backend.db.query(`update payments set created_at = created_at - interval '25 hours'`);
  expect(await initiate('+242066123456')).toMatch('ERR-PAY-001');
});

it('a payment whose callback is lost is asked about, by the scheduler alone', async () => {
  await initiate('+242066123404');
  await runTimedWork(backend);
  // The run before left the payment alone, as its check was not due yet. With `check_at` set to
  // now, the next run asks the aggregator and settles it.
  expect(await outcome()).toMatchObject({ payment_status: 'PENDING' });
  await backend.db.query('update payments set check_at = now() where id = $1', [payment]);
  const { error } = await buyer.client.functions.invoke('payment-follow-up', { body: {} });
  expect(error.context.status).toBe(403);
  await runTimedWork(backend);
  expect(await outcome()).toMatchObject({ payment_status: 'SUCCEEDED' });
});

it('a refusal on the phone ends the payment', async () => {
  await initiate('+242066123400');
  await expect.poll(outcome).toEqual({ payment_status: 'FAILED', pass_id: null });
  // A failed payment is final: even a number that would confirm can't revive it.
  expect(await initiate('+242066123456')).toMatch('ERR-PAY-001');
});

// The tries are functions because the table is built before any `beforeEach` has run, when
// `buyer`, `stranger` and `payment` are still unset.
it.each<[string, () => Promise<unknown>, string]>([
  ['another’s payment', () => initiate('+242066123456', { by: stranger }), 'ERR-PAY-001'],
  ['a number of another country', () => initiate('+237671234567'), 'ERR-PAY-002'],
  ['no number', () => initiate('+2420'), 'ERR-PAY-002'],
  ['a number without an account', () => initiate('+242066123403'), 'ERR-PAY-002'],
  [
    'an operator that wants a code',
    () => initiate('+237671234567', { network: 'WOURI_CM' }),
    'ERR-PAY-019',
  ],
])('nobody is prompted for %s', async (_, trying, code) => {
  // Compares the whole outbox and not one number's messages, so a prompt that went to any other
  // phone would show as well.
  const before = backend.outbox.messages.length;
  expect(await trying()).toMatch(code);
  expect(backend.outbox.messages).toHaveLength(before);
});

it('a payment for which no phone could be asked ends, and doesn’t wait for staff', async () => {
  expect(await initiate('+237671234567')).toMatch('ERR-PAY-002');
  // A select without columns gives one empty row for each match, so an empty list means that the
  // payment is not left to staff.
  const waiting = 'select from payments where id = $1 and awaits_staff';
  expect((await backend.db.query(waiting, [payment])).rows).toEqual([]);
  // Here the job is handed a time two days ahead, so no timestamps need to be moved.
  await backend.db.query(`select jobs.close_unanswered_payments(now() + interval '2 days')`);
  expect(await outcome()).toMatchObject({ payment_status: 'CANCELLED' });
});

it('a plan that was just paid is not paid again by mistake, but anew by whoever has ended it', async () => {
  // Hides the outer `record` inside this test: it asks for a subscription of the buyer's own
  // profile instead of a scan pass.
  const record = async () => {
    const { data } = await buyer.client.rpc('request_subscription_payment', {
      p_for: 'profile',
      p_page_id: null,
      p_tier: 'PREMIUM',
      p_idempotency_key: crypto.randomUUID(),
      p_payment_method: 'MOBILE_MONEY',
      p_seen: { amount: 2000 },
    });
    return data.id;
  };
  payment = await record();
  await initiate('+242066123656');
  const tier = () =>
    backend.db.query('select subscription_tier from accounts where id = $1', [buyer.id]);
  await expect.poll(async () => (await tier()).rows).toEqual([{ subscription_tier: 'PREMIUM' }]);
  payment = await record();
  expect(await initiate('+242066123656')).toMatch('ERR-PAY-022');
  await buyer.client.rpc('cancel_own_subscription', {});
  // The same payment that was just refused goes through now, so the refusal did not end it. What
  // stood in the way was the running plan.
  expect(await initiate('+242066123656')).toMatchObject({ ok: true });
});

describe('a plan of a Page that was asked for before is not paid unseen', () => {
  let page: string;
  let colleague: Person;
  const phone = '+242066123701';
  const query = (sql: string, params: unknown[] = [page]) => backend.db.query(sql, params);
  const startPlan = (tier: string, paid: number) =>
    query(`select private.start_plan(null, $1, $2, 'MOBILE_MONEY', $3)`, [page, tier, paid]);

  /** Asks for Pro, knowing which plan it ends. */
  async function askForPro(by = buyer) {
    const { data: changes } = await by.client.rpc('get_plan_change', {
      p_tier: 'PRO',
      p_page_id: page,
    });
    // `p_seen` states the price and the plan that Pro would replace, with its end. Without such a
    // plan `replaces` is null, and `replaces_until` is undefined and so drops out of the JSON.
    const { data, error } = await by.client.rpc('request_subscription_payment', {
      p_for: 'page',
      p_page_id: page,
      p_tier: 'PRO',
      p_idempotency_key: crypto.randomUUID(),
      p_payment_method: 'MOBILE_MONEY',
      p_seen: {
        amount: 4950,
        replaces: changes[0]?.tier ?? null,
        replaces_until: changes[0]?.ends_at,
      },
    });
    expect(error).toBeNull();
    return data.id as string;
  }

  // Runs after the outer `beforeEach`, whose buyer it needs, and replaces the pass payment in
  // `payment`. Business must start before Pro is asked for, so that the request names it as the
  // plan to be ended.
  beforeEach(async () => {
    page = await makePage(backend, buyer);
    colleague = await makePerson(backend);
    await joinTeam(backend, page, colleague, 'ADMIN');
    await startPlan('PAGE_BUSINESS', 15000);
    payment = await askForPro();
  });

  it.each<[string, () => Promise<unknown>, string]>([
    ['a colleague has bought a better one', () => startPlan('PAGE_BRAND', 50000), 'ERR-PAY-021'],
    [
      'a colleague has bought a better one since the operator left the first request unanswered',
      async () => {
        await query(`update payments set asked_at = now() - interval '6 minutes' where id = $1`, [
          payment,
        ]);
        await startPlan('PAGE_BRAND', 50000);
      },
      'ERR-PAY-021',
    ],
    [
      'the plan that it ends was paid for another month',
      () => startPlan('PAGE_BUSINESS', 15000),
      'ERR-PAY-021',
    ],
    [
      'the Page’s owner has asked for the end of their account',
      () => query('update accounts set deletion_requested_at = now() where id = $1', [buyer.id]),
      'ERR-PAY-024',
    ],
  ])('after %s', async (_, event, code) => {
    // All cases share one phone and each ends with a prompt to it, so only the difference counts.
    const before = prompts(phone);
    await event();
    expect(await initiate(phone)).toMatch(code);
    expect(prompts(phone)).toBe(before);
    // Has an effect only after the last case. The new request then sees the plan as it stands now,
    // which is why it goes through where the old one was refused.
    await query('update accounts set deletion_requested_at = null where id = $1', [buyer.id]);
    payment = await askForPro();
    expect(await initiate(phone)).toMatchObject({ ok: true, paymentId: payment });
  });

  it('while a colleague’s phone is asked', async () => {
    // Both requests are recorded before either phone is asked, so neither of them is refused for
    // being late. The second has to wait until the first has failed.
    const theirs = await askForPro(colleague);
    expect(await initiate(phone)).toMatchObject({ ok: true });
    const own = payment;
    payment = theirs;
    const their = { by: colleague };
    expect(await initiate('+242066123801', their)).toMatch('ERR-PAY-025');
    // The first one refuses.
    await sendCallback(backend, own, 'FAILED', 4950);
    expect(await initiate('+242066123801', their)).toMatchObject({ ok: true });
  });
});

it('nothing tells which phone was asked once a payment is settled', async () => {
  const payer = async () => {
    const sql = 'select payer from payments where id = $1';
    return (await backend.db.query<{ payer: string | null }>(sql, [payment])).rows[0]!.payer;
  };
  await initiate('+242066123401');
  expect(await payer()).toEqual(expect.any(String));
  await sendCallback(backend, payment, 'FAILED', 300);
  expect(await payer()).toBeNull();
  payment = await record();
  await initiate('+242066123401');
  // Timed work stood still for two days: the aggregator is asked before the payment is given up.
  await backend.db.query(
    `update payments set asked_at = asked_at - interval '2 days', check_at = now() where id = $1`,
    [payment],
  );
  // The first run only asks the aggregator and leaves the payment pending, although it is two days
  // old. The second run gives it up.
  await runTimedWork(backend);
  expect(await outcome()).toMatchObject({ payment_status: 'PENDING' });
  await runTimedWork(backend);
  expect(await outcome()).toMatchObject({ payment_status: 'CANCELLED' });
  expect(await payer()).toBeNull();
});

it('a payment that was confirmed while timed work stood still for days counts', async () => {
  await initiate('+242066123404');
  await backend.db.query(
    `update payments set asked_at = asked_at - interval '2 days', check_at = now() where id = $1`,
    [payment],
  );
  // The same two days as in the test before, but here the aggregator knows of a success. If the
  // payment were given up before asking, this money would be lost to the buyer.
  await runTimedWork(backend);
  expect(await outcome()).toMatchObject({ payment_status: 'SUCCEEDED' });
});

it('the callback counts with the aggregator’s signature alone', async () => {
  // Reference, status and amount are all right, and the bearer token is a real one, so the
  // signature is the only reason left for the 401.
  const body = JSON.stringify({ reference: payment, status: 'SUCCEEDED', amount: 300 });
  const forged = await fetch(`${backend.url}/functions/v1/payment-callback`, {
    method: 'POST',
    headers: { 'x-signature': '0'.repeat(64), authorization: `Bearer ${buyer.token}` },
    body,
  });
  expect(forged.status).toBe(401);
  expect(await outcome()).toMatchObject({ payment_status: 'PENDING' });
  expect((await sendCallback(backend, payment, 'SUCCEEDED', 300)).status).toBe(200);
  expect(await outcome()).toMatchObject({ payment_status: 'SUCCEEDED' });
  // Signed properly, but no payment has this id: that is a 404, unlike a reference that is not an
  // id at all, which is accepted further down.
  expect((await sendCallback(backend, crypto.randomUUID(), 'FAILED', 300)).status).toBe(404);
});

// Anything else would be sent again, for ever.
it.each([
  ['another status', () => payment, 'PROCESSING'],
  ['a reference that is none of ours', () => 'FACTURE-12', 'SUCCEEDED'],
])('a signed callback with %s is taken, and changes nothing', async (_, reference, status) => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect((await sendCallback(backend, reference(), status, 300)).status).toBe(200);
  expect(await outcome()).toMatchObject({ payment_status: 'PENDING' });
  log.mockRestore();
});
