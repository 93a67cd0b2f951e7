/*
 * Checks which marks become pieces and which stay as plain characters, such as underscores within
 * words, marks beside blanks, and links.
 */
import { expect, it } from 'vitest';
import { parseInline } from './inline';

/**
 * Prefixes that put a piece's kind and text into one string, so "b:x" is a bold x.
 */
const LETTERS = { text: '', bold: 'b:', italic: 'i:', code: 'c:' };

it.each([
  ['**Odeur** légère', ['b:Odeur', ' légère']],
  ['** pas gras** et **a **', ['** pas gras** et **a **']],
  ['**a** ou **b**', ['b:a', ' ou ', 'b:b']],
  ['*a* et ` b `', ['i:a', ' et ', 'c: b ']],
  ['snake_case_name, _oui_', ['snake_case_name, ', 'i:oui']],
  ['é_non_', ['é_non_']],
  ['**`x`**', ['b:`x`']],
  ['**deux\nlignes**', ['**deux\nlignes**']],
  ['[lien](https://a.example) <b>', ['[lien](https://a.example) <b>']],
  ['', []],
])('reads %j', (text, spans) => {
  expect(parseInline(text).map(({ kind, text }) => LETTERS[kind] + text)).toEqual(spans);
});
