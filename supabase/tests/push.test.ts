import { beforeEach, expect, it } from 'vitest';
import { runTimedWork } from '../../local/timers.ts';
import { clientOf } from '../../tests/backend.ts';
import {
  joinTeam,
  makeMember,
  makePage,
  makeStaff,
  type Person,
  publishPost,
} from '../../tests/person.ts';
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

it('says for which Page it is', async () => {
  const page = await makePage(backend, ana);
  const phone = await addPhone(ana);
  await backend.db.query(
    `select private.notify('ORDER_RECEIVED', to_page => $1, by_account => $2, target_type => 'order')`,
    [page, bob.id],
  );
  expect(await pushesTo(phone)).toEqual(['Bob a envoyé un panier à ta boutique']);
  expect(backend.outbox.last(phone)?.data).toMatchObject({ type: 'ORDER_RECEIVED', page_id: page });
});

it.each([
  ['REVIEW', ['OWNER', 'ADMIN', 'EDITOR', 'MODERATOR']],
  ['ORDER_RECEIVED', ['OWNER', 'ADMIN', 'EDITOR']],
  ['IDENTITY_VERIFICATION_REJECTED', ['OWNER', 'ADMIN']],
  ['SANCTION_LIFTED', ['OWNER']],
])('tells of %s only those of a team who can open it', async (type, roles) => {
  const page = await makePage(backend, ana);
  const team: [string, Person, string][] = [['OWNER', ana, await addPhone(ana)]];
  for (const role of ['ADMIN', 'EDITOR', 'MODERATOR']) {
    const person = await makeMember(backend);
    await joinTeam(backend, page, person, role);
    team.push([role, person, await addPhone(person)]);
  }
  await backend.db.query('select private.notify($1, to_page => $2)', [type, page]);
  const [pushed, listed]: string[][] = [[], []];
  for (const [role, { client }, phone] of team) {
    if ((await pushesTo(phone)).length > 0) pushed!.push(role);
    if ((await client.from('notifications').select('id')).data!.length > 0) listed!.push(role);
  }
  expect({ pushed, listed }).toEqual({ pushed: roles, listed: roles });
});

it('tells nobody of what they did themselves as their Page, but the others', async () => {
  const cara = await makeMember(backend, 'Cara');
  const [page, other] = [await makePage(backend, ana), await makePage(backend, ana)];
  await joinTeam(backend, other, cara, 'ADMIN');
  const [mine, hers] = [await addPhone(ana), await addPhone(cara)];
  const posts = [
    await publishPost(ana),
    await publishPost(ana, undefined, {
      author_account_id: null,
      author_page_id: other,
      visibility: 'PUBLIC',
    }),
  ];
  for (const post_id of posts) {
    const comment = { post_id, author_page_id: page, body: 'Merci' };
    expect((await ana.client.from('comments').insert(comment)).error).toBeNull();
  }
  // She hears of reactions, but not of the Page's to what it wrote itself.
  const heard = { account_id: cara.id, channel: 'push', category: 'REACTION_MESSAGE' };
  await cara.client.from('notification_preferences').upsert({ ...heard, enabled: true });
  const { data: talk } = await bob.client.rpc('start_page_conversation', { p_page_id: other });
  const message = { conversation_id: talk, sender_page_id: other, body: 'Bonjour' };
  const { data: written } = await ana.client.from('messages').insert(message).select('id').single();
  const reaction = { target_type: 'message', target_id: written!.id, reaction_type: 'LIKE' };
  const reacted = await ana.client.from('reactions').insert({ ...reaction, actor_page_id: other });
  expect(reacted.error).toBeNull();
  expect(await pushesTo(mine)).toEqual([]);
  expect(await pushesTo(hers)).toEqual(['Maison Test a commenté votre publication']);
  const { data } = await ana.client.from('notifications').select('id').eq('account_id', ana.id);
  expect(data).toEqual([]);
});

it('says of a newcomer’s code and of a deleted Page what the list says', async () => {
  const page = await makePage(backend, ana, { name: 'Chez Ana' });
  const phone = await addPhone(ana);
  await backend.db.query(
    `with code as (insert into page_follow_codes (page_id, code) values ($1, 'ABC234') returning code)
     select private.follow_by_code($2, code) from code`,
    [page, bob.id],
  );
  expect(await pushesTo(phone)).toEqual([expect.stringContaining('depuis ton code follow')]);
  const staff = await makeStaff(backend, 'MODERATOR');
  const decision = { p_target_type: 'page', p_target_id: page, p_action: 'DELETE' };
  expect((await staff.client.rpc('admin_apply_decision', decision)).error).toBeNull();
  expect((await pushesTo(phone)).at(-1)).toBe('Une de tes Pages a été supprimée');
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
