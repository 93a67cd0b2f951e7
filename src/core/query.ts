import { QueryClient, type QueryKey } from '@tanstack/react-query';
import { connectQueriesToDevice } from '#/platform/lifecycle';
import { onPersonLeaves } from './sign-out';

connectQueriesToDevice();

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      // The transport has tried several times already; what fails is shown, with a retry button.
      retry: false,
      // Devices report their connection unreliably: send the request and let it fail, rather than
      // wait for ever.
      networkMode: 'always',
      refetchOnReconnect: true,
      // The parts of a screen that mount one after the other share one load.
      staleTime: 2000,
      gcTime: 15 * 60_000,
    },
    mutations: { retry: false, networkMode: 'always' },
  },
});

onPersonLeaves(() => queryClient.clear());

/** Reads again what is on the screen and may be outdated. */
export const refetchShown = () => queryClient.refetchQueries({ type: 'active', stale: true });

/**
 * Shows a change in a query's data at once, while `save` is under way. After a failure what was there
 * before is back, also where nothing can be read again because the network is down.
 */
export async function showWhileSaving<Data>(
  queryKey: QueryKey,
  change: (shown: Data) => Data,
  save: () => Promise<unknown>,
): Promise<void> {
  await queryClient.cancelQueries({ queryKey });
  const before = queryClient.getQueryData<Data>(queryKey);
  queryClient.setQueryData<Data>(queryKey, (shown) => shown && change(shown));
  const changed = queryClient.getQueryData(queryKey);
  try {
    await save();
  } catch (error) {
    // Something newer may have come in.
    if (queryClient.getQueryData(queryKey) === changed) queryClient.setQueryData(queryKey, before);
    throw error;
  }
}
