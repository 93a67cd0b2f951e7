import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import type { RunningBackend } from '../../local/server.ts';
import { startTestBackend } from '../../tests/backend.ts';
import { makePage, makePerson, type Person } from '../../tests/person.ts';

let backend: RunningBackend;
let ana: Person;
let bob: Person;

beforeAll(async () => {
  backend = await startTestBackend();
});
afterAll(() => backend.close());
beforeEach(async () => {
  ana = await makePerson(backend);
  bob = await makePerson(backend);
});

const talkTo = async (from: Person, to: Person): Promise<string> =>
  (await from.client.rpc('start_direct_conversation', { p_other_account_id: to.id })).data.id;

/** The code of the refusal, if any. */
const write = async (person: Person, conversation: string, page?: string) => {
  const { error } = await person.client.from('messages').insert({
    conversation_id: conversation,
    sender_account_id: page ? null : person.id,
    sender_page_id: page ?? null,
    body: 'Bonjour',
  });
  return error?.code;
};

describe('an open conversation is closed to new messages', () => {
  it('by a block, for both', async () => {
    const talk = await talkTo(ana, bob);
    expect(await write(bob, talk)).toBeUndefined();
    await ana.client
      .from('blocks')
      .insert({ blocker_account_id: ana.id, blocked_account_id: bob.id });
    expect([await write(bob, talk), await write(ana, talk)]).toEqual(['42501', '42501']);
  });

  it('by a block of or by the Page that it is with', async () => {
    const page = await makePage(backend, ana);
    const { data: talk } = await bob.client.rpc('start_page_conversation', { p_page_id: page });
    expect([await write(bob, talk), await write(ana, talk, page)]).toEqual([undefined, undefined]);
    await bob.client.from('blocks').insert({ blocker_account_id: bob.id, blocked_page_id: page });
    expect([await write(bob, talk), await write(ana, talk, page)]).toEqual(['42501', '42501']);
  });

  it('to strangers, when one of the two now hears from friends only', async () => {
    const talk = await talkTo(ana, bob);
    await ana.client
      .from('account_settings')
      .upsert({ account_id: ana.id, allow_messages_from: 'FRIENDS_ONLY' });
    expect([await write(bob, talk), await write(ana, talk)]).toEqual(['42501', undefined]);
    await backend.db.query(
      `insert into friendships (account_a_id, account_b_id, requested_by, status)
       values (least($1::uuid, $2::uuid), greatest($1::uuid, $2::uuid), $1, 'ACCEPTED')`,
      [ana.id, bob.id],
    );
    expect(await write(bob, talk)).toBeUndefined();
  });
});

it('a deletion is told by conversation, and its text is not found out by filters', async () => {
  const eve = await makePerson(backend);
  const talk = await talkTo(ana, bob);
  await write(ana, talk);
  const follow = async (person: Person, filter: string) => {
    const heard = vi.fn();
    await person.client.realtime.setAuth(person.token);
    await new Promise<void>((resolve) => {
      person.client
        .channel(crypto.randomUUID())
        .on(
          'postgres_changes',
          { event: 'DELETE', schema: 'public', table: 'messages', filter },
          heard,
        )
        .subscribe((state) => state === 'SUBSCRIBED' && resolve());
    });
    return heard;
  };
  const guesses = [
    await follow(eve, 'body=gte.A'),
    await follow(eve, `sender_account_id=eq.${ana.id}`),
  ];
  const party = await follow(bob, `conversation_id=eq.${talk}`);
  await backend.db.query('delete from messages where conversation_id = $1', [talk]);
  await vi.waitFor(() => expect(party).toHaveBeenCalledOnce());
  for (const heard of guesses) expect(heard).not.toHaveBeenCalled();
  await Promise.all([eve, bob].map(({ client }) => client.removeAllChannels()));
});
