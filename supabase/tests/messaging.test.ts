/*
 * Checks who may write to whom, what counts as unread, hidden or deleted for each side, and how a
 * Page's team shares its conversations. Messages are inserted through the senders' own clients and
 * read back through database functions, with direct SQL for states that the tests need ready-made.
 * Ana and Bob are new for each test, so whole lists and notifications can be compared without
 * leftovers. Of the helpers, `write` hands back the code of a refusal, while `rpc` and `say` throw
 * its message, which decides how a test expects a refusal.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { befriend, joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let ana: Person;
let bob: Person;

// New accounts, not a clean database: rows of earlier tests stay, but belong to other people.
// Blocks and settings therefore need no undoing.
beforeEach(async () => {
  ana = await makePerson(backend);
  bob = await makePerson(backend);
});

/**
 * Only for pairs who may write to each other right away. Otherwise the same function answers with
 * a request, and the id would be the request's.
 */
const talkTo = async (from: Person, to: Person): Promise<string> =>
  (await from.client.rpc('start_direct_conversation', { p_other_account_id: to.id })).data.id;

/** The code of the refusal, if any. */
const write = async (person: Person, conversation: string, page?: string) => {
  // Exactly one of the two sender columns is filled: with a Page the account is null, even though
  // a person's client does the insert.
  const { error } = await person.client.from('messages').insert({
    conversation_id: conversation,
    sender_account_id: page ? null : person.id,
    sender_page_id: page ?? null,
    body: 'Bonjour',
  });
  // Undefined when the message went in. Otherwise `P0001` is an exception raised by database code,
  // and `42501` a missing privilege, such as a row policy that doesn't let the row in.
  return error?.code;
};

describe('an open conversation is closed to new messages', () => {
  it('by a block, for both', async () => {
    const talk = await talkTo(ana, bob);
    // Shows that the conversation was open, so the refusals below come from the block.
    expect(await write(bob, talk)).toBeUndefined();
    await ana.client
      .from('blocks')
      .insert({ blocker_account_id: ana.id, blocked_account_id: bob.id });
    expect([await write(bob, talk), await write(ana, talk)]).toEqual(['P0001', 'P0001']);
    // Who has blocked is reminded of it, who is blocked isn't told.
    for (const [person, other, code] of [
      [ana, bob, 'ERR-MESSAGING-012'],
      [bob, ana, 'ERR-MESSAGING-009'],
    ] as const)
      await expect(
        rpc(person, 'start_direct_conversation', { p_other_account_id: other.id }),
      ).rejects.toThrow(code);
  });

  it('by a block of or by the Page that it is with', async () => {
    const page = await makePage(backend, ana);
    const { data: talk } = await bob.client.rpc('start_page_conversation', { p_page_id: page });
    // Ana writes in the name of the Page. Bob's block names the Page and not her, and still stops
    // both directions.
    expect([await write(bob, talk), await write(ana, talk, page)]).toEqual([undefined, undefined]);
    await bob.client.from('blocks').insert({ blocker_account_id: bob.id, blocked_page_id: page });
    expect([await write(bob, talk), await write(ana, talk, page)]).toEqual(['P0001', 'P0001']);
  });

  it('to strangers, when one of the two now hears from friends only', async () => {
    const talk = await talkTo(ana, bob);
    await ana.client
      .from('account_settings')
      .upsert({ account_id: ana.id, allow_messages_from: 'FRIENDS_ONLY' });
    // Only the way towards Ana is closed. Bob has to try before she writes, since a message from
    // her would allow him to answer, as a later test shows.
    expect([await write(bob, talk), await write(ana, talk)]).toEqual(['42501', undefined]);
    // Friendship opens the same conversation again; no new one is started.
    await befriend(backend, ana, bob);
    expect(await write(bob, talk)).toBeUndefined();
  });

  it('when the other one is gone', async () => {
    const talk = await talkTo(ana, bob);
    await backend.db.query(`update accounts set status = 'DELETED' where id = $1`, [bob.id]);
    expect(await write(ana, talk)).toBe('P0001');
  });
});

