import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { reportProbe } from '#/core/security-probe';
import { PRODUCT_CARD_COLUMNS } from '../product-cards';

async function fetchRange(id: string) {
  const range = isId(id)
    ? unwrap(
        await supabase
          .from('product_ranges')
          .select(
            `id, page_id, name, brand, categories, skin_types, age_groups, description,
            pages(name, avatar_url, verification_status), product_range_media(id, url, position),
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
