import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorId, idColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { pagesQuery } from '#/core/paging';
import { queryClient } from '#/core/query';
import { PRODUCT_CARD_COLUMNS } from './product-cards';

/** Whether the acting identity has saved this product. */
export const isSavedQuery = (productId: string, actor: ActiveActor) =>
  queryOptions({
    queryKey: ['bookmarks', actorId(actor), productId],
    queryFn: async () => {
      const saved = unwrap(
        await supabase
          .from('bookmarks')
          .select('id')
          .match({ ...idColumns(actor), target_type: 'product', target_id: productId })
          .maybeSingle(),
      );
      return saved !== null;
    },
  });

export async function saveProduct(productId: string, actor: ActiveActor, save: boolean) {
  const bookmark = {
    ...idColumns(actor),
    target_type: 'product' as const,
    target_id: productId,
  };
  const { error } = save
    ? await supabase.from('bookmarks').insert(bookmark)
    : await supabase.from('bookmarks').delete().match(bookmark);
  // Saved before, perhaps on another device.
  if (error?.code !== '23505') unwrap({ data: null, error });
  const { queryKey } = isSavedQuery(productId, actor);
  await queryClient.cancelQueries({ queryKey });
  queryClient.setQueryData(queryKey, save);
  void queryClient.invalidateQueries({ queryKey: ['bookmarks', actorId(actor)] });
}

/** What an account or Page has saved, the latest first. Deleted products are left out. */
export const savedProductsQuery = (saver: { account_id: string } | { page_id: string }) =>
  pagesQuery({
    queryKey: ['bookmarks', Object.values(saver)[0], 'products'],
    size: 40,
    read: async (first, last) =>
      unwrap(
        await supabase
          .from('bookmarks')
          .select(`id, products!inner(${PRODUCT_CARD_COLUMNS})`)
          .match(saver)
          .is('products.deleted_at', null)
          .order('created_at', { ascending: false })
          .order('id')
          .range(first, last),
      ).map(({ products }) => products),
  });