/**
 * Turns an error into an exception that carries only the message, hence the error codes in
 * `toThrow`. Tests further up may use it too, because their bodies run after the whole module has
 * been evaluated. `T` is taken on trust and not checked at run time.
 */
const rpc = async <T>(person: Person, name: string, args: object = {}): Promise<T> => {
  const { data, error } = await person.client.rpc(name, args);
  if (error) throw new Error(error.message);
  return data;
};

/**
 * Times stay strings as the database sent them. They are handed back as `hidden_at` or `p_seen`,
 * and a JavaScript `Date` would cut off the microseconds.
 */
interface Listed {
  id: string;
  other_account_id: string | null;
  other_page_id: string | null;
  last_message_preview: string | null;
  is_unread: boolean;
  last_message_at: string;
}
/**
 * Without arguments this is the person's own inbox. `p_page_id` asks for a Page's, `p_search`
 * narrows it down and `p_all` brings in hidden conversations.
 */
const list = (person: Person, args = {}) => rpc<Listed[]>(person, 'get_conversations', args);

/**
 * `reactions` counts by kind, as in `{ HAHA: 1 }`, and is the same for both sides, while
 * `my_reaction` depends on who reads.
 */
interface Read {
  id: string;
  body: string;
  created_at: string;
  reply: { body: string } | null;
  reactions: Record<string, number>;
  my_reaction: string | null;
}
/**
 * Newest first: `say` relies on it to get its message back, and paging to find the oldest one of a
 * page.
 */
const read = (person: Person, talk: string, args = {}) =>
  rpc<Read[]>(person, 'get_messages', { p_conversation_id: talk, ...args });

/**
 * The default span covers whatever a test writes. An earlier `until` stands for a screen that
 * didn't show the latest messages yet, and a Page's id marks them as read for the Page.
 */
const open = (person: Person, talk: string, page: string | null = null, until = '2100-01-01') =>
  rpc(person, 'mark_conversation_read', {
    p_conversation_id: talk,
    p_since: '2000-01-01',
    p_until: until,
    p_page_id: page,
  });

/**
 * `columns` comes last, so a caller can null the account and name a Page as sender. The message is
 * read back as the newest one in the sender's own view, which holds as long as a test doesn't
 * write two at once.
 */
const say = async (person: Person, talk: string, body: string, columns = {}) => {
  const { error } = await person.client
    .from('messages')
    .insert({ conversation_id: talk, sender_account_id: person.id, body, ...columns });
  if (error) throw new Error(error.message);
  return (await read(person, talk, { p_limit: 1 }))[0]!;
};

it('is unread for the other side until it is opened, whatever the phone takes for now', async () => {
  const talk = await talkTo(ana, bob);
  // A conversation without messages isn't listed yet.
  expect(await list(bob)).toEqual([]);
  const { id, created_at } = await say(ana, talk, 'Bonjour');
  await say(ana, talk, 'Tu es là ?');
  expect(await list(ana)).toMatchObject([{ other_account_id: bob.id, is_unread: false }]);
  expect(await list(bob)).toMatchObject([
    { other_account_id: ana.id, is_unread: true, last_message_preview: 'Tu es là ?' },
  ]);
  const news = () => bob.client.from('notifications').select('type, read_at').eq('target_id', talk);
  // Two messages are one piece of news.
  expect((await news()).data).toEqual([{ type: 'MESSAGE', read_at: null }]);
  expect(await rpc(bob, 'get_messages_waiting')).toBe(true);

  // The second one came while he had only the first on his screen.
  await open(bob, talk, null, created_at);
  // Read up to the time of the first message, so the second one keeps both the conversation and
  // its notification unread.
  expect(await list(bob)).toMatchObject([{ is_unread: true }]);
  expect((await news()).data).toEqual([{ type: 'MESSAGE', read_at: null }]);
  // Now the span takes in the second message. The one notification gets its `read_at`, and no
  // other is added.
  await open(bob, talk);
  expect(await list(bob)).toMatchObject([{ is_unread: false }]);
  expect((await news()).data).toEqual([{ type: 'MESSAGE', read_at: expect.any(String) }]);
  expect(await rpc(bob, 'get_messages_waiting')).toBe(false);
  expect(await rpc(ana, 'get_message_receipts', { p_message_id: id })).toMatchObject([
    { reader_id: bob.id, read_at: expect.any(String) },
  ]);
});

