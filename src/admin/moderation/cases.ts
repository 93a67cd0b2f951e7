/*
 * Holds the reads and writes behind the moderation screens: the open queue, a single case, its
 * reports, earlier decisions, the judged content and scanned pictures. Each query key starts with
 * the same prefix, so one call of `casesChanged` makes all of them stale. The types of cases are
 * derived from what the fetch functions select, so changing a select changes what the screens may
 * read. Content of four kinds is brought into one shape, `Content`, for a single card to show.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';
import type { ModerationTargetType } from '../entities/decisions';
import { readAsStaff } from '../roles';

const KEY = ['admin', 'cases'];

/** After a decision, or when somebody else has changed a case. */
export const casesChanged = () => queryClient.invalidateQueries({ queryKey: KEY });

export type OpenCase = Awaited<ReturnType<typeof fetchOpenCases>>[number];

/**
 * Most urgent first, then the newest; the id settles ties so that the order is stable.
 */
const fetchOpenCases = () =>
  readAsStaff(
    readAll(() =>
      supabase
        .from('moderation_cases')
        .select(
          'id, target_type, target_id, report_count, priority, status, created_at, updated_at',
        )
        .eq('status', 'OPEN')
        .order('priority', { ascending: false })
        .order('created_at', { ascending: false })
        .order('id'),
    ),
    'PERM-MODERATION',
  );

export const openCasesQuery = queryOptions({
  queryKey: [...KEY, 'open'],
  queryFn: fetchOpenCases,
});

/** Up to the last change that the person was shown: devices disagree about the time. */
export async function markQueueSeen(accountId: string, lastChange: string | undefined) {
  // The time comes from the rows themselves. The device's clock is used just when the queue was
  // empty and there is no change to name.
  unwrap(
    await supabase.from('admin_moderation_queue_views').upsert({
      account_id: accountId,
      last_seen_at: lastChange ?? new Date().toISOString(),
    }),
  );
}

export type ModerationCase = NonNullable<Awaited<ReturnType<typeof fetchCase>>>;

/**
 * `maybeSingle` answers null when no row matches, where `single` would report an error.
 */
async function readCase(id: string) {
  return unwrap(
    await supabase
      .from('moderation_cases')
      .select(
        `id, target_type, target_id, report_count, priority, status, created_at, account_id, page_id,
         account:accounts(profile:profiles(display_name, handle)), page:pages(name, handle)`,
      )
      .eq('id', id)
      .maybeSingle(),
  );
}

/**
 * A malformed id is turned away here, before it could make the database fail on it.
 */
const fetchCase = async (id: string) =>
  isId(id) ? readAsStaff(readCase(id), 'PERM-MODERATION') : null;

export const caseQuery = (id: string) =>
  queryOptions({ queryKey: [...KEY, 'case', id], queryFn: () => fetchCase(id) });

/** The case about a thing that nobody has reported, too. */
export async function openCase(type: ModerationTargetType, id: string): Promise<string> {
  // The server answers with the id of the case, which is all that is needed to navigate to it.
  const caseId = unwrap(
    await supabase.rpc('admin_open_moderation_case', { p_target_type: type, p_target_id: id }),
  );
  // The call may have added a case, so cached lists are stale. Not awaited, so the id is returned
  // at once.
  void casesChanged();
  return caseId;
}

/**
 * Keyed by the target, since that is what the reports are filtered by.
 */
export const reportsQuery = ({ target_type: type, target_id: id }: ModerationCase) =>
  queryOptions({
    queryKey: [...KEY, 'reports', type, id],
    queryFn: async () => {
      // Nobody reports what was found automatically.
      if (type === 'image_scan') return [];
      return readAsStaff(
        readAll(() =>
          supabase
            .from('reports')
            .select('id, reason_code, comment, created_at')
            .eq('target_type', type)
            .eq('target_id', id)
            .order('created_at', { ascending: false })
            .order('id'),
        ),
        'PERM-MODERATION',
      );
    },
  });

/** What was decided before in this case, and about the same account or Page. */
export const earlierDecisionsQuery = ({ id, account_id, page_id }: ModerationCase) =>
  queryOptions({
    queryKey: [...KEY, 'decisions', id],
    queryFn: async () => {
      // Parts joined by commas are alternatives for `or`. A null account or Page leaves a null
      // entry, which `filter(Boolean)` drops: case 3 with account 7 and no Page gives
      // `case_id.eq.3,account_id.eq.7`.
      const about = [
        `case_id.eq.${id}`,
        account_id && `account_id.eq.${account_id}`,
        page_id && `page_id.eq.${page_id}`,
      ];
      // The limit applies to all alternatives together, so the five newest may include decisions
      // from this case and from others. `then(unwrap)` turns the query into a promise of its rows.
      return readAsStaff(
        supabase
          .from('moderation_decisions')
          .select(
            'id, action, severity, duration_days, rationale, created_at, appeals:ai_appeals(outcome)',
          )
          .or(about.filter(Boolean).join())
          .order('created_at', { ascending: false })
          .limit(5)
          .then(unwrap),
        'PERM-MODERATION',
      );
    },
  });

