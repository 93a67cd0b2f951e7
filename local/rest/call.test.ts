/*
 * Calls the procedures of a library fixture through the Supabase client and compares the replies:
 * results first, then counts, then refusals. One library serves all the tests. The tables of cases
 * run as `visitor`, while the one successful write runs as `library.awa`.
 */
import type { SupabaseClient } from '@supabase/supabase-js';
import { expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { openLibrary } from './library.fixture.ts';

const library = await openLibrary();
const visitor = clientOf(library.backend);

/**
 * A case is a function, so its request is built only when its test runs. The client's builders are
 * thenables and not full promises, hence `PromiseLike`; awaiting one sends the request.
 */
type Call = (client: SupabaseClient) => PromiseLike<{ data: unknown; status: number }>;

/**
 * Makes the client put the arguments into the address, where they arrive as text and not as JSON.
 */
const get = { get: true } as const;

// The title `Brume, 100%` holds a comma, which would split an array literal in two if it were not
// quoted.
it.each<[string, Call, unknown]>([
  ['a value, with a default argument', (c) => c.rpc('sum_up', { a: 1 }), 3],
  ['a value by GET', (c) => c.rpc('sum_up', { a: 1, b: 5 }, get), 6],
  [
    'rows by a list',
    (c) => c.rpc('books_named', { p_titles: ['Brume, 100%', 'x'] }).select('id'),
    [{ id: 2 }],
  ],
  [
    'rows by a list by GET',
    (c) => c.rpc('books_named', { p_titles: ['Aube'] }, get).select('id'),
    [{ id: 1 }],
  ],
  [
    'rows with embedded ones',
    (c) => c.rpc('books_named', { p_titles: ['Aube'] }).select('title, library_id(name)'),
    [{ title: 'Aube', library_id: { name: 'Dakar' } }],
  ],
  [
    'one row as an object',
    (c) => c.rpc('first_book').select('id, title'),
    { id: 1, title: 'Aube' },
  ],
  [
    'rows of no table, filtered and ordered',
    (c) => c.rpc('tally').gt('times', 1).order('times', { ascending: false }).limit(1),
    [{ word: 'z', times: 3 }],
  ],
  ['one of several rows', (c) => c.rpc('tally').eq('word', 'y').single(), { word: 'y', times: 2 }],
  ['no row', (c) => c.rpc('tally').eq('word', 'q').maybeSingle(), null],
  ['a list of values', (c) => c.rpc('words'), ['x', 'y']],
  ['JSON', (c) => c.rpc('echo', { p: { a: [1, null, 'é"'] } }), { a: [1, null, 'é"'] }],
  ['a JSON text', (c) => c.rpc('echo', { p: 'text' }), 'text'],
  ['null', (c) => c.rpc('echo', { p: null }), null],
  ['variadic arguments', (c) => c.rpc('joined', { p: ['a', 'b'] }), 'a+b'],
])('gives %s', async (_name, call, expected) => {
  expect(await call(visitor)).toMatchObject({ error: null, data: expected });
});

it('answers a procedure without a result with nothing, and does its work', async () => {
  const { client } = library.awa;
  expect(await client.rpc('add_chapter', { p_id: 50 })).toMatchObject({ status: 204, data: null });
  // A 204 carries no proof of the write, so a second request looks for the row.
  expect((await client.from('chapters').select('heading').eq('id', 50)).data).toHaveLength(1);
});

it('counts the rows of a procedure', async () => {
  const reply = await visitor.rpc('tally', {}, { count: 'exact' }).range(0, 1);
  // `range(0, 1)` includes both ends: 2 of the 3 rows come back, and a partial result has the
  // status 206.
  expect([reply.data!.length, reply.count, reply.status]).toEqual([2, 3, 206]);
  const head = { head: true, count: 'exact' } as const;
  expect(await visitor.rpc('tally', {}, head)).toMatchObject({ count: 3, data: null });
  // Arguments that no address can hold make the client ask by POST.
  expect(await visitor.rpc('echo', { p: { a: 1 } }, head)).toMatchObject({ count: 1, data: null });
});

// The client reports a refusal in `error` and does not throw. `staff_only` expects 401 because the
// visitor is anonymous; `statusOf` gives 403 for the same code 42501 to any other role. `PT418`
// carries its status in its last three digits.
it.each<[string, Call, object]>([
  [
    'a raised refusal',
    (c) => c.rpc('fail_with', { p_state: 'P0001', p_message: 'ERR-X-001: non' }),
    { status: 400, error: { code: 'P0001', message: 'ERR-X-001: non', details: 'D', hint: 'H' } },
  ],
  [
    'a raised status',
    (c) => c.rpc('fail_with', { p_state: 'PT418', p_message: 'm' }),
    { status: 418 },
  ],
  [
    'a write by GET',
    (c) => c.rpc('add_chapter', { p_id: 60 }, get),
    { status: 405, error: { code: '25006' } },
  ],
  [
    'a procedure that is closed',
    (c) => c.rpc('staff_only'),
    { status: 401, error: { code: '42501' } },
  ],
  [
    'unknown arguments',
    (c) => c.rpc('sum_up', { a: 1, c: 2 }),
    {
      status: 404,
      error: {
        code: 'PGRST202',
        message: 'Could not find the function public.sum_up(a, c) in the schema cache',
      },
    },
  ],
  ['an unknown procedure', (c) => c.rpc('nil'), { status: 404, error: { code: 'PGRST202' } }],
  [
    'several rows for one',
    (c) => c.rpc('tally').single(),
    { status: 406, error: { code: 'PGRST116' } },
  ],
])('refuses %s', async (_name, call, expected) => {
  expect(await call(visitor)).toMatchObject(expected);
});
