/*
 * Checks folding, depth and mention splitting with one small tree and a few bodies. Each row is
 * written as its id and depth, so "b2" is b one level below a top comment, and one list of strings
 * covers order and nesting together.
 */
import { expect, it } from 'vitest';
import { buildCommentTree, flattenVisibleTree, splitMention } from './comment-tree';

const comment = (id: string, parent: string | null = null) => ({
  id,
  body: id,
  author_account_id: 'someone',
  author_page_id: null,
  parent_comment_id: parent,
  created_at: '2026-01-01',
});
/**
 * The parent of "orphan" is not in the list, so it ends up at depth 1.
 */
const tree = buildCommentTree([
  comment('a'),
  comment('b', 'a'),
  comment('other'),
  comment('c', 'b'),
  comment('d', 'c'),
  comment('late', 'a'),
  comment('orphan', 'deleted'),
]);
const shown = (...expanded: string[]) =>
  flattenVisibleTree(tree, new Set(expanded)).map(({ id, depth }) => `${id}${depth}`);

it('unfolds answers one level at a time', () => {
  expect(shown()).toEqual(['a1', 'other1', 'orphan1']);
  // c is unfolded but its parent b is not, so neither c nor d appears.
  expect(shown('a', 'c')).toEqual(['a1', 'b2', 'late2', 'other1', 'orphan1']);
  expect(shown('a', 'b', 'c')).toEqual(['a1', 'b2', 'c3', 'd4', 'late2', 'other1', 'orphan1']);
});

it.each([
  ['@fatou oui, samedi', { mention: 'fatou', text: 'oui, samedi' }],
  ['@fatou', { text: '@fatou' }],
  ['@ fatou', { text: '@ fatou' }],
  ['à @fatou de jouer', { text: 'à @fatou de jouer' }],
])('finds who is answered in "%s"', (body, parts) => {
  expect(splitMention(body)).toEqual(parts);
});
