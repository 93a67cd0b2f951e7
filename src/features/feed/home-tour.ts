import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { create } from 'zustand';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

interface HomeTourStore {
  replayRequested: boolean;
  /** Shows the tour again, as soon as the home screen is open. */
  requestReplay: () => void;
  /** Whether a replay was asked for; one request is answered once. */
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

/** Whether to show the tour of the home screen: once per account, and when asked for. */
export function useHomeTour(accountId: string) {
  const client = useQueryClient();
  const queryKey = ['home-tour', accountId];
  const { data: settings } = useQuery({
    queryKey,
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
  const { replayRequested, consumeReplay } = useHomeTourStore();
  const [isDone, setDone] = useState(false);
  const isNew = settings?.home_tour_seen_at === null;

  const finish = async () => {
    consumeReplay();
    setDone(true);
    if (!isNew) return;
    const seen = { home_tour_seen_at: new Date().toISOString() };
    const { error } = await supabase
      .from('account_settings')
      .update(seen)
      .eq('account_id', accountId);
    // Not stored, the tour comes again with the next start.
    if (!error) client.setQueryData(queryKey, seen);
  };
  return { visible: replayRequested || (isNew && !isDone), finish };
}
