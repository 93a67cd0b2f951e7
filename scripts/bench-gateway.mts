// What a read, a write and a procedure call cost through the gateway and directly in the
// database, and how many the gateway holds with many callers at once, who run in a process of
// their own. Run: npx tsx scripts/bench-gateway.mts
import { fork } from 'node:child_process';
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import type { Caller } from '../local/db.ts';
import { startTestBackend } from '../tests/backend.ts';
import { makePerson } from '../tests/person.ts';

/**
 * The base for all repetitions: `cost` warms up with a fifth of it, and each caller in `crowd`
 * does a tenth.
 */
const ROUNDS = 1000;
const CALLERS = 50;

/**
 * The policy limits everybody to their own notes, and its inner select lets Postgres work out the
 * caller once per statement instead of once per row. `bench_count` runs with the rights of its
 * caller, so it counts under the same policy.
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
 * One task in two forms, which must ask for the same thing or the columns of the table could not
 * be compared.
 */
interface Work {
  name: string;
  sql: string;
  call(client: SupabaseClient): PromiseLike<{ error: unknown }>;
}

/**
 * The write stands last, so the notes it adds do not slow the other two. The order also matters to
 * `crowd`, which picks a task by its index.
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
    name: 'procedure call',
    sql: `select bench_count('note 1')`,
    call: (client) => client.rpc('bench_count', { p_title: 'note 1' }),
  },
  {
    name: 'write of one row',
    sql: `insert into bench_notes (title) values ('new')`,
    // No owner is given: the column's default takes it from the caller's claims, which also
    // satisfies the policy's check.
    call: (client) => client.from('bench_notes').insert({ title: 'new' }),
  },
];

/**
 * The client reports a failure in its reply instead of throwing. Without this check, quick
 * refusals would count as finished work.
 */
async function succeed({ call }: Work, client: SupabaseClient) {
  const { error } = await call(client);
  if (error) throw error;
}

/** Milliseconds that one run takes, after some to warm up. */
async function cost(run: () => Promise<unknown>): Promise<number> {
  for (let round = 0; round < ROUNDS / 5; round++) await run();
  const start = performance.now();
  for (let round = 0; round < ROUNDS; round++) await run();
  return (performance.now() - start) / ROUNDS;
}

/**
 * What goes to the other process as a message. Functions cannot travel that way, so the task is an
 * index into `works` and the callers are tokens, from which clients are made again.
 */
interface Crowd {
  work: number;
  url: string;
  key: string;
  tokens: string[];
}

/** How many a second the callers get done between them. */
async function crowd({ work, url, key, tokens }: Crowd): Promise<number> {
  const clients = tokens.map((token) => createClient(url, key, { accessToken: async () => token }));
  // Each client waits for its own reply before the next call, so there are never more calls under
  // way than clients.
  const everybody = (rounds: number) =>
    Promise.all(
      clients.map(async (client) => {
        for (let round = 0; round < rounds; round++) await succeed(works[work]!, client);
      }),
    );
  // Twenty calls each, untimed, so that connections and compiled code are ready before the clock
  // starts.
  await everybody(ROUNDS / 50);
  const start = performance.now();
  await everybody(ROUNDS / 10);
  // 50 callers with 100 calls each make 5,000; done in 2.5 seconds, that is 2,000 a second. It
  // counts with `CALLERS`, so there must be that many tokens.
  return (CALLERS * ROUNDS) / 10 / ((performance.now() - start) / 1000);
}

function crowdElsewhere(task: Crowd): Promise<number> {
  return new Promise((resolve, reject) => {
    // Starts this same script again; the extra argument sends it into the branch at the end.
    const child = fork(process.argv[1]!, ['callers']);
    child.once('message', (perSecond) => resolve(perSecond as number));
    // Rejects when the child fails before answering. After an answer the promise is settled, and a
    // later exit changes nothing.
    child.once('exit', (code) => code && reject(new Error(`the callers ended with ${code}`)));
    child.send(task);
  });
}

const milliseconds = (value: number) => `${value.toFixed(2)} ms`.padStart(10);

async function compare() {
  const backend = await startTestBackend();
  await backend.db.pg.exec(SCHEMA);
  const people = await Promise.all(Array.from({ length: CALLERS }, () => makePerson(backend)));
  // Forty notes for each of the 50 people: 2,000 in the table, of which a caller sees 40. The read
  // of 20 therefore always fills its limit.
  await backend.db.query(
    `insert into bench_notes (owner_id, title)
     select id, 'note ' || n from unnest($1::uuid[]) id, generate_series(1, 40) n`,
    [people.map(({ id }) => id)],
  );
  const [{ id, client }] = people as [(typeof people)[0]];
  // The same person as `client`, so both ways run under the same row rules and find the same
  // notes.
  const caller: Caller = { role: 'authenticated', claims: { sub: id } };
  const callers = {
    url: backend.url,
    key: backend.anonKey,
    tokens: people.map(({ token }) => token),
  };

  console.log(`${''.padEnd(18)}  database   gateway   with ${CALLERS} callers`);
  for (const [index, work] of works.entries()) {
    const direct = await cost(() => backend.db.run(caller, (tx) => tx.query(work.sql)));
    const served = await cost(() => succeed(work, client));
    // Waits for the child to finish before the next task, so that measurements do not overlap.
    const held = `${Math.round(await crowdElsewhere({ work: index, ...callers }))} a second`;
    console.log(
      `${work.name.padEnd(18)}${milliseconds(direct)}${milliseconds(served)}   ${held.padStart(13)}`,
    );
  }
  await backend.close();
}

if (process.argv[2] === 'callers') {
  process.once('message', async (task: Crowd) => {
    // Leaves only once the result has been handed over, as ending earlier could lose it.
    process.send!(await crowd(task), () => process.exit());
  });
} else {
  await compare();
}
