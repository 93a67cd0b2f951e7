import { QueryClient } from '@tanstack/react-query';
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
