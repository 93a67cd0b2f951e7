/*
 * Checks how text splits into blocks, above all at the edges: lists across blank lines, indented
 * lines, near misses such as four hashes, and the length limit. Each block is shortened to a
 * string, so a case reads as input and expected lines.
 */
import { expect, it } from 'vitest';
import { type MarkdownBlock, parseMarkdown } from './blocks';

/**
 * Drops the kind of each piece, so a bold "b" reads as plain "b"; `inline.test.ts` covers the
 * kinds.
 */
const textOf = (spans: { text: string }[]) => spans.map(({ text }) => text).join('');

/** A block in short: "bullets: one, two". */
function brief(block: MarkdownBlock): string {
  if (block.kind === 'divider') return '---';
  // Only lists have `items`; past this point `spans` is certain.
  if ('items' in block) {
    const start = block.kind === 'numbered' ? block.start : '';
    return `${block.kind}${start}: ${block.items.map(textOf).join(', ')}`;
  }
  const level = block.kind === 'heading' ? block.level : '';
  return `${block.kind}${level}: ${textOf(block.spans)}`;
}

it.each([
  ['', []],
  ['## Titre\nun\r\ndeux\n\ntrois', ['heading2: Titre', 'paragraph: un deux', 'paragraph: trois']],
  ['#### Titre', ['paragraph: #### Titre']],
  ['3. a\n7) b', ['numbered3: a, b']],
  ['1234. a', ['paragraph: 1234. a']],
  ['- a\n\n• **b**', ['bullets: a, b']],
  ['- a\n  suite', ['bullets: a suite']],
  ['- a\nsuite', ['bullets: a', 'paragraph: suite']],
  ['- a\n1. b', ['bullets: a', 'numbered1: b']],
  ['un\n> a\n>b\ndeux', ['paragraph: un', 'quote: a b', 'paragraph: deux']],
  ['***\n___', ['---', '---']],
  ['* * *', ['bullets: * *']],
  ['```', ['paragraph: ```']],
  ['x'.repeat(9000), [`paragraph: ${'x'.repeat(8000)}`]],
])('reads %j', (text, blocks) => {
  expect(parseMarkdown(text).map(brief)).toEqual(blocks);
});
