import { queryClient } from '#/core/query';

/** Reads a profile again with all that it shows; throws what went wrong. */
export const refreshShown = (accountId: string) =>
  queryClient.refetchQueries(
    {
      type: 'active',
      predicate: ({ queryKey }) =>
        ['profile', 'posts', 'beauty-profile', 'friendship'].includes(queryKey[0] as string) &&
        queryKey.some((part) => typeof part === 'string' && part.includes(accountId)),
    },
    { throwOnError: true },
  );
