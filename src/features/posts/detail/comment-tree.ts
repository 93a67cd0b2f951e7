import type { Comment } from '../comments';

export type CommentNode<C extends Comment = Comment> = C & {
  /** 1 for a comment on the post itself. */
  depth: number;
  children: CommentNode<C>[];
};

/**
 * Puts replies below their comments. Comments come oldest first, and stay so at every level; a
 * reply to a deleted comment moves to the top level.
 */
export function buildCommentTree<C extends Comment>(comments: readonly C[]): CommentNode<C>[] {
  const nodes = new Map<string, CommentNode<C>>();
  const top: CommentNode<C>[] = [];
  for (const comment of comments) {
    const parent = nodes.get(comment.parent_comment_id ?? '');
    const node = { ...comment, depth: (parent?.depth ?? 0) + 1, children: [] };
    nodes.set(comment.id, node);
    (parent?.children ?? top).push(node);
  }
  return top;
}

/** The comments to show, in their order: replies only below those that are unfolded. */
export function flattenVisibleTree<C extends Comment>(
  nodes: readonly CommentNode<C>[],
  expanded: ReadonlySet<string>,
): CommentNode<C>[] {
  return nodes.flatMap((node) => [
    node,
    ...(expanded.has(node.id) ? flattenVisibleTree(node.children, expanded) : []),
  ]);
}

/** The handle that a reply begins with, and the text after it. */
export function splitMention(body: string): { mention?: string; text: string } {
  const [, mention, text] = /^@(\S+)\s([\s\S]*)$/.exec(body) ?? [];
  return mention && text !== undefined ? { mention, text } : { text: body };
}
