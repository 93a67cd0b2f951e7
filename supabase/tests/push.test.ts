import { beforeEach, expect, it } from 'vitest';
import { runTimedWork } from '../../local/timers.ts';
import { clientOf } from '../../tests/backend.ts';
import { joinTeam, makeMember, makePage, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { unsubscribeLink } from '../functions/_shared/unsubscribe.ts';

const backend = await testBackend();
let ana: Person;
let bob: Person;

beforeEach(async () => {
  ana = await makeMember(backend, 'Ana');
  bob = await makeMember(backend, 'Bob');
  backend.outbox.failing = false;
});

/** Signs a phone in, and returns its token. */
async function addPhone(person: Person, token: string = crypto.randomUUID()): Promise<string> {
  await backend.db.query(
    `with session as (insert into auth.sessions (user_id, created_at, updated_at) values ($1, now(), now()) returning id)
     insert into devices (id, account_id, session_id, push_token) select gen_random_uuid(), $1, id, $2 from session`,
    [person.id, token],
  );
  return token;
}

const pushesTo = async (token: string) => {
  await runTimedWork(backend);
  return backend.outbox.messages.filter(({ to }) => to === token).map(({ body }) => body);
};

async function write(from: Person, to: Person) {
  const { data } = await from.client.rpc('start_direct_conversation', {
    p_other_account_id: to.id,
  });
  await from.client
    .from('messages')
    .insert({ conversation_id: data.id, sender_account_id: from.id, body: 'Secret' });
}

it('tells the phones of whoever is written to, once and in their language', async () => {
  const phones = [await addPhone(bob), await addPhone(bob)];
  await backend.db.query(`update account_settings set language = 'en' where account_id = $1`, [
    bob.id,
  ]);
  await write(ana, bob);
  for (const phone of phones) {
    expect(await pushesTo(phone)).toEqual(['Ana sent you a message']);
  }
});

it('lets a message to everybody wait for what people write to each other', async () => {
  await addPhone(bob);
  await backend.db.query('delete from private.push_queue');
  for (const type of ['ADMIN_INFO', 'PROSPECTION_SHOP', 'MESSAGE']) {
    await backend.db.query(
      `insert into private.push_queue (device_id, type) select id, $2 from devices where account_id = $1`,
      [bob.id, type],
    );
  }
  const { rows } = await backend.db.query('select type from take_pushes(1)');
  expect(rows).toEqual([{ type: 'MESSAGE' }]);
  await backend.db.query('delete from private.push_queue');
});

it('keeps what the push service did not take, and forgets phones without the app', async () => {
  const [phone, gone] = [await addPhone(bob), await addPhone(bob, `gone-${crypto.randomUUID()}`)];
  backend.outbox.failing = true;
  await write(ana, bob);
  expect(await pushesTo(phone)).toEqual([]);
  backend.outbox.failing = false;
  await backend.db.query(`update private.push_queue set next_try_at = now()`);
  expect(await pushesTo(phone)).toEqual(['Ana vous a envoyé un message']);
  const { rows } = await backend.db.query(`select from devices where push_token = $1`, [gone]);
  expect(rows).toEqual([]);
});

it('sends nothing again of which the push service may have told phones', async () => {
  const phone = await addPhone(bob, `unclear-${crypto.randomUUID()}`);
  await write(ana, bob);
  await pushesTo(phone);
  await backend.db.query(`update private.push_queue set next_try_at = now()`);
  expect(await pushesTo(phone)).toHaveLength(1);
});

it('leaves out signed-out phones, unwanted news and whoever caused it', async () => {
  const [mine, signedOut] = [await addPhone(ana), await addPhone(bob)];
  await backend.db.query(`delete from auth.sessions where user_id = $1`, [bob.id]);
  const quiet = await addPhone(bob);
  await bob.client
    .from('notification_preferences')
    .upsert({ account_id: bob.id, channel: 'push', category: 'MESSAGE', enabled: false });
  await write(ana, bob);
  for (const phone of [mine, signedOut, quiet]) expect(await pushesTo(phone)).toEqual([]);
});

it('tells the team of a Page that is written to', async () => {
  const page = await makePage(backend, ana);
  const phone = await addPhone(ana);
  const { data: talk } = await bob.client.rpc('start_page_conversation', { p_page_id: page });
  await bob.client
    .from('messages')
    .insert({ conversation_id: talk, sender_account_id: bob.id, body: 'Bonjour' });
  expect(await pushesTo(phone)).toEqual(['Bob vous a envoyé un message']);
});

it('says for which Page it is, and tells nobody of what they may not open', async () => {
  const page = await makePage(backend, ana);
  const cara = await makeMember(backend, 'Cara');
  const [owner, moderator] = [await addPhone(ana), await addPhone(cara)];
  await joinTeam(backend, page, cara, 'MODERATOR');
  const notify = (type: string) =>
    backend.db.query(
      `select private.notify($1, to_page => $2, by_account => $3, target_type => 'x', target_id => $1)`,
      [type, page, bob.id],
    );
  await notify('ORDER_RECEIVED');
  expect(await pushesTo(owner)).toEqual(['Bob a envoyé un panier à ta boutique']);
  expect(backend.outbox.last(owner)?.data).toMatchObject({
    type: 'ORDER_RECEIVED',
    page_id: page,
  });
  expect(await pushesTo(moderator)).toEqual([]);
  await notify('REVIEW');
  expect(await pushesTo(moderator)).toHaveLength(1);
  const { data: read } = await cara.client.from('notifications').select('type');
  expect(read).toEqual([{ type: 'REVIEW' }]);
});

it.each(['SUSPENDED', 'EMAIL_UNVERIFIED_LOCKED'])(
  'tells who is %s of their own account, and nothing of others',
  async (status) => {
    const page = await makePage(backend, ana);
    const phone = await addPhone(ana);
    await backend.db.query('update accounts set status = $2 where id = $1', [ana.id, status]);
    await backend.db.query(
      `select private.notify('FRIEND_REQUEST', to_account => $1, by_account => $2),
       private.notify('REVIEW', to_page => $3, by_account => $2), private.notify('APPEAL_REJECTED', to_account => $1)`,
      [ana.id, bob.id, page],
    );
    expect(await pushesTo(phone)).toHaveLength(1);
    expect(backend.outbox.last(phone)?.data).toMatchObject({ type: 'APPEAL_REJECTED' });
  },
);

it('the queue is the scheduler’s alone', async () => {
  const { error } = await ana.client.functions.invoke('notification-push-dispatch', { body: {} });
  expect(error.context.status).toBe(403);
});

it('an announcement e-mail’s link ends them for its reader, and no other link does', async () => {
  const link = new URL(await unsubscribeLink('https://x', ana.id, backend.unsubscribeSecret));
  const { u, t } = Object.fromEntries(link.searchParams) as { u: string; t: string };
  expect(t.length).toBeLessThanOrEqual(64);
  const follow = async (body: object) => {
    const { data, error } = await clientOf(backend).functions.invoke('email-unsubscribe', { body });
    return error ? [error.context.status, (await error.context.json()).error.message] : data;
  };
  const refused = [400, 'invalid link'];
  expect(await follow({ u: bob.id, t })).toEqual(refused);
  expect(await follow({ u: crypto.randomUUID(), t })).toEqual(refused);
  expect(await follow({ u, t: 'abc' })).toEqual(refused);
  expect([await follow({ u, t }), await follow({ u, t })]).toEqual([{ ok: true }, { ok: true }]);
  const { rows } = await backend.db.query(
    `select account_id from account_settings where not email_announcements`,
  );
  expect(rows).toEqual([{ account_id: ana.id }]);
});
