/*
 * Reads the packs of questions in their set order, the cheaper first where that ties; `active`
 * tells the caller which ones are on sale.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** Every pack, those no longer for sale too. */
export const questionPacksQuery = () =>
  queryOptions({
    queryKey: ['question-packs'],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('assistant_question_packs')
          .select('code, questions, quality, price_amount, price_currency, active')
          .order('sort_order')
          .order('price_amount'),
      ),
  });
