import { type ActiveActor, idColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { readAll } from '#/core/read-all';
import { insertOnce } from '#/core/sending-ids';

export type Comment = Pick<
  Row<'comments'>,
  'id' | 'body' | 'author_account_id' | 'author_page_id' | 'parent_comment_id' | 'created_at'
>;

/** Of what is typed; a reply also has the handle of the person it is for. */
export const COMMENT_MAX_LENGTH = 1000;

/** All comments on a post, replies included, oldest first. */
export const fetchComments = (postId: string): Promise<Comment[]> =>
  readAll(() => supabase.rpc('get_comments', { p_post_id: postId }));

/** A reply begins with the handle of the person it is for, if they have one. */
export const replyBody = (text: string, handle?: string | null) =>
  handle ? `@${handle} ${text.trim()}` : text.trim();

/** The id is the writer's: see `createSendingIds`. */
export async function addComment(
  actor: ActiveActor,
  comment: { id: string; postId: string; parentId: string | null; body: string },
): Promise<void> {
  await insertOnce('comments', {
    ...idColumns(actor, 'author_'),
    id: comment.id,
    post_id: comment.postId,
    parent_comment_id: comment.parentId,
    body: comment.body.trim(),
  });
}

export async function updateComment(commentId: string, body: string): Promise<void> {
  unwrap(
    await supabase
      .from('comments')
      .update({ body: body.trim() })
      .eq('id', commentId)
      .select('id')
      .single(),
  );
}

export async function deleteComment(commentId: string): Promise<void> {
  unwrap(await supabase.rpc('delete_comment', { p_comment_id: commentId }));
}
