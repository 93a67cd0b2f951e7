import { expect, it } from 'vitest';
import { splitAccent } from './accent';

const shown = (text: string) =>
  splitAccent(text).map((segment) => (segment.accent ? `[${segment.text}]` : segment.text));

it.each([
  ['', []],
  ['sans accent', ['sans accent']],
  ['Questions *fréquentes*', ['Questions ', '[fréquentes]']],
  ["*Zéro arnaque !* Pas d'achat", ['[Zéro arnaque !]', " Pas d'achat"]],
  ['*un**deux*', ['[un]', '[deux]']],
  ['**mot*', ['*', '[mot]']],
  ['** seul *', ['*', '[ seul ]']],
  ['5 * 3', ['5 * 3']],
])('splits %j', (text, segments) => {
  expect(shown(text)).toEqual(segments);
});