it('pages through messages written at the same moment without losing one', async () => {
  const talk = await talkTo(ana, bob);
  // Forty rows from one statement, so a default of `now()` gives them all the same time. The loop
  // pages by `created_at` alone, which loses messages if a page ends between equal times.
  await backend.db.query(
    `insert into messages (conversation_id, sender_account_id, body)
     select $1, $2, n::text from generate_series(1, 40) n`,
    [talk, ana.id],
  );
  const seen: string[] = [];
  let before: string | undefined;
  for (;;) {
    // On the first round `before` is undefined and is left out of the JSON, which asks for the
    // newest page.
    const page = await read(bob, talk, { p_before: before });
    if (page.length === 0) break;
    // Each page is older than what was seen so far, so it goes in front, turned round: `40, 39,
    // 38` becomes `38, 39, 40`. Its last entry is the oldest and says where the next page starts.
    seen.unshift(...page.map(({ body }) => body).reverse());
    before = page.at(-1)!.created_at;
  }
  // Compares the whole sequence, so a doubled or misplaced message fails as well as a lost one.
  expect(seen).toEqual(Array.from({ length: 40 }, (_, n) => String(n + 1)));
});

it('a message goes for everybody by its sender, and for themselves by the others', async () => {
  const talk = await talkTo(ana, bob);
  const first = await say(ana, talk, 'Première');
  const answer = await say(bob, talk, 'Réponse', { reply_to_id: first.id });
  expect(answer.reply).toMatchObject({ body: 'Première' });

  await expect(rpc(bob, 'delete_message', { p_message_id: first.id })).rejects.toThrow(
    'permission denied',
  );
  // A row here takes the message away for Bob alone; Ana still reads both.
  await bob.client.from('message_deletions').insert({ message_id: first.id, account_id: bob.id });
  expect((await read(bob, talk)).map(({ body }) => body)).toEqual(['Réponse']);
  expect(await read(ana, talk)).toHaveLength(2);

  const news = async () =>
    (await ana.client.from('notifications').select('type').eq('target_id', talk)).data;
  expect(await news()).toEqual([{ type: 'MESSAGE' }]);
  await rpc(bob, 'delete_message', { p_message_id: answer.id });
  // Deleting again must not throw, so a repeated tap or a retry does no harm.
  await rpc(bob, 'delete_message', { p_message_id: answer.id });
  // The notification goes with the only message it told of, and the preview falls back to the one
  // before.
  expect(await news()).toEqual([]);
  expect(await list(ana)).toMatchObject([{ last_message_preview: 'Première' }]);
});

it('reactions are for the two, one each', async () => {
  const talk = await talkTo(ana, bob);
  const { id } = await say(ana, talk, 'Regarde');
  const react = async (person: Person, kind: string) =>
    (
      await person.client.from('reactions').insert({
        target_type: 'message',
        target_id: id,
        account_id: person.id,
        reaction_type: kind,
      })
    ).error;
  // Both inserts come from Bob, and the later kind is the one that remains: a second reaction
  // isn't turned away as a duplicate.
  await react(bob, 'LIKE');
  await react(bob, 'HAHA');
  expect(await read(ana, talk)).toMatchObject([{ reactions: { HAHA: 1 }, my_reaction: null }]);
  expect(await read(bob, talk)).toMatchObject([{ my_reaction: 'HAHA' }]);
  const eve = await makePerson(backend);
  expect(await react(eve, 'LIKE')).not.toBeNull();
  // An outsider gets an empty list and no error.
  expect(await read(eve, talk)).toEqual([]);
});

