// What a read, a write and a procedure call cost through the gateway and directly in the
// database, and how many the gateway holds with many callers at once. Run: npx tsx scripts/bench-gateway.ts
import type { SupabaseClient } from '@supabase/supabase-js';
import type { Caller } from '../local/db.ts';
import { startTestBackend } from '../tests/backend.ts';
import { makePerson } from '../tests/person.ts';

/**
 * Timed calls per measurement in `cost`; `perSecond` gives each caller a tenth of them.
 */
const ROUNDS = 1000;
const CALLERS = 50;

/**
 * The index begins with the owner and then the newest notes, which suits a read that the policy
 * narrows to one owner and that sorts by date. The function has no rights of its own, so it too
 * sees just the caller's notes.
 */
const SCHEMA = `
  create table bench_notes (
    id uuid primary key default gen_random_uuid(),
    owner_id uuid not null default auth.uid(),
    title text not null,
    created_at timestamptz not null default now()
  );
  create index on bench_notes (owner_id, created_at desc);
  alter table bench_notes enable row level security;
  create policy own on bench_notes to authenticated
    using (owner_id = (select auth.uid())) with check (owner_id = (select auth.uid()));
  grant all on bench_notes to authenticated;
  create function bench_count(p_title text) returns bigint language sql stable as
    $$ select count(*) from bench_notes where title = p_title $$;
  grant execute on function bench_count to authenticated;`;

/**
 * `sql` goes straight to the database and `call` through the gateway, so a change to one needs the
 * same change in the other.
 */
interface Work {
  name: string;
  sql: string;
  call(client: SupabaseClient): PromiseLike<{ error: unknown }>;
}

/**
 * The order affects the numbers: the write comes before the procedure call, which then counts over
 * a larger table. Through the gateway alone, the first person gains 1,200 notes from `cost` and
 * 100 from `perSecond`.
 */
const works: Work[] = [
  {
    name: 'read of 20 rows',
    sql: 'select id, title, created_at from bench_notes order by created_at desc limit 20',
    call: (client) =>
      client
        .from('bench_notes')
        .select('id, title, created_at')
        .order('created_at', { ascending: false })
        .limit(20),
  },
  {
    name: 'write of one row',
    sql: `insert into bench_notes (title) values ('new')`,
    call: (client) => client.from('bench_notes').insert({ title: 'new' }),
  },
  {
    name: 'procedure call',
    sql: `select bench_count('note 1')`,
    call: (client) => client.rpc('bench_count', { p_title: 'note 1' }),
  },
];

/**
 * Turns an error in the reply into an exception, so that a failing call stops the run instead of
 * being timed.
 */
async function succeed({ call }: Work, client: SupabaseClient) {
  const { error } = await call(client);
  if (error) throw error;
}

/** Milliseconds that one run takes, after some to warm up. */
async function cost(run: () => Promise<unknown>): Promise<number> {
  // 200 untimed runs come first, which keeps the slow start out of the mean.
  for (let round = 0; round < ROUNDS / 5; round++) await run();
  const start = performance.now();
  for (let round = 0; round < ROUNDS; round++) await run();
  return (performance.now() - start) / ROUNDS;
}

/**
 * All clients work side by side in this process, each with one call at a time, so the cost of
 * making requests and reading replies is part of the result.
 */
async function perSecond(work: Work, clients: SupabaseClient[]): Promise<number> {
  const rounds = ROUNDS / 10;
  const start = performance.now();
  await Promise.all(
    clients.map(async (client) => {
      for (let round = 0; round < rounds; round++) await succeed(work, client);
    }),
  );
  // Calls done, divided by seconds: 50 clients with 100 rounds in 4 seconds give 1,250.
  return (clients.length * rounds) / ((performance.now() - start) / 1000);
}

/**
 * Pads to ten characters to keep the columns straight: 1.234 becomes `1.23 ms` with three spaces
 * before it.
 */
const milliseconds = (value: number) => `${value.toFixed(2)} ms`.padStart(10);

async function main() {
  const backend = await startTestBackend();
  await backend.db.pg.exec(SCHEMA);
  const people = await Promise.all(Array.from({ length: CALLERS }, () => makePerson(backend)));
  const person = people[0]!;
  // Inserted directly and with explicit owners, as there is no signed-in caller here from whom the
  // default could take one.
  await backend.db.query(
    `insert into bench_notes (owner_id, title)
     select id, 'note ' || n from unnest($1::uuid[]) id, generate_series(1, 40) n`,
    [people.map(({ id }) => id)],
  );

  const clients = people.map(({ client }) => client);
  // Claims for the person whose client is timed below, so the direct query meets the same policy.
  const caller: Caller = { role: 'authenticated', claims: { sub: person.id } };

  console.log(`${''.padEnd(18)}  database   gateway   with ${CALLERS} callers`);
  for (const work of works) {
    // The three measurements run one after another, as they share one backend and would slow each
    // other down.
    const direct = await cost(() => backend.db.run(caller, (tx) => tx.query(work.sql)));
    const served = await cost(() => succeed(work, person.client));
    const held = `${Math.round(await perSecond(work, clients))} a second`;
    console.log(
      `${work.name.padEnd(18)}${milliseconds(direct)}${milliseconds(served)}   ${held.padStart(13)}`,
    );
  }
  await backend.close();
}

// The promise is left unawaited on purpose; a failure inside still ends the process as an
// unhandled rejection.
void main();
