/*
 * Checks that a JSON body loses null characters and lone surrogates, in keys as well as values,
 * but keeps escaped backslashes before similar text.
 */
import { expect, test } from 'vitest';
import { withStorableText } from './storable-text';

test.each([
  ['a\u0000b', 'ab'],
  ['\ud83dAwa\udc84', 'Awa'],
  ['💄 N’Ko ߒߞߏ "½"\n', '💄 N’Ko ߒߞߏ "½"\n'],
  ['C:\\u0000 \\\\ud83d', 'C:\\u0000 \\\\ud83d'],
])('%j is sent as %j', (typed, sent) => {
  const init = withStorableText({ method: 'POST', body: JSON.stringify({ [typed]: [typed] }) });
  expect(JSON.parse(init?.body as string)).toEqual({ [sent]: [sent] });
});
