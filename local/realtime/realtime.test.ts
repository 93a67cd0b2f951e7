/*
 * Tests live changes from end to end: people follow the table notes through the real client, rows
 * are written straight to the database, and what arrives is compared. follow() subscribes and
 * collects; settle() waits until earlier changes have been delivered, which also makes it possible
 * to show that something did not arrive. The tests share one backend, its clock and one table, so
 * each uses ids of its own and ends its channels.
 */
import { once } from 'node:events';
import type { RealtimePostgresChangesPayload, SupabaseClient } from '@supabase/supabase-js';
import { createClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test } from 'vitest';
import WebSocket from 'ws';
import { clientOf } from '../../tests/backend.ts';
import { makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let awa: Person;
let binta: Person;
let stranger: SupabaseClient;

beforeAll(async () => {
  // Two separate limits are set up: the policy shows signed-in people their own rows and those
  // with the topic "all", and the column grants leave out secret. A visitor may read the columns,
  // but no policy shows him a row.
  await backend.db.pg.exec(`
    create table notes (
      id int primary key, owner uuid not null, topic text, body text, secret text, done boolean
    );
    alter table notes enable row level security;
    create policy own on notes for select to authenticated using (owner = auth.uid() or topic = 'all');
    revoke all on notes from anon, authenticated;
    grant select (id, owner, topic, body, done) on notes to anon, authenticated;
    alter publication supabase_realtime add table notes;
  `);
  [awa, binta] = [await makePerson(backend), await makePerson(backend)];
  stranger = clientOf(backend);
});

afterAll(async () => {
  for (const client of [awa.client, binta.client, stranger]) await client.removeAllChannels();
});

type Change = RealtimePostgresChangesPayload<Record<string, unknown>>;
interface Wanted {
  event?: string;
  filter?: string;
}

/** Follows the notes as a person does, and keeps what arrives. */
async function follow(client: SupabaseClient, wanted: Wanted = {}, token?: string) {
  if (token) await client.realtime.setAuth(token);
  const heard: Change[] = [];
  const channel = client.channel(`notes-${crypto.randomUUID()}`);
  // Resolves with an error as well, as text after the state, so that a refused subscription can be
  // compared like any other.
  const state = await new Promise<string>((resolve) => {
    channel
      .on(
        'postgres_changes',
        {
          event: (wanted.event ?? '*') as '*',
          schema: 'public',
          table: 'notes',
          filter: wanted.filter,
        },
        (change) => heard.push(change),
      )
      .subscribe((state, error) => resolve(error ? `${state}: ${error.message}` : state));
  });
  const ids = () =>
    heard.map(({ eventType, new: now, old }) => {
      // A deletion carries its key in old, the other events in new; the result reads like "INSERT
      // 1".
      const row = (eventType === 'DELETE' ? old : now) as { id: number };
      return `${eventType} ${row.id}`;
    });
  return { state, heard, ids, channel };
}

/**
 * Written without a caller, so the row rules don't stand in the way of writing for anyone.
 */
const write = (id: number, owner: string, topic = 'mine') =>
  backend.db.query(`insert into notes values ($1, $2, $3, 'texte', 'caché', true)`, [
    id,
    owner,
    topic,
  ]);

/** Changes are delivered in their order: once everybody has this one, nothing else is on its way. */
async function settle(...followers: { heard: Change[] }[]) {
  // Ids from 1000 up stay clear of the small ones chosen in the tests, and the topic "all" lets
  // every signed-in follower see the row.
  const id = Math.floor(Math.random() * 1e9) + 1000;
  await write(id, awa.id, 'all');
  const has = ({ heard }: { heard: Change[] }) =>
    heard.some(({ new: now }) => 'id' in now && now.id === id);
  await expect.poll(() => followers.every(has)).toBe(true);
  // The marker row is taken out again, so that the tests compare only rows of their own. Followers
  // that weren't passed in keep theirs.
  for (const { heard } of followers)
    heard.splice(
      heard.findIndex((change) => has({ heard: [change] })),
      1,
    );
}

test('everybody hears of the rows that they may read, and a visitor of none', async () => {
  // The third follower has no token. The subscription itself succeeds; only the rows stay away.
  const [hers, theirs, nobody] = [
    await follow(awa.client, {}, awa.token),
    await follow(binta.client, {}, binta.token),
    await follow(stranger),
  ];
  expect([hers.state, theirs.state, nobody.state]).toEqual(Array(3).fill('SUBSCRIBED'));
  await write(1, awa.id);
  await write(2, binta.id);
  await backend.db.query(`update notes set body = 'autre' where id = 1`);
  // The visitor can't be waited for, as the marker row is not shown to visitors either. Changes go
  // out one by one, so anything meant for that channel would have been sent before the marker.
  await settle(hers, theirs);
  expect(hers.ids()).toEqual(['INSERT 1', 'UPDATE 1']);
  expect(theirs.ids()).toEqual(['INSERT 2']);
  expect(nobody.heard).toEqual([]);
  // Columns that the reader has no right to stay behind.
  expect(hers.heard[0]).toMatchObject({
    schema: 'public',
    table: 'notes',
    errors: null,
    new: { id: 1, owner: awa.id, topic: 'mine', body: 'texte', done: true },
    old: {},
  });
  expect(hers.heard[0]?.new).not.toHaveProperty('secret');
  // The update changed the body, yet the old row holds no more than its key.
  expect(hers.heard[1]?.old).toEqual({ id: 1 });
  await Promise.all([hers, theirs, nobody].map(({ channel }) => channel.unsubscribe()));
});

test('a filter and an event narrow down what arrives', async () => {
  const all = await follow(awa.client, {}, awa.token);
  // Each filter with what it should let through of rows 11, 12 and 13. Row 12 has the topic
  // "other", so the fourth case, which asks for 11 or 12 and the topic "mine", hears only of 11.
  const cases: [Wanted, string[]][] = [
    [{ filter: 'id=eq.11' }, ['INSERT 11', 'UPDATE 11', 'DELETE 11']],
    [{ filter: 'id=in.(11,13)' }, ['INSERT 11', 'INSERT 13', 'UPDATE 11', 'DELETE 11']],
    [{ filter: 'id=gt.11', event: 'INSERT' }, ['INSERT 12', 'INSERT 13']],
    [{ filter: 'id=in.(11,12),topic=eq.mine', event: 'INSERT' }, ['INSERT 11']],
    [{ event: 'DELETE' }, ['DELETE 11']],
    // Of a deleted row only the key is known, so that no other column can match.
    [{ filter: `owner=eq.${awa.id}`, event: 'DELETE' }, []],
  ];
  // No token is passed, because the client already has the one set for the first follower.
  const followers = await Promise.all(cases.map(([wanted]) => follow(awa.client, wanted)));
  await write(11, awa.id);
  await write(12, awa.id, 'other');
  await write(13, awa.id);
  await backend.db.query(`update notes set body = 'x' where id = 11`);
  // The row rules are asked about the row as it is: an update heard of too late would be lost.
  await settle(all);
  await backend.db.query('delete from notes where id = 11');
  await settle(all);
  // True for the ids of the test itself: markers were removed only from the first follower, and a
  // filter such as id=gt.11 lets them through to others.
  const sentinel = (id: string) => Number(id.split(' ')[1]) < 1000;
  expect(followers.map(({ ids }) => ids().filter(sentinel))).toEqual(cases.map(([, ids]) => ids));
  await Promise.all([all, ...followers].map(({ channel }) => channel.unsubscribe()));
});

// In order: a column that the role may not read, one that doesn't exist, a value that can't be
// cast to int, and an unknown operator. In the last, the comma splits off " c" as a condition of
// its own, which names no column.
test.each([
  ['secret=eq.a', 'invalid column'],
  ['nothing=eq.a', 'invalid column'],
  ['id=eq.undefined', 'invalid input syntax'],
  ['id=like.1', 'unsupported filter'],
  ['topic=eq.b, c', 'invalid column'],
])('a subscription with the filter %s is refused', async (filter, reason) => {
  const { state, channel } = await follow(awa.client, { filter }, awa.token);
  expect(state).toContain(`CHANNEL_ERROR: ${reason}`);
  await awa.client.removeChannel(channel);
});

test('a subscription without an event is refused, and others go on hearing', async () => {
  const witness = await follow(awa.client, {}, awa.token);
  const address = `${backend.url.replace('http', 'ws')}/realtime/v1/websocket`;
  // Opened by hand to send a message of its own making; version 2 makes it a list.
  const socket = new WebSocket(`${address}?vsn=2.0.0&apikey=${backend.anonKey}`);
  await once(socket, 'open');
  // The null event throws in the join when it is turned into capitals, and should come back as an
  // error reply.
  const config = { postgres_changes: [{ event: null, schema: 'public', table: 'notes' }] };
  socket.send(JSON.stringify(['1', '1', 'realtime:x', 'phx_join', { config }]));
  const [reply] = await once(socket, 'message');
  expect(String(reply)).toContain('"status":"error"');
  // Shows that delivery to the others survived the failed join.
  await settle(witness);
  socket.close();
  await witness.channel.unsubscribe();
});

test('a token that has run out hears nothing until it is renewed', async () => {
  const client = clientOf(backend);
  // Valid for 60 seconds on the backend's clock, which is moved on by 61 below instead of waiting.
  const short = await makePerson(backend, undefined, {
    exp: Math.floor(backend.now() / 1000) + 60,
  });
  const witness = await follow(awa.client, {}, awa.token);
  const follower = await follow(client, {}, short.token);
  // Proves that the follower does hear while the token is valid; otherwise the silence later would
  // mean nothing.
  await settle(witness, follower);
  backend.advance(61_000);
  await write(21, short.id);
  // Only the witness is waited for, since the marker can't reach the expired follower.
  await settle(witness);
  expect(follower.heard).toEqual([]);
  // The open channel goes on with the claims of another person, whose rows it should now receive.
  await client.realtime.setAuth(binta.token);
  await expect
    .poll(async () => {
      // A renewal gets no reply, so the moment it takes effect is unknown: each attempt writes a
      // new row until one is heard.
      await write(Math.floor(Math.random() * 1e9) + 1000, binta.id);
      return follower.heard.length;
    })
    .toBeGreaterThan(0);
  await client.removeAllChannels();
  await witness.channel.unsubscribe();
});

test('a deleted row is matched by all its columns where the table keeps them', async () => {
  // The old row now comes with all its columns, so a filter on topic can match a deletion. The
  // setting stays for the tests that follow.
  await backend.db.query('alter table notes replica identity full');
  const follower = await follow(
    awa.client,
    { filter: 'topic=eq.gone', event: 'DELETE' },
    awa.token,
  );
  const all = await follow(awa.client);
  await write(41, awa.id, 'gone');
  await write(42, awa.id, 'kept');
  await backend.db.query('delete from notes where id in (41, 42)');
  await settle(all);
  // Row 42 fails the filter. Of row 41 only the id is sent, even though the topic was there to be
  // matched.
  expect(follower.heard.map(({ old }) => old)).toEqual([{ id: 41 }]);
  await Promise.all([follower, all].map(({ channel }) => channel.unsubscribe()));
});

test('the relay passes live changes on, and unwatched tables queue nothing', async () => {
  // Goes by the relay's path, whose prefix is stripped before the realtime path is compared.
  const client = createClient(`${backend.url}/sb`, backend.anonKey, {
    realtime: { transport: WebSocket as never },
  });
  const follower = await follow(client, {}, awa.token);
  await settle(follower);
  await client.removeAllChannels();
  const watched = async () => (await backend.db.query('select from realtime.watched')).rows;
  // The row disappears once the last follower of the table is removed, which happens after the
  // client has left, hence the polling. It depends on earlier tests having ended their channels.
  await expect.poll(watched).toEqual([]);
  await write(31, awa.id);
  expect((await backend.db.query('select from realtime.changes')).rows).toEqual([]);
});
