/*
 * Sends reads through the real Supabase client to a local backend and compares what comes back:
 * embedded rows, filters, ranges and counts, and refusals. Large parts are tables of cases, where
 * a row holds a name, a function that builds the query and the expected outcome. The tests share
 * one library, opened once when the module loads, and query it mainly as a visitor without a
 * token. A test that changes the row cap, the clock or the schema therefore has to put it back, or
 * later tests would see the change.
 */
import type { SupabaseClient } from '@supabase/supabase-js';
import { describe, expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { openLibrary } from './library.fixture.ts';

const library = await openLibrary();
/**
 * No token is passed, so these requests run with the rights of `anon`.
 */
const visitor = clientOf(library.backend);

/**
 * A query builder is a thenable: the request is sent when it is awaited, not when the case builds
 * it.
 */
type Query = (client: SupabaseClient) => PromiseLike<{ data: unknown; error: unknown }>;

describe('select', () => {
  // The case with three levels shows how the options stay apart. Titles in descending order put
  // Brume before Aube, and the limit of one chapter applies within each book, so Aube keeps Deux,
  // its chapter with the most pages. `covers` is an object or null and not a list, since a book
  // has at most one cover. In the case of the left embed, chapter 3 belongs to another book than
  // Aube: the chapter stays and its `books` becomes null, whereas `!inner` would drop it.
  const cases: [string, Query, unknown][] = [
    [
      'renames, casts and JSON paths',
      (c) =>
        c
          .from('libraries')
          .select('nom:name, code:id::text, address->city->>name, line:address->lines->>1')
          .eq('id', 1),
      [{ nom: 'Dakar', code: '1', name: 'Dakar', line: 'Rue 2' }],
    ],
    [
      'three levels of embedded rows, each with its own order and limit',
      (c) =>
        c
          .from('libraries')
          .select('name, books!books_library_id_fkey(title, chapters(heading), covers(url))')
          .order('title', { referencedTable: 'books', ascending: false })
          .order('pages', { referencedTable: 'books.chapters', ascending: false })
          .limit(1, { referencedTable: 'books.chapters' })
          .eq('id', 1),
      [
        {
          name: 'Dakar',
          books: [
            { title: 'Brume, 100%', chapters: [{ heading: 'Seul' }], covers: null },
            { title: 'Aube', chapters: [{ heading: 'Deux' }], covers: { url: 'aube.jpg' } },
          ],
        },
      ],
    ],
    [
      'only rows with an inner row that matches, however deep',
      (c) =>
        c
          .from('chapters')
          .select('heading, books!inner(title, home:libraries!library_id!inner(name))')
          .eq('books.home.name', 'Dakar')
          .gt('books.price', 10),
      [{ heading: 'Seul', books: { title: 'Brume, 100%', home: { name: 'Dakar' } } }],
    ],
    [
      'a filter on a left embed empties only the embed',
      (c) =>
        c
          .from('chapters')
          .select('id, books(title)')
          .eq('books.title', 'Aube')
          .gt('id', 1)
          .order('id'),
      [
        { id: 2, books: { title: 'Aube' } },
        { id: 3, books: null },
      ],
    ],
    [
      'an embed named by its column or its foreign key',
      (c) =>
        c.from('books').select('home:library_id(name), books_twin_fkey(name)').eq('title', 'Aube'),
      [{ home: { name: 'Dakar' }, books_twin_fkey: { name: 'Abidjan' } }],
    ],
    [
      'many to many',
      (c) => c.from('readers').select('name, books(title)').eq('id', 2),
      [{ name: 'Binta', books: [{ title: 'Aube' }, { title: 'Crue "haute"' }] }],
    ],
    [
      'a table that refers to itself, both ways',
      (c) => c.from('libraries').select('parent:parent_id(name), libraries(name)').eq('id', 1),
      [{ parent: null, libraries: [{ name: 'Abidjan' }, { name: 'Vide' }] }],
    ],
    [
      'columns of a single related row spread into the row',
      (c) => c.from('covers').select('url, ...books(title, price)'),
      [{ url: 'aube.jpg', title: 'Aube', price: 5 }],
    ],
    [
      'the number of embedded rows',
      (c) => c.from('readers').select('name, loans(count)').order('id'),
      [
        { name: 'Awa', loans: [{ count: 1 }] },
        { name: 'Binta', loans: [{ count: 2 }] },
      ],
    ],
    [
      'order by a column of an embedded row',
      (c) =>
        c
          .from('chapters')
          .select('id, books(price)')
          .order('books(price)', { ascending: false })
          .order('id'),
      [
        { id: 3, books: { price: 15 } },
        { id: 1, books: { price: 5 } },
        { id: 2, books: { price: 5 } },
      ],
    ],
    [
      'rows without an embedded row, by an embed that shows nothing',
      (c) => c.from('readers').select('name, loans()').eq('loans.book_id', 3).is('loans', null),
      [{ name: 'Awa' }],
    ],
  ];
  it.each(cases)('gives %s', async (_name, query, expected) => {
    const { data, error } = await query(visitor);
    // Checked before the data, so that a refused query fails with its own error and not with a
    // mere difference from null.
    expect(error).toBeNull();
    expect(data).toEqual(expected);
  });
});

// Three books carry these cases: Aube at 5, Brume at 15 and Crue without a price. The missing
// price decides several of them: `gt` and `lte` never hold for it, while `isdistinct` from 5 does,
// which gives BC.
describe('filters', () => {
  // biome-ignore lint/suspicious/noExplicitAny: the client's builder type changes with each call.
  type Filtered = any;
  // The last entry holds the first letters of the titles that should remain. In the nested groups,
  // the `and` holds for id 2 and the `not.or` for ids 3 to 9, which gives BC. Two calls of `or`
  // must both hold: the first lets every book through and the second drops book 2, which gives AC.
  // In the quoted pattern the backslash is doubled once more, because the quotes take one level
  // away before `ilike` sees it.
  const cases: [string, (books: Filtered) => Filtered, string][] = [
    ['eq', (b) => b.eq('id', 1), 'A'],
    ['neq', (b) => b.neq('id', 1), 'BC'],
    ['gt and lte', (b) => b.gt('price', 5).lte('price', 15), 'B'],
    ['in, with commas and quotes', (b) => b.in('title', ['Brume, 100%', 'Crue "haute"']), 'BC'],
    ['in nothing', (b) => b.in('id', []), ''],
    ['not in', (b) => b.not('id', 'in', '(1,2)'), 'C'],
    ['is null', (b) => b.is('price', null), 'C'],
    ['not is null', (b) => b.not('price', 'is', null), 'AB'],
    ['is false', (b) => b.is('secret', false), 'ABC'],
    ['isdistinct', (b) => b.filter('price', 'isdistinct', 5), 'BC'],
    ['like', (b) => b.like('title', 'A%'), 'A'],
    ['ilike with a star', (b) => b.ilike('title', '*HAUTE*'), 'C'],
    ['ilike of an escaped wildcard', (b) => b.ilike('title', '%100\\%%'), 'B'],
    ['like any', (b) => b.likeAnyOf('title', ['A%', 'C%']), 'AC'],
    ['like all', (b) => b.likeAllOf('title', ['A%', '%b%']), 'A'],
    ['match', (b) => b.filter('title', 'imatch', '^(a|b)'), 'AB'],
    ['contains', (b) => b.contains('tags', ['b']), 'AB'],
    ['contained by', (b) => b.containedBy('tags', ['b', 'c']), 'BC'],
    ['overlaps', (b) => b.overlaps('tags', ['a', 'z']), 'A'],
    ['a range', (b) => b.rangeLt('published', '[2021-01-01,2021-02-01]'), 'A'],
    ['text search', (b) => b.textSearch('title', 'brume', { type: 'websearch' }), 'B'],
    ['text search in a language', (b) => b.textSearch('title', 'aubes', { config: 'french' }), 'A'],
    ['or', (b) => b.or('id.eq.1,title.ilike."%, 100\\\\%"'), 'AB'],
    ['or with lists', (b) => b.or('id.in.(3,9),tags.cs.{a,b}'), 'AC'],
    ['nested groups', (b) => b.or('and(id.gt.1,id.lt.3),not.or(id.lt.3,id.gt.9)'), 'BC'],
    ['or with not', (b) => b.or('price.not.is.null,price.is.null').or('id.not.eq.2'), 'AC'],
    ['match of several columns', (b) => b.match({ id: 2, library_id: 1 }), 'B'],
    ['a text that looks like SQL', (b) => b.eq('title', "' or 1=1 --"), ''],
  ];
  it.each(cases)('%s', async (_name, filter, expected) => {
    // The order by id makes the sequence of letters predictable.
    const { data, error } = await filter(visitor.from('books').select('title').order('id'));
    expect(error).toBeNull();
    // No rows give an empty string, which is what `in` with an empty list expects.
    expect(data.map(({ title }: { title: string }) => title[0]).join('')).toBe(expected);
  });

  // The `or` belongs to the embedded books and does not touch the libraries. Of the two books in
  // Dakar, Aube matches by its title, while Brume at 15 is not above 100 and falls out.
  it('reach into JSON and into an embedded table', async () => {
    const { data } = await visitor
      .from('libraries')
      .select('name, books!library_id(title)')
      .eq('address->city->>name', 'Dakar')
      .or('title.eq.Aube,price.gt.100', { referencedTable: 'books' });
    expect(data).toEqual([{ name: 'Dakar', books: [{ title: 'Aube' }] }]);
  });
});

describe('ranges and counts', () => {
  it.each(['exact', 'planned', 'estimated'] as const)('counts all rows: %s', async (count) => {
    // Both ends of `range` are included, so this is the second chapter alone, while the count
    // still covers the three that match.
    const reply = await visitor.from('chapters').select('id', { count }).order('id').range(1, 1);
    expect(reply.data).toEqual([{ id: 2 }]);
    // A planned count comes from the planner's statistics and can be any number, so it is just
    // checked to be positive. The estimated one is exact here, because three rows lie far below
    // the cap.
    expect(count === 'planned' ? reply.count! > 0 : reply.count === 3).toBe(true);
    // One row of a known three is a partial answer.
    if (count === 'exact') expect(reply.status).toBe(206);
  });

  it('counts without rows, and only those that an inner row lets through', async () => {
    // `head` sends the query as a HEAD request: no rows come back, just the count.
    const head = { count: 'exact', head: true } as const;
    const all = await visitor.from('chapters').select('*', head).neq('id', 1);
    // Two of the three chapters remain and nothing is cut off, hence 200 and not 206.
    expect([all.status, all.data, all.count]).toEqual([200, null, 2]);
    // Chapters 1 and 2 belong to Aube. The inner embed makes the filter on the title count for the
    // chapters too; with a left embed the count would be 3.
    const inner = await visitor
      .from('chapters')
      .select('id, books!inner(id)', head)
      .eq('books.title', 'Aube');
    expect(inner.count).toBe(2);
  });

  it('puts nulls where they are wanted', async () => {
    // Without an argument no order of nulls is sent and the database's default holds, which puts
    // nulls last when ascending.
    const order = async (nullsFirst?: boolean) => {
      const { data } = await visitor.from('books').select('id').order('price', { nullsFirst });
      return data!.map(({ id }) => id);
    };
    // Book 3 has no price, so it moves from the end to the front while 1 and 2 keep their places.
    expect([await order(), await order(true)]).toEqual([
      [1, 2, 3],
      [3, 1, 2],
    ]);
  });

  it('caps lists, embedded ones too, and the rows of procedures', async () => {
    // The handler reads the cap anew for each request, so the change takes effect at once, for the
    // other tests as well.
    library.backend.settings.maxRows = 1;
    try {
      const { data } = await visitor
        .from('libraries')
        .select('books!library_id(id)', { count: 'exact' })
        .limit(5);
      // The limit of 5 gives way to the cap of 1, and the embedded list, which asked for no limit,
      // is cut to one book as well.
      expect(data).toEqual([{ books: [{ id: 1 }] }]);
      // The procedure returns plain values, so the list holds the text itself and no object.
      expect((await visitor.rpc('words')).data).toEqual(['x']);
    } finally {
      // Put back in `finally`, so that a failed expectation does not leave the following tests
      // with one row each.
      library.backend.settings.maxRows = 1000;
    }
  });
});

describe('refusals', () => {
  // An entry holds the name, the query, the status, the error code and a pattern for the message.
  // The code tells the kinds apart: those with PGRST belong to the REST protocol, and the
  // five-character ones are in the style of Postgres. `constructor` guards the lookup by name
  // against inherited keys. In the bad operator, `is` is read but a blank stands where the dot
  // should be. The relation between books and libraries is unclear because two foreign keys join
  // them.
  const cases: [string, Query, number, string, RegExp][] = [
    ['an unknown table', (c) => c.from('nil').select(), 404, 'PGRST205', /table 'public\.nil'/],
    ['an inherited name', (c) => c.from('constructor').select(), 404, 'PGRST205', /constructor/],
    ['an unknown column', (c) => c.from('books').select('nil'), 400, '42703', /books\.nil/],
    ['a bad value', (c) => c.from('books').select('id').eq('id', 'x'), 400, '22P02', /"x"/],
    [
      'a bad operator',
      (c) => c.from('books').select('id').filter('id', 'is ', 1),
      400,
      'PGRST100',
      /parse filter/,
    ],
    [
      'an open bracket',
      (c) => c.from('books').select('id, chapters(id'),
      400,
      'PGRST100',
      /select/,
    ],
    ['a bad type', (c) => c.from('books').select('id::nil'), 400, '42704', /type "nil"/],
    [
      'unrelated tables',
      (c) => c.from('covers').select('readers(id)'),
      400,
      'PGRST200',
      /'covers' and 'readers'/,
    ],
    [
      'an unclear relation',
      (c) => c.from('books').select('libraries(id)'),
      300,
      'PGRST201',
      /more than one/,
    ],
    [
      'a table in itself by its key’s name',
      (c) => c.from('libraries').select('libraries!libraries_parent_id_fkey(id)'),
      400,
      'PGRST200',
      /'libraries' and 'libraries'/,
    ],
    [
      'one embed twice without an alias',
      (c) => c.from('books').select('chapters(id), chapters(heading)'),
      400,
      '42712',
      /specified more than once/,
    ],
    [
      'a filter on no embed',
      (c) => c.from('books').select('id').eq('covers.url', 'x'),
      400,
      'PGRST108',
      /covers/,
    ],
    [
      'one row where there are two',
      (c) => c.from('readers').select().single(),
      406,
      'PGRST116',
      /single JSON/,
    ],
    [
      'a range behind the end',
      (c) => c.from('readers').select('*', { count: 'exact' }).range(9, 10),
      416,
      'PGRST103',
      /range/,
    ],
    [
      'a column without a right',
      (c) => c.from('books').select('note'),
      401,
      '42501',
      /permission denied/,
    ],
    ['another schema', (c) => c.schema('auth').from('users').select(), 406, 'PGRST106', /auth/],
  ];
  it.each(cases)('%s', async (_name, query, status, code, message) => {
    const reply = await query(visitor);
    // `data` has to be null, so a refusal never comes with some of the rows.
    expect(reply).toMatchObject({ status, data: null, error: { code } });
    // The message is matched by pattern, which leaves room for its exact wording while the code
    // above is compared exactly.
    expect((reply.error as Error).message).toMatch(message);
  });

  it('a token that has run out, and one of somebody else', async () => {
    const { backend, awa } = library;
    const ask = (token: string) => clientOf(backend, token).from('readers').select();
    // Two hours in milliseconds, more than the token lasts.
    backend.advance(2 * 3_600_000);
    const late = await ask(awa.token);
    // Turned back before the expectations, so that a failure cannot leave the shared clock ahead.
    // The second token below must also be refused for its content and not for its age.
    backend.advance(-2 * 3_600_000);
    expect(late).toMatchObject({
      status: 401,
      error: { code: 'PGRST303', message: 'JWT expired' },
    });
    // One more character at the end spoils the token, which gives the general code PGRST301 and
    // not the one for an expired token.
    expect(await ask(`${awa.token}x`)).toMatchObject({ status: 401, error: { code: 'PGRST301' } });
  });
});

// The cases put deep nesting in three places: embeds in the select list, groups in the logic tree,
// and a JSON value that the filter passes on as plain text.
it.each([
  ['an embed', `libraries?select=${'parent_id('.repeat(400)}id${')'.repeat(400)}`],
  ['a group', `libraries?or=${'(and'.repeat(400)}(id.eq.1)${')'.repeat(400)}`],
  ['JSON', `libraries?address=eq.${'['.repeat(3000)}${']'.repeat(3000)}`],
])('survives %s nested without end', async (_name, path) => {
  const { backend } = library;
  // The path goes out as written here, without the client's builder in between.
  const reply = await fetch(`${backend.url}/rest/v1/${path}`, {
    headers: { apikey: backend.anonKey },
  });
  // A refusal is expected, not a server error from a stack that ran out.
  expect(reply.status).toBe(400);
  // A second, ordinary query shows that the backend still works after the refusal.
  expect((await visitor.from('readers').select()).data).toHaveLength(2);
});

// The catalog is asked for on each request, so a table made, changed or dropped between two
// queries has to show in the very next one.
it('sees a change of the schema at once', async () => {
  await library.backend.db.pg.exec(
    'create table shelves (id int); grant select on shelves to anon',
  );
  expect(await visitor.from('shelves').select()).toMatchObject({ data: [], error: null });
  // The grant was given on the whole table, so it covers the new column as well.
  await library.backend.db.pg.exec('alter table shelves add column height int default 3');
  expect((await visitor.from('shelves').select('height')).error).toBeNull();
  // Tests the way back and also cleans up: once the table is gone, its name is refused like an
  // unknown one.
  await library.backend.db.pg.exec('drop table shelves');
  expect((await visitor.from('shelves').select()).status).toBe(404);
});
