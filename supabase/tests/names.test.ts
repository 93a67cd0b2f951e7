import { expect, it } from 'vitest';
import { isNameLike } from '../../src/ui/name-rule.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();

const judge = async (names: string[]) =>
  (
    await backend.db.query<{ name: string; ok: boolean }>(
      `select name, private.is_name(name) as ok from jsonb_array_elements_text($1) name`,
      [JSON.stringify(names)],
    )
  ).rows;

it('takes every sign that the app takes in a name', async () => {
  const signs: string[] = [];
  for (let code = 1; code < 0x110000; code++) {
    const sign = code >= 0xd800 && code < 0xe000 ? '' : String.fromCodePoint(code);
    if (sign && isNameLike(`a${sign}`)) signs.push(sign);
  }
  expect(signs.length).toBeGreaterThan(100_000);
  const refused: string[] = [];
  for (let start = 0; start < signs.length; start += 1000) {
    // Together they pass only if each does.
    const part = signs.slice(start, start + 1000).join('');
    const [verdict] = await judge([`a${part}`]);
    if (!verdict!.ok) refused.push(part);
  }
  expect(refused).toEqual([]);
});

it.each([
  ['Karité ½', true],
  ['ߞߊ߬ߙߌߕߋ߫', true],
  ['ንግሥት', true],
  ['Éclat & Co. (n° 1)', true],
  ['7', true],
  ['...', false],
  ['Ana <b>', false],
  ['Ana 💄', false],
  ['Ana\u200b', false],
  ['Ana\u202e', false],
  ['Ana\n', false],
  ['Ana_[x]\\', false],
])('%s: %s', async (name, ok) => {
  expect(await judge([name])).toEqual([{ name, ok }]);
});
