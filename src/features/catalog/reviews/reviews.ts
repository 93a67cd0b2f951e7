/*
 * Reads and writes reviews and their replies in the database. Reading collects the published
 * reviews of a target, joins the reaction counts to them and gives one flat list, from which the
 * row types are derived. Writing fills either the account or the Page column from the actor, and
 * the check for an earlier review matches on those same columns. The query keys share the start
 * `reviews` and the target, so invalidating that prefix reaches both the list and the check.
 */
import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorKey, isOwnedByActor } from '#/core/actor';
import { type AuthorRef, slicesOf } from '#/core/authors';
import { supabase } from '#/core/client';
import { BackendError, unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { readAll } from '#/core/read-all';
import { insertOnce } from '#/core/sending-ids';
import { NO_OPINIONS, type ReactionStats } from '#/features/reactions/reaction-counts';
import { fetchReactionStats } from '#/features/reactions/reactions';

/** A shop or a product. */
export type ReviewTarget = { pageId: string } | { productId: string };

export const REVIEW_MAX_LENGTH = 2000;
export const REPLY_MAX_LENGTH = 500;

/**
 * `as const` keeps the literal text in the type, from which the Supabase client infers the shape
 * of the rows. Widened to string, `Review` and `ReviewReply` would lose their fields.
 */
const COLUMNS = `id, account_id, author_page_id, rating, body, created_at,
  review_replies(id, account_id, author_page_id, body, created_at)` as const;

/**
 * The filter on the embedded replies drops deleted replies and keeps their review, since the embed
 * is not an inner one. The order by id settles ties between reviews of the same moment, so that
 * the order is the same at each read.
 */
const about = (column: 'page_id' | 'product_id', id: string) =>
  supabase
    .from('reviews')
    .select(COLUMNS)
    .eq(column, id)
    .eq('status', 'PUBLISHED')
    .is('review_replies.deleted_at', null)
    .order('created_at', { ascending: false })
    .order('id')
    .order('created_at', { referencedTable: 'review_replies' });

/** The reviews of what a shop sells now. */
const aboutProductsOf = (pageId: string) =>
  supabase
    .from('reviews')
    .select(`${COLUMNS}, products!inner(name)`)
    .eq('products.page_id', pageId)
    .is('products.deleted_at', null)
    .eq('status', 'PUBLISHED')
    .is('review_replies.deleted_at', null)
    .order('created_at', { ascending: false })
    .order('id')
    .order('created_at', { referencedTable: 'review_replies' });

/**
 * For a shop two reads run side by side, its own reviews and those of its products; a product
 * needs one. An id that is not well formed gives an empty list without asking the database.
 */
async function fetchReviews(target: ReviewTarget, accountId: string) {
  if (!isId('pageId' in target ? target.pageId : target.productId)) return [];
  const [own, ofProducts] =
    'pageId' in target
      ? await Promise.all([
          readAll(() => about('page_id', target.pageId)),
          readAll(() => aboutProductsOf(target.pageId)),
        ])
      : [await readAll(() => about('product_id', target.productId)), []];
  // Brings both kinds to one shape: the joined `products` object is replaced by its name, and a
  // review that was not read through a shop's products gets null. The screen of a shop splits its
  // sections on that null.
  const reviews = [
    ...own.map((review) => ({ ...review, productName: null })),
    ...ofProducts.map(({ products, ...review }) => ({ ...review, productName: products.name })),
  ];
  // The account's own reaction counts, also while it acts as a Page.
  const account: ActiveActor = { kind: 'ACCOUNT', accountId };
  // The ids are asked for in slices, all at once, and the answers merged into one record keyed by
  // review id. Without reviews there are no slices and the record stays empty.
  const stats: ReactionStats = Object.assign(
    {},
    ...(await Promise.all(
      slicesOf(reviews.map(({ id }) => id)).map((ids) =>
        fetchReactionStats('review', ids, account),
      ),
    )),
  );
  // A review that has no entry in the counts gets NO_OPINIONS, so `opinions` is there on each row.
  return reviews.map((review) => ({ ...review, opinions: stats[review.id] ?? NO_OPINIONS }));
}

/** `productName` tells the product reviews in the list of a shop from those of the shop itself. */
export type Review = Awaited<ReturnType<typeof fetchReviews>>[number];
export type ReviewReply = Review['review_replies'][number];

/** Newest first; for a shop its own reviews, then those of its products. */
export const reviewsQuery = (target: ReviewTarget, accountId: string) =>
  queryOptions({
    queryKey: ['reviews', target, accountId],
    queryFn: () => fetchReviews(target, accountId),
  });

/**
 * The columns that tell the writer. Reviews and replies both select them, so the helpers below
 * serve either.
 */
interface Written {
  account_id: string | null;
  author_page_id: string | null;
}

export const reviewAuthor = (row: Written): AuthorRef => ({
  authorAccountId: row.account_id,
  authorPageId: row.author_page_id,
});

export const isOwnReview = (actor: ActiveActor, row: Written) =>
  isOwnedByActor(actor, { accountId: row.account_id, pageId: row.author_page_id });

/**
 * Sets one of the two columns and leaves the other out. An account that acts as a Page therefore
 * writes, and is looked up, under the Page alone.
 */
const writerColumns = (actor: ActiveActor): { account_id?: string; author_page_id?: string } =>
  actor.kind === 'PAGE' ? { author_page_id: actor.pageId } : { account_id: actor.accountId };

const reviewedColumns = (target: ReviewTarget): { page_id?: string; product_id?: string } =>
  'pageId' in target ? { page_id: target.pageId } : { product_id: target.productId };

/** Whether the acting identity has reviewed this: once, also where moderation removed what it wrote. */
export const hasReviewedQuery = (target: ReviewTarget, actor: ActiveActor) =>
  queryOptions({
    queryKey: ['reviews', target, 'own', actorKey(actor)],
    queryFn: async () => {
      const own = { ...reviewedColumns(target), ...writerColumns(actor) };
      return unwrap(await supabase.from('reviews').select('id').match(own)).length > 0;
    },
  });

/**
 * Inserts first and asks questions after a conflict. Say the first attempt was stored but its
 * answer got lost: the second, with the same id, fails with 23505 (unique violation), finds its
 * own row and resolves. With a new id and an older review in the way, the lookup finds nothing and
 * the conflict is thrown as a BackendError, as is an error of another code.
 */
export async function writeReview(
  actor: ActiveActor,
  target: ReviewTarget,
  review: { id: string; rating: number; body: string | null },
): Promise<void> {
  const { error } = await supabase
    .from('reviews')
    .insert({ ...writerColumns(actor), ...reviewedColumns(target), ...review });
  if (!error) return;
  // There already: this very review, whose answer was lost, or an older one of the same author.
  const isSent =
    error.code === '23505' &&
    unwrap(await supabase.from('reviews').select('id').eq('id', review.id).maybeSingle()) !== null;
  if (!isSent) throw new BackendError(error);
}

/** The id is the writer's: see `createSendingIds`. */
export const replyToReview = (
  actor: ActiveActor,
  reply: { id: string; reviewId: string; body: string },
): Promise<void> =>
  insertOnce('review_replies', {
    ...writerColumns(actor),
    id: reply.id,
    review_id: reply.reviewId,
    body: reply.body,
  });