it('a hidden conversation comes back with the next message', async () => {
  const talk = await talkTo(ana, bob);
  await say(ana, talk, 'Un');
  // Works in two steps: it reads the time of the last message on Bob's screen, then returns the
  // function that stores it as `hidden_at`. A test can let a message arrive in between.
  const hide = async () => {
    const [seen] = await list(bob);
    return () =>
      bob.client
        .from('conversation_members')
        .update({ hidden_at: seen!.last_message_at })
        .eq('conversation_id', talk)
        .eq('account_id', bob.id);
  };
  await (await hide())();
  expect([await list(bob), await list(bob, { p_all: true })]).toMatchObject([[], [{ id: talk }]]);
  expect(await rpc(bob, 'get_messages_waiting')).toBe(false);
  // Ana sees her own membership only, so she can't find out that Bob has hidden her.
  const sides = ana.client.from('conversation_members').select('account_id');
  expect((await sides.eq('conversation_id', talk)).data).toEqual([{ account_id: ana.id }]);
  await say(ana, talk, 'Deux');
  expect(await list(bob)).toHaveLength(1);
  // Or with one that came while he was asked.
  const confirm = await hide();
  await say(ana, talk, 'Trois');
  // Stores the time of "Deux", though "Trois" has come since. The later message outlives the
  // hiding and still counts as unread.
  await confirm();
  expect(await list(bob)).toMatchObject([{ last_message_preview: 'Trois', is_unread: true }]);
  expect(await rpc(bob, 'get_messages_waiting')).toBe(true);
});

