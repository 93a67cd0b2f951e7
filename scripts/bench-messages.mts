// What an inbox and a thread cost, small and large: npx tsx scripts/bench-messages.mts
import { Database } from '../local/db.ts';

const ROUNDS = 20;

/**
 * Opens a database for one size and closes it at the end, so the two sizes share no rows.
 */
async function measure(conversations: number, messages: number) {
  const db = await Database.open();
  // Account a0 is the caller and shares conversation n with account n, which is why accounts count
  // from 0 and conversations from 1. All messages go into c1, sent in turn by a0 and a1, and
  // message n is n minutes old. The replica role also skips foreign key checks, until it is set
  // back to origin.
  await db.pg.exec(`
    set session_replication_role = replica;
    insert into auth.users (id, email)
      select md5('a' || n)::uuid, n || '@example.com' from generate_series(0, ${conversations}) n;
    insert into accounts (id, status) select id, 'ACTIVE' from auth.users;
    insert into profiles (account_id, handle, display_name)
      select id, 'p' || left(replace(id::text, '-', ''), 20), 'Personne' from accounts;
    insert into conversations (id, type, last_message_at, last_message_preview)
      select md5('c' || n)::uuid, 'DIRECT', now() - n * interval '1 hour', 'Bonjour'
      from generate_series(1, ${conversations}) n;
    insert into conversation_members (conversation_id, account_id, last_read_at)
      select md5('c' || n)::uuid, md5('a' || who)::uuid, now()
      from generate_series(1, ${conversations}) n, lateral (values (0), (n)) side (who);
    insert into messages (conversation_id, sender_account_id, body, created_at)
      select md5('c1')::uuid, md5('a' || n % 2)::uuid, 'Message ' || n, now() - n * interval '1 minute'
      from generate_series(1, ${messages}) n;
    insert into message_receipts (message_id, account_id, read_at)
      select id, md5('a0')::uuid, now() from messages;
    set session_replication_role = origin;
    analyze`);
  const { rows } = await db.query<{ me: string; talk: string }>(
    `select md5('a0')::uuid::text as me, md5('c1')::uuid::text as talk`,
  );
  const { me, talk } = rows[0]!;
  const caller = { role: 'authenticated' as const, claims: { sub: me } };
  // The offsets follow the size. With 2,000 conversations the last page starts at 1,970, with 30
  // at 0. With 20,000 messages the oldest are asked for from 19,985 minutes ago, which leaves
  // about the last fifteen; with 15 the bound is now, and the whole thread lies before it.
  const asked: Record<string, string> = {
    inbox: 'select * from get_conversations()',
    'its last page': `select * from get_conversations(p_offset => ${conversations - 30})`,
    'a search in it': `select * from get_conversations(p_search => 'pers')`,
    'the dot at the messages': 'select get_messages_waiting()',
    'opening a thread': `select * from get_conversations(p_conversation_id => '${talk}')`,
    'its messages': `select * from get_messages('${talk}')`,
    'its oldest messages': `select * from get_messages('${talk}', p_before => now() - interval '${messages - 15} minutes')`,
    'marking it read': `select mark_conversation_read('${talk}', now() - interval '15 minutes', now())`,
    'writing in it': `insert into messages (conversation_id, sender_account_id, body) values ('${talk}', '${me}', 'Bonjour')`,
  };
  console.log(`${conversations} conversations, a thread of ${messages} messages`);
  for (const [name, sql] of Object.entries(asked)) {
    const run = () => db.run(caller, (tx) => tx.query(sql));
    // Left out of the mean, as the first run also pays for what later ones find in memory.
    await run();
    const start = performance.now();
    for (let round = 0; round < ROUNDS; round++) await run();
    console.log(`  ${name}: ${((performance.now() - start) / ROUNDS).toFixed(1)} ms`);
  }
  await db.close();
}

// The same questions at two sizes: a figure that climbs from the first block to the second shows a
// cost that grows with the rows.
await measure(30, 15);
await measure(2_000, 20_000);
