import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { fetchPagePhone } from '#/features/pages/page';
import type { Subject } from '../subject';

/** The payer's name and phone number, to fill in the form. */
export const payerQuery = ({ accountId, pageId }: Subject) =>
  queryOptions({
    queryKey: ['payer', pageId ?? accountId],
    queryFn: async () => {
      if (pageId) {
        const [page, phone] = await Promise.all([
          supabase.from('pages').select('name').eq('id', pageId).single(),
          fetchPagePhone(pageId),
        ]);
        return { ...unwrap(page), phone };
      }
      const account = unwrap(
        await supabase
          .from('accounts')
          .select('phone, profiles(display_name)')
          .eq('id', accountId)
          .maybeSingle(),
      );
      return account && { name: account.profiles?.display_name ?? null, phone: account.phone };
    },
  });