describe('a Page', () => {
  it('reads and answers with its whole team, and hides what it holds', async () => {
    const page = await makePage(backend, ana);
    const talk = await rpc<string>(bob, 'start_page_conversation', { p_page_id: page });
    const { id } = await say(bob, talk, 'Avez-vous du karité ?');
    const asPage = { p_page_id: page };
    expect(await list(ana)).toEqual([]);
    // Two separate signals: `is_unread` is false here although nobody has opened Bob's message,
    // while `get_messages_waiting` stays true for the Page until `open` is called for it.
    expect(await list(ana, asPage)).toMatchObject([{ other_account_id: bob.id, is_unread: false }]);
    expect(await list(bob)).toMatchObject([{ other_page_id: page }]);
    // The message contains neither "maison" nor "person", so the hits don't come from its text.
    // They depend on what the fixtures call the Page and Bob.
    const found = async (person: Person, search: string, args = {}) =>
      (await list(person, { p_search: search, ...args })).length;
    expect([await found(bob, 'maison'), await found(bob, 'personne')]).toEqual([1, 0]);
    expect([await found(ana, 'person', asPage), await found(ana, 'zzz', asPage)]).toEqual([1, 0]);
    expect(await list(bob, asPage), 'another’s inbox').toEqual([]);
    // Ana belongs to this conversation only through the Page, so her personal account can't react
    // in it.
    const { error } = await ana.client.from('reactions').insert({
      target_type: 'message',
      target_id: id,
      account_id: ana.id,
      reaction_type: 'LIKE',
    });
    expect(error, 'a reaction in her own name').not.toBeNull();
    expect(await rpc(ana, 'get_messages_waiting', asPage)).toBe(true);
    await open(ana, talk, page);
    expect(await rpc(ana, 'get_messages_waiting', asPage)).toBe(false);
    // The same receipt, seen from two sides: the team learns which member has read it, the
    // customer only that it was read.
    const receipts = (by: Person) => rpc(by, 'get_message_receipts', { p_message_id: id });
    const read_at = expect.any(String);
    expect(await receipts(ana)).toMatchObject([{ reader_id: ana.id, read_at }]);
    expect(await receipts(bob), 'not who works there').toMatchObject([
      { reader_id: null, read_at },
    ]);
    // Reading the table directly gives Bob no rows, so the reader's id stays hidden there too.
    expect((await bob.client.from('message_receipts').select()).data).toEqual([]);
    await expect(rpc(bob, 'hide_page_conversation', { p_conversation_id: talk })).rejects.toThrow(
      'permission denied',
    );
    const hide = (p_seen: unknown) =>
      rpc(ana, 'hide_page_conversation', { p_conversation_id: talk, p_seen });
    // Taken before the next message on purpose. Hiding with this older time must leave the
    // conversation in the list, or `latest` would be undefined; only hiding with the current time
    // empties it.
    const [seen] = await list(ana, asPage);
    await say(bob, talk, 'Et du coco ?');
    await hide(seen!.last_message_at);
    const [latest] = await list(ana, asPage);
    await hide(latest!.last_message_at);
    expect(await list(ana, asPage)).toEqual([]);
  });

  it('has no new messages left once it put them away, whichever of two Pages holds them', async () => {
    const [page, other] = [await makePage(backend, ana), await makePage(backend, bob)];
    // Overrides for `say`, which would otherwise send in the person's own name.
    const as = (sender_page_id: string) => ({ sender_account_id: null, sender_page_id });
    // Bob acts for his own Page, so both sides of the conversation are Pages.
    const target = { p_page_id: page, p_actor_page_id: other };
    const talk = await rpc<string>(bob, 'start_page_conversation', target);
    await say(bob, talk, 'Livrez-vous ?', as(other));
    await say(ana, talk, 'Oui', as(page));
    const waiting = async () => [
      await rpc(ana, 'get_messages_waiting', { p_page_id: page }),
      await rpc(bob, 'get_messages_waiting', { p_page_id: other }),
    ];
    expect(await waiting()).toEqual([true, true]);
    // Puts it away for Ana's Page only. The other Page does it by updating its membership row, and
    // both ways must clear the waiting messages.
    await rpc(ana, 'hide_page_conversation', { p_conversation_id: talk });
    expect(await waiting()).toEqual([false, true]);
    const [seen] = await list(bob, { p_page_id: other });
    await bob.client
      .from('conversation_members')
      .update({ hidden_at: seen!.last_message_at })
      .eq('page_id', other)
      .throwOnError();
    expect(await waiting()).toEqual([false, false]);
    await say(bob, talk, 'Merci', as(other));
    // A message later than the hiding counts again.
    expect((await waiting())[0]).toBe(true);
  });

  it('has not read what somebody opens who has left its team', async () => {
    const page = await makePage(backend, ana);
    const former = await makePerson(backend);
    await joinTeam(backend, page, former, 'EDITOR');
    const talk = await rpc<string>(bob, 'start_page_conversation', { p_page_id: page });
    const { id } = await say(bob, talk, 'Avez-vous du karité ?');
    // The membership ends before the conversation is opened. Having once been on the team gives no
    // right, and the failed attempt leaves no receipt.
    await backend.db.query('delete from page_members where account_id = $1', [former.id]);
    await expect(open(former, talk)).rejects.toThrow('permission denied');
    expect(await rpc(bob, 'get_message_receipts', { p_message_id: id })).toMatchObject([
      { read_at: null },
    ]);
  });

  it('writes first with a plan alone', async () => {
    // Makes a new Page for each plan, so the plan is what differs between the two attempts.
    const start = async (tier: string) => {
      const page = await makePage(backend, ana, { tier });
      const args = { p_page_id: page, p_target_account_id: bob.id };
      return rpc(ana, 'start_page_to_account_conversation', args);
    };
    await expect(start('FREE')).rejects.toThrow('ERR-MESSAGING-010');
    expect(await start('PRO')).toEqual(expect.any(String));
  });
});