// What a case is about -------------------------------------------------------------------------------------

export type ContentType = 'post' | 'comment' | 'product' | 'review';

/**
 * The common shape of posts, comments, reviews and products. A kind that lacks something says so
 * with null, an empty list or an absent field, so the card need not know the kind.
 */
export interface Content {
  isPage: boolean;
  name: string | null;
  handle: string | null;
  pictures: string[];
  heading: string | null;
  /** Null for content that has none, such as a post of pictures; absent for what never has any. */
  text?: string | null;
  isRemoved: boolean;
  /** Where members see it. */
  shownOn?: { type: 'post' | 'product'; id: string };
  /** The post that a comment answers. */
  postId?: string;
}

/**
 * The compiler does not compare this list with `ContentType`; a new kind has to be added in both
 * places.
 */
export const isContent = (type: ModerationTargetType): type is ContentType =>
  ['post', 'comment', 'product', 'review'].includes(type);

/**
 * The record type demands a loader for each kind. The functions on the server answer with rows, so
 * each loader takes the first, and returns null if there is none.
 */
const fetchContent: Record<ContentType, (id: string) => Promise<Content | null>> = {
  post: async (id) => {
    const post = unwrap(await supabase.rpc('admin_get_post', { p_post_id: id }))[0];
    return post
      ? {
          ...authorOf(post),
          pictures: post.media_urls ?? [],
          heading: null,
          text: post.body,
          shownOn: { type: 'post', id: post.id },
        }
      : null;
  },
  // A comment has no `shownOn` of its own; `postId` leads to the post it belongs to.
  comment: async (id) => {
    const comment = unwrap(await supabase.rpc('admin_get_comment', { p_comment_id: id }))[0];
    return comment
      ? {
          ...authorOf(comment),
          pictures: [],
          heading: null,
          text: comment.body,
          postId: comment.post_id,
        }
      : null;
  },
  // The heading joins rating and subject, as in "4/5 — name".
  review: async (id) => {
    const review = unwrap(await supabase.rpc('admin_get_review', { p_review_id: id }))[0];
    return review
      ? {
          ...authorOf(review),
          pictures: [],
          heading: `${review.rating}/5 — ${review.reviewed_name}`,
          text: review.body,
        }
      : null;
  },
  // A product belongs to a Page, so `isPage` is fixed. Without a brand the heading is the name
  // alone. Only a null price leaves the text out: 12.5 with EUR gives "12.5 EUR", and a price of 0
  // is still shown.
  product: async (id) => {
    const product = unwrap(await supabase.rpc('admin_get_product', { p_product_id: id }))[0];
    return product
      ? {
          isPage: true,
          name: product.page_name,
          handle: product.page_handle,
          pictures: product.image_url ? [product.image_url] : [],
          heading: [product.name, product.brand].filter(Boolean).join(' — '),
          text:
            product.price_amount === null
              ? undefined
              : `${product.price_amount} ${product.price_currency}`,
          isRemoved: product.is_removed,
          shownOn: { type: 'product', id: product.id },
        }
      : null;
  },
};

/**
 * Declared after the loaders that use it, which works because they run later, when a query calls
 * them.
 */
const authorOf = (written: {
  is_page: boolean;
  author_name: string | null;
  author_handle: string | null;
  is_removed: boolean;
}) => ({
  isPage: written.is_page,
  name: written.author_name,
  handle: written.author_handle,
  isRemoved: written.is_removed,
});

export const contentQuery = (type: ModerationTargetType, id: string) =>
  queryOptions({
    queryKey: [...KEY, 'content', type, id],
    // Targets that are not content resolve to null without a request.
    queryFn: () => (isContent(type) ? fetchContent[type](id) : null),
  });

// Pictures that were hidden automatically ------------------------------------------------------------------

export const scanQuery = (id: string) =>
  queryOptions({
    queryKey: [...KEY, 'scan', id],
    // `?? null` matters: TanStack Query treats undefined from a query function as an error, while
    // null is a valid "not found".
    queryFn: async () =>
      unwrap(await supabase.rpc('admin_get_image_moderation_scan', { p_scan_id: id }))[0] ?? null,
  });

/**
 * A rationale of nothing but spaces is sent as null. The cache is left as it is, so refreshing the
 * cases is up to the caller.
 */
export async function restorePicture(scanId: string, rationale: string): Promise<void> {
  unwrap(
    await supabase.rpc('admin_restore_image_media', {
      p_scan_id: scanId,
      p_rationale: rationale.trim() || null,
    }),
  );
}
