/*
 * Checks on a real database that a failed question leaves neither rows nor a disturbed exchange
 * for the next one. The tests share one backend and the table pairs, so they build on each other's
 * rows.
 */
import { beforeAll, expect, it } from 'vitest';
import { testBackend } from '../tests/test-backend.ts';
import type { Caller } from './db.ts';

const backend = await testBackend();

beforeAll(async () => {
  // The reference is checked only at commit, so an insert can succeed and its transaction still
  // fail at the end.
  await backend.db.pg.exec(`
    create table pairs (id int primary key, mate int references pairs deferrable initially deferred);
    grant all on pairs to anon;`);
});

const caller: Caller = { role: 'anon' };
/**
 * Gives the first column of the row, as text: that is why the tests compare with '1' and not 1.
 */
const ask = (sql: string, values: string[] = [], readOnly = false) =>
  backend.db.ask(caller, { sql, values, readOnly }, (row) => Object.values(row)[0]);
const pair = (id: string, mate: string) =>
  ask('insert into pairs values ($1, $2) returning id', [id, mate]);

it('goes on after every kind of failure, with nothing left behind', async () => {
  await expect(ask('select nonsense')).rejects.toMatchObject({ code: '42703' });
  await expect(ask('select 1 / $1::int', ['0'])).rejects.toMatchObject({ code: '22012' });
  // No row 2 exists, which only the commit notices; the pair 3, 3 below refers to itself and
  // passes.
  await expect(pair('1', '2'), 'refused at the end').rejects.toMatchObject({ code: '23503' });
  await expect(ask('delete from pairs returning id', [], true)).rejects.toMatchObject({
    code: '25006',
  });
  const question = {
    sql: 'insert into pairs values (7) returning id',
    values: [],
    readOnly: false,
  };
  const refusal = () => {
    throw new Error('unwanted');
  };
  // The insert has already given its row when the callback throws, and must still be undone.
  await expect(backend.db.ask(caller, question, refusal)).rejects.toThrow('unwanted');
  expect(await ask('select 1 / $1::int', ['1'])).toBe('1');
  expect(await pair('3', '3')).toBe('3');
  // Rows 1 and 7 are gone, and the role of the earlier questions no longer applies.
  const { rows } = await backend.db.query('select id, current_user::text as user from pairs');
  expect(rows).toEqual([{ id: 3, user: 'postgres' }]);
});

it('goes on after a value that can’t be sent', async () => {
  const sql = 'select from pairs where id = any ($1::int[])';
  for (const person of [caller, null]) {
    // A plain 5 can't be written as an int[] parameter.
    await expect(backend.db.run(person, (tx) => tx.query(sql, [5]))).rejects.toThrow();
    expect(await ask('select 1')).toBe('1');
  }
  await expect(backend.db.query(sql, [5])).rejects.toThrow();
  expect(await ask('select 1')).toBe('1');
});

it('takes any number of different statements', async () => {
  // More than twice the 500 statements that pipeline.ts keeps, so old ones have to be closed along
  // the way.
  for (let n = 0; n < 1100; n++) expect(await ask(`select ${n}`)).toBe(String(n));
  const { rows } = await backend.db.query(
    'select count(*)::int as held from pg_prepared_statements',
  );
  expect((rows[0] as { held: number }).held).toBeLessThanOrEqual(501);
});

it('delivers what a statement announces', async () => {
  const heard: string[] = [];
  await backend.db.pg.listen('news', (text) => void heard.push(text));
  await ask(`select pg_notify('news', $1)`, ['hello']);
  await expect.poll(() => heard).toEqual(['hello']);
});