it('a shop writes to whoever ordered from it, and to nobody else', async () => {
  const page = await makePage(backend, ana);
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into orders (page_id, buyer_account_id, contact_name, total_amount)
     values ($1, $2, 'Bob', 500) returning id`,
    [page, bob.id],
  );
  const order = rows[0]!.id;
  const start = (person: Person, shop: string) =>
    rpc<string>(person, 'start_conversation_with_lead', {
      p_page_id: shop,
      p_source_type: 'order',
      p_source_id: order,
    });
  const talk = await start(ana, page);
  // Asking again leads to the same conversation and doesn't open a second one.
  expect(await start(ana, page), 'sent twice').toBe(talk);
  const message = { sender_account_id: null, sender_page_id: page, source_order_id: order };
  await say(ana, talk, 'Votre colis part demain', message);
  expect(await list(bob)).toMatchObject([{ id: talk, other_page_id: page }]);
  // Being the buyer isn't enough, since starting it is up to the Page's team. On the next line the
  // team is right but the order belongs to another Page.
  await expect(start(bob, page)).rejects.toThrow('permission denied');
  await expect(start(ana, await makePage(backend, ana))).rejects.toThrow('ERR-MESSAGING-009');
});

it('a message of the team is for those who were told of it', async () => {
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into admin_broadcasts (type, message) values ('ADMIN_INFO', 'Bonjour') returning id`,
  );
  const id = rows[0]!.id;
  // This row is what lets Ana read the broadcast. Bob has none and gets an empty result, not an
  // error.
  await backend.db.query(
    `insert into notifications (type, account_id, target_type, target_id)
     values ('ADMIN_INFO', $1, 'admin_broadcast', $2)`,
    [ana.id, id],
  );
  const open = (person: Person) => rpc(person, 'get_admin_broadcast', { p_broadcast_id: id });
  expect([await open(ana), await open(bob)]).toMatchObject([[{ message: 'Bonjour' }], []]);
});

it('who hears from friends only is asked first, and makes a friend by accepting', async () => {
  await bob.client
    .from('account_settings')
    .upsert({ account_id: bob.id, allow_messages_from: 'FRIENDS_ONLY' });
  const ask = () =>
    rpc<{ kind: string; id: string }>(ana, 'start_direct_conversation', {
      p_other_account_id: bob.id,
    });
  const { kind, id } = await ask();
  // Asking twice keeps one request with one id.
  expect([kind, (await ask()).id]).toEqual(['request', id]);
  // She can't accept on his behalf: the request is his to answer.
  await expect(rpc(ana, 'accept_message_request', { p_request_id: id })).rejects.toThrow(
    'ERR-MESSAGING-011',
  );
  const talk = await rpc<string>(bob, 'accept_message_request', { p_request_id: id });
  // A repeated acceptance returns the same conversation, and from then on Ana's call yields it
  // too.
  expect(await rpc(bob, 'accept_message_request', { p_request_id: id }), 'sent twice').toBe(talk);
  expect(await ask()).toEqual({ kind: 'conversation', id: talk });
  // Opened while it is empty, which says nothing about the messages to come.
  await open(ana, talk, null, '1970-01-01');
  // The span ended before any message, yet the news of the acceptance counts as read. The message
  // that follows is unread all the same.
  const { data: news } = await ana.client.from('notifications').select('type, read_at');
  expect(news).toEqual([{ type: 'MESSAGE_REQUEST_ACCEPTED', read_at: expect.any(String) }]);
  await say(bob, talk, 'Bonjour');
  expect(await list(ana)).toMatchObject([{ is_unread: true }]);
  expect(await write(ana, talk)).toBeUndefined();
});

it('whom somebody writes to who hears from friends only, may answer; others ask, also in an old thread', async () => {
  await bob.client
    .from('account_settings')
    .upsert({ account_id: bob.id, allow_messages_from: 'FRIENDS_ONLY' });
  // Bob's setting limits who writes to him, not whom he writes to, so he gets a conversation at
  // once.
  const talk = await talkTo(bob, ana);
  const start = () =>
    rpc<{ kind: string; id: string }>(ana, 'start_direct_conversation', {
      p_other_account_id: bob.id,
    });
  const { kind, id } = await start();
  // The empty conversation gives Ana no right yet. Bob's first message does, and her next start
  // returns that conversation.
  expect([kind, await write(ana, talk)]).toEqual(['request', '42501']);
  await say(bob, talk, 'Bonjour');
  expect([await write(ana, talk), await start()]).toEqual([
    undefined,
    { kind: 'conversation', id: talk },
  ]);
  // The request from before is still there, and accepting it leads into the existing conversation.
  expect(await rpc(bob, 'accept_message_request', { p_request_id: id })).toBe(talk);
});

