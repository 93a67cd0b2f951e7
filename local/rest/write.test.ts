/*
 * Tests writes through the REST interface from end to end: inserts, upserts, updates, deletes and
 * the refusals that rows or bodies can meet. The tests share one opened library and its database,
 * and a hook clears the owned books before each of them. Most requests go through the client of a
 * signed-in user; raw `fetch` serves where the exact bytes of the body matter.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { openLibrary } from './library.fixture.ts';

const library = await openLibrary();
// Books without an owner survive, and the case of a repeated title below counts on 'Aube' being
// there. Changes to `chapters` are not undone between tests.
beforeEach(() => library.backend.db.query('delete from books where owner_id is not null'));

const book = (title: string) => ({ library_id: 1, title });

describe('insert', () => {
  it('answers with the row and what is embedded in it, or with nothing', async () => {
    const { client, id } = library.awa;
    // Neither price nor owner is sent, so 10 and the caller's id come from the database. The embed
    // is named by its foreign key column, which is also its key in the answer.
    const asked = await client
      .from('books')
      .insert(book('Dune'))
      .select('title, price, owner_id, library_id(name)')
      .single();
    expect(asked).toMatchObject({
      status: 201,
      data: { title: 'Dune', price: 10, owner_id: id, library_id: { name: 'Dakar' } },
    });
    // Without `select` the reply has no body, yet the status stays 201.
    const silent = await client.from('books').insert(book('Eau'));
    expect(silent).toMatchObject({ status: 201, data: null, error: null });
  });

  it('gives missing values null or the default, as asked', async () => {
    const { client } = library.awa;
    const rows = [{ ...book('Un'), price: 1 }, book('Deux')];
    // Titles are unique, so the prefix keeps the second round from clashing with the first.
    const prices = async (defaultToNull: boolean, prefix: string) => {
      const named = rows.map((row) => ({
        ...row,
        title: prefix + row.title,
        owner_id: library.awa.id,
      }));
      const { data } = await client.from('books').insert(named, { defaultToNull }).select('price');
      return data!.map(({ price }) => price);
    };
    // Only 'Deux' lacks a price: it gets null in the first round and the column's default of 10 in
    // the second.
    expect(await prices(true, 'n')).toEqual([1, null]);
    expect(await prices(false, 'd')).toEqual([1, 10]);
  });

  it('takes an empty list, and lists in columns', async () => {
    const { client } = library.awa;
    expect((await client.from('books').insert([]).select()).data).toEqual([]);
    // The comma and the quotes inside the elements would split or spoil the array if they were not
    // escaped on the way in.
    const { data } = await client
      .from('books')
      .insert({ ...book('Tags'), tags: ['a,b', '"c"'] })
      .select('tags');
    expect(data).toEqual([{ tags: ['a,b', '"c"'] }]);
  });

  it('keeps numbers that JavaScript would round', async () => {
    // The body is written by hand, since a number literal in JavaScript would lose digits before
    // it was sent.
    await fetch(`${library.backend.url}/rest/v1/books`, {
      method: 'POST',
      headers: { authorization: `Bearer ${library.awa.token}`, 'content-type': 'application/json' },
      body: '{"library_id": 1, "title": "Gros", "note": 90071992547409931234}',
    });
    const { rows } = await library.backend.db.query(`select note from books where title = 'Gros'`);
    expect(rows).toEqual([{ note: '90071992547409931234' }]);
  });
});

describe('upsert', () => {
  it('merges on the named column, or leaves what is there', async () => {
    const { client } = library.awa;
    await client.from('books').insert({ ...book('Fer'), price: 3 });
    const onConflict = 'title';
    // The price changes to 4, and the status is 200 because the only row was already there.
    const merged = await client
      .from('books')
      .upsert({ ...book('Fer'), price: 4 }, { onConflict })
      .select('price, tags')
      .single();
    expect(merged).toMatchObject({ status: 200, data: { price: 4, tags: [] } });
    const both = [book('Fer'), book('Or')];
    // 'Fer' exists and 'Or' does not, so one new row among two is enough for 201.
    expect((await client.from('books').upsert(both, { onConflict })).status).toBe(201);
    const ignored = await client
      .from('books')
      .upsert(
        [
          { ...book('Fer'), price: 9 },
          { ...book('Gel'), price: 9 },
        ],
        { onConflict, ignoreDuplicates: true },
      )
      .select('title');
    // The skipped row is missing from the answer; only the inserted one comes back.
    expect(ignored.data).toEqual([{ title: 'Gel' }]);
  });

  it('merges on the primary key when none is named', async () => {
    const { client } = library.awa;
    const merged = await client.from('chapters').upsert({ id: 3, book_id: 2, heading: 'Changé' });
    expect(merged.status).toBe(200);
    const { data } = await client.from('chapters').select('heading, pages').eq('id', 3).single();
    // `pages` was not sent, so the merge must leave its value alone.
    expect(data).toEqual({ heading: 'Changé', pages: 20 });
  });
});

describe('update and delete', () => {
  it('answer with the changed rows, also when those no longer match', async () => {
    const { client } = library.awa;
    await client.from('books').insert([book('Un'), book('Deux')]);
    // After the change the row no longer matches the filter on 'Un', but it must still be
    // returned. The explicit null is also kept, and not replaced by the default price.
    const moved = await client
      .from('books')
      .update({ title: 'Trois', price: null })
      .eq('title', 'Un')
      .select('title, price, library_id(name)');
    expect(moved).toMatchObject({
      status: 200,
      data: [{ title: 'Trois', price: null, library_id: { name: 'Dakar' } }],
    });
    const removed = await client
      .from('books')
      .delete({ count: 'exact' })
      .in('title', ['Deux', 'Trois']);
    expect(removed).toMatchObject({ status: 204, data: null, count: 2 });
  });

  it('take everything back when one row was expected and more came', async () => {
    const { client, id } = library.awa;
    await client.from('books').insert([book('Un'), book('Deux')]);
    // A function, so that each use builds a fresh request.
    const all = () => client.from('books').delete().eq('owner_id', id);
    expect(await all().select().single()).toMatchObject({
      status: 406,
      error: { code: 'PGRST116' },
    });
    expect(await all().maxAffected(1)).toMatchObject({ error: { code: 'PGRST124' } });
    // Both refusals come after the delete has matched two rows, so finding both here shows that
    // neither delete was kept.
    expect((await client.from('books').select('id').eq('owner_id', id)).data).toHaveLength(2);
  });
});

describe('row rules', () => {
  it('keep a secret row from everybody but its owner', async () => {
    const { awa, binta, backend } = library;
    await awa.client.from('books').insert({ ...book('Secret'), secret: true });
    const seen = await Promise.all(
      [awa.client, binta.client, clientOf(backend), clientOf(backend, backend.serviceKey)].map(
        async (client) => {
          const { data } = await client.from('books').select('id').eq('title', 'Secret');
          return data!.length;
        },
      ),
    );
    // In the order of the clients above: the owner, another user, a visitor and the service key.
    expect(seen).toEqual([1, 0, 0, 1]);
    const stolen = await binta.client
      .from('books')
      .update({ price: 0 })
      .eq('title', 'Secret')
      .select();
    // Updating a row that the caller cannot see is no error; it matches nothing and returns an
    // empty list.
    expect(stolen).toMatchObject({ status: 200, data: [] });
  });

  it('hold while many ask at once', async () => {
    const { awa, binta, backend } = library;
    const callers = [awa, binta, { client: clientOf(backend), id: null }];
    const answers = await Promise.all(
      Array.from({ length: 60 }, async (_, n) => {
        // The callers take turns, 20 requests each, so different identities overlap. An identity
        // that leaked from one request into another would make `uid` differ from the caller's own
        // id.
        const { client, id } = callers[n % 3]!;
        return (await client.rpc('whoami')).data.uid === id;
      }),
    );
    expect(answers.every(Boolean)).toBe(true);
  });

  it.each([
    [
      'a row of somebody else',
      { owner_id: crypto.randomUUID() },
      403,
      '42501',
      /row-level security/,
    ],
    ['a missing target', { library_id: 99 }, 409, '23503', /foreign key/],
    ['a repeated value', { title: 'Aube' }, 409, '23505', /duplicate key/],
    ['a failed check', { title: '' }, 400, '23514', /check constraint/],
    ['a missing value', { title: null }, 400, '23502', /not-null/],
    ['an unknown column', { colour: 'red' }, 400, 'PGRST204', /'colour' column/],
  ])('refuse %s', async (_name, values, status, code, message) => {
    // `values` is spread last, so each case spoils one field of a row that is otherwise fine.
    const reply = await library.awa.client.from('books').insert({ ...book('Neuf'), ...values });
    expect(reply).toMatchObject({
      status,
      error: { code, message: expect.stringMatching(message) },
    });
  });

  it('refuse a visitor, and a change of a whole table', async () => {
    const visitor = clientOf(library.backend);
    // A visitor gets 401, where a signed-in user who breaks a row rule gets 403.
    expect(await visitor.from('books').insert(book('Non'))).toMatchObject({ status: 401 });
    expect(await library.awa.client.from('chapters').delete()).toMatchObject({
      status: 400,
      error: { code: '21000', message: 'DELETE requires a WHERE clause' },
    });
  });
});

// In turn: no body, broken JSON, a bare number, a list of something other than objects, rows with
// different keys, and a NUL character, which Postgres text cannot hold.
it.each(['', '{', '5', '[1]', '[{"title":"a"},{"price":1}]', '{"title":"\\u0000"}'])(
  'answers the body %j with a refusal',
  async (body) => {
    const headers = { authorization: `Bearer ${library.awa.token}` };
    const url = `${library.backend.url}/rest/v1/books`;
    expect((await fetch(url, { method: 'POST', headers, body })).status).toBe(400);
  },
);
