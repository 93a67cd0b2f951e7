import { queryOptions } from '@tanstack/react-query';
import type { SharedChange } from '#/core/changes-since';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { readAll } from '#/core/read-all';
import { reportProbe } from '#/core/security-probe';
import type { SentPhotos } from '../editor/use-photos';
import { PRODUCT_CARD_COLUMNS } from '../product-cards';

async function fetchRange(id: string) {
  const range = isId(id)
    ? unwrap(
        await supabase
          .from('product_ranges')
          .select(
            `id, page_id, name, brand, categories, skin_types, age_groups, description,
            pages(name, avatar_url, verification_status), product_range_media(id, url, position, moderation_action),
            product_range_items(position, products(${PRODUCT_CARD_COLUMNS}))`,
          )
          .eq('id', id)
          .is('deleted_at', null)
          .order('position', { referencedTable: 'product_range_media' })
          .order('position', { referencedTable: 'product_range_items' })
          .maybeSingle(),
      )
    : null;
  if (!range) reportProbe('product_range', id);
  return range;
}

export type ProductRange = NonNullable<Awaited<ReturnType<typeof fetchRange>>>;

/** A range with its products, in the order of the shop; null when it does not exist any more. */
export const rangeQuery = (id: string) =>
  queryOptions({ queryKey: ['range', id], queryFn: () => fetchRange(id) });

/** What a range's editor starts from: the range, if one of this Page is changed, and what the plan allows. */
export const rangeEditorQuery = (pageId: string, rangeId: string | undefined) =>
  queryOptions({
    queryKey: ['range', rangeId, 'edited', pageId],
    queryFn: async () => {
      const [range, premium] = await Promise.all([
        rangeId ? fetchRange(rangeId) : null,
        supabase.rpc('is_page_premium', { p_page_id: pageId }),
      ]);
      return {
        range: range?.page_id === pageId ? range : null,
        maxPhotos: unwrap(premium) ? 6 : 1,
      };
    },
    // A form never starts from what others may have changed since.
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
  });

const fetchRanges = (pageId: string) =>
  readAll(() =>
    supabase
      .from('product_ranges')
      .select(
        `id, name, product_range_media(url, position, moderation_action),
        product_range_items(product_id, position,
          products(price_amount, price_currency, product_media(url, position, moderation_action)))`,
      )
      .eq('page_id', pageId)
      .is('deleted_at', null)
      .order('created_at', { ascending: false })
      .order('id'),
  );

export type ShopRange = Awaited<ReturnType<typeof fetchRanges>>[number];

/** The ranges of a Page, newest first. A plan allows a hundred at most, or a brand's own few. */
export const shopRangesQuery = (pageId: string) =>
  queryOptions({ queryKey: ['ranges', pageId], queryFn: () => fetchRanges(pageId) });

/** What a range's editor writes. The id is the editor's, so that a range sent twice is one. */
export type RangeColumns = Omit<
  Row<'product_ranges'>,
  'id' | 'page_id' | 'created_at' | 'deleted_at'
>;

/** What others added to the range meanwhile stays: only what the editor knew is taken out. */
export async function saveRange(
  {
    change,
    known,
  }: {
    change: Partial<RangeColumns> & { id: string; page_id: string };
    known: SharedChange<RangeColumns>['known'];
  },
  products: { ids: string[]; known: string[] },
  photos: SentPhotos,
): Promise<void> {
  unwrap(
    await supabase.rpc('save_range', {
      p_range: { ...change },
      p_known: known,
      p_product_ids: products.ids,
      p_known_product_ids: products.known,
      p_photos: photos.urls,
      p_known_photos: photos.known,
    }),
  );
}

export async function deleteRange(id: string): Promise<void> {
  unwrap(await supabase.rpc('delete_range', { p_range_id: id }));
}