it('a block ends a request to write', async () => {
  await bob.client
    .from('account_settings')
    .upsert({ account_id: bob.id, allow_messages_from: 'FRIENDS_ONLY' });
  await rpc(ana, 'start_direct_conversation', { p_other_account_id: bob.id });
  const waits = () => rpc(bob, 'get_messages_waiting');
  // A request that hasn't been answered counts as something waiting; the block takes it away.
  expect(await waits()).toBe(true);
  await bob.client
    .from('blocks')
    .insert({ blocker_account_id: bob.id, blocked_account_id: ana.id });
  expect(await waits()).toBe(false);
});

it('a message names only what is between the two', async () => {
  const page = await makePage(backend, ana);
  const other = await makePage(backend, ana);
  const talk = await rpc<string>(bob, 'start_page_conversation', { p_page_id: page });
  const { rows } = await backend.db.query<{ id: string; page_id: string }>(
    `insert into products (page_id, name) values ($1, 'Karité'), ($2, 'Karité') returning id, page_id`,
    [page, other],
  );
  // Looked up by Page, because the order of the returned rows isn't something to rely on.
  const idOf = (shop: string) => rows.find(({ page_id }) => page_id === shop)!.id;
  await say(bob, talk, 'Celui-ci ?', { source_product_id: idOf(page) });
  // The product exists and is Ana's too, but it belongs to a Page that isn't part of this
  // conversation.
  await expect(say(bob, talk, 'Et lui ?', { source_product_id: idOf(other) })).rejects.toThrow(
    'ERR-MESSAGING-006',
  );
  // An id that matches no order is refused as well.
  await expect(say(bob, talk, 'Et ?', { source_order_id: crypto.randomUUID() })).rejects.toThrow(
    'ERR-MESSAGING-007',
  );
});

it('an answer quotes nothing that was said in another conversation', async () => {
  const eve = await makePerson(backend);
  const secret = await say(ana, await talkTo(ana, bob), 'Entre nous');
  // Naming a message from elsewhere doesn't stop the insert. The answer is stored, and its quote
  // simply comes back as null.
  const answer = await say(eve, await talkTo(eve, bob), 'Ah ?', { reply_to_id: secret.id });
  expect(answer).toMatchObject({ body: 'Ah ?', reply: null });
});

it('a deletion is told by conversation, and its text is not found out by filters', async () => {
  const eve = await makePerson(backend);
  const talk = await talkTo(ana, bob);
  await write(ana, talk);
  // Resolves only once the channel reports `SUBSCRIBED`; a deletion before that would go unheard
  // and prove nothing. The random name keeps the channels apart.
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
  // Both filters fit the deleted message: "Bonjour" sorts after "A", and Ana sent it. Hearing the
  // event would tell Eve that her guess was right.
  const guesses = [
    await follow(eve, 'body=gte.A'),
    await follow(eve, `sender_account_id=eq.${ana.id}`),
  ];
  const party = await follow(bob, `conversation_id=eq.${talk}`);
  await backend.db.query('delete from messages where conversation_id = $1', [talk]);
  // Bob's event has to arrive first. It shows that the deletion was sent out, without which the
  // silence of the other two would mean little.
  await expect.poll(() => party.mock.calls.length).toBe(1);
  for (const heard of guesses) expect(heard).not.toHaveBeenCalled();
  // Closes the subscriptions, so none of them stays open after the test.
  await Promise.all([eve, bob].map(({ client }) => client.removeAllChannels()));
});
