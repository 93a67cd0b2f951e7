import { queryOptions, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { create } from 'zustand';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';

interface HomeTourStore {
  replayRequested: boolean;
  /** Shows the tour again, as soon as the home screen is open. */
  requestReplay: () => void;
  /** Whether a replay was asked for. Each request counts once. */
  consumeReplay: () => boolean;
}

export const useHomeTourStore = create<HomeTourStore>((set, get) => ({
  replayRequested: false,
  requestReplay: () => set({ replayRequested: true }),
  consumeReplay() {
    const { replayRequested } = get();
    if (replayRequested) set({ replayRequested: false });
    return replayRequested;
  },
}));

const homeTourQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['home-tour', accountId],
    staleTime: Number.POSITIVE_INFINITY,
    queryFn: async () =>
      unwrap(
        await supabase
          .from('account_settings')
          .select('home_tour_seen_at')
          .eq('account_id', accountId)
          .maybeSingle(),
      ),
  });

async function markHomeTourSeen(accountId: string) {
  const seen = { home_tour_seen_at: new Date().toISOString() };
  const { error } = await supabase
    .from('account_settings')
    .update(seen)
    .eq('account_id', accountId);
  // If it was not stored, the tour is shown again after the next start.
  if (!error) queryClient.setQueryData(homeTourQuery(accountId).queryKey, seen);
}

/** Whether to show the tour of the home screen: once per account, and when asked for. */
export function useHomeTour(accountId: string) {
  const { data: settings } = useQuery(homeTourQuery(accountId));
  const { replayRequested, consumeReplay } = useHomeTourStore();
  const [isDone, setDone] = useState(false);
  const isNew = settings?.home_tour_seen_at === null;

  const finish = () => {
    consumeReplay();
    setDone(true);
    if (isNew) void markHomeTourSeen(accountId);
  };
  return { visible: replayRequested || (isNew && !isDone), finish };
}
