import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';

/** How the account is reached and protected. Its phone is null until a code confirmed it. */
export const signInDetailsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['sign-in-details', accountId],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('accounts')
          .select('email, phone, declared_phone, has_password')
          .eq('id', accountId)
          .single(),
      ),
  });

export const reloadSignInDetails = () =>
  void queryClient.invalidateQueries({ queryKey: ['sign-in-details'] });
