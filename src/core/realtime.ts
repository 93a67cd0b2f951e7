import { useEffect, useEffectEvent } from 'react';
import { forgetReads, supabase } from './client';
import { queryClient } from './query';

/** One watched table of the schema "public". */
export interface RealtimeRefreshSpec {
  table: string;
  /** Which rows, such as "account_id=eq.…" or "id=in.(…,…)"; every row without one. */
  filter?: string;
  event?: '*' | 'INSERT' | 'UPDATE' | 'DELETE';
}

const DEBOUNCE_MS = 400;
const FIRST_PATIENCE_MS = 2000;
const REJOIN_MS = 5000;

let channelCount = 0;

/** It may be from before the change, and can't be started anew. */
const isFirstReadUnderWay = () =>
  queryClient.isFetching({ predicate: ({ state }) => state.data === undefined }) > 0;

const signatureOf = (specs: RealtimeRefreshSpec[]) =>
  specs.map(({ table, filter = '', event = '*' }) => `${table}:${filter}:${event}`).join('|');

interface RefreshOptions {
  /** True where `onChange` reads nothing, but says that there is something new. */
  onlyTells?: boolean;
}

/**
 * Calls `onChange` whenever rows that matter have changed, once for a burst of changes, and after
 * each connection, for what changed before it.
 */
export function useRealtimeRefresh(
  name: string,
  specs: RealtimeRefreshSpec[],
  onChange: () => void,
  options?: RefreshOptions,
): void {
  const reload = useEffectEvent(onChange);
  const subscribe = useEffectEvent(() => subscribeToChanges(name, specs, () => reload(), options));
  const signature = signatureOf(specs);
  // biome-ignore lint/correctness/useExhaustiveDependencies: these two tell when to subscribe anew
  useEffect(() => (signature ? subscribe() : undefined), [name, signature]);
}

/** `useRealtimeRefresh` without a component: returns the function that ends it. */
export function subscribeToChanges(
  name: string,
  specs: RealtimeRefreshSpec[],
  reload: () => void,
  { onlyTells = false }: RefreshOptions = {},
) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** Reloads, and once more when the first reads that were under way have ended: one may be stuck. */
  const reloadSoon = (patience = 0) => {
    clearTimeout(timer);
    let hasReloaded = false;
    const check = (waited: number) => {
      const again = !onlyTells && isFirstReadUnderWay();
      if (!again || (!hasReloaded && waited >= patience)) {
        hasReloaded = true;
        reload();
      }
      if (again) timer = setTimeout(check, DEBOUNCE_MS, waited + DEBOUNCE_MS);
    };
    timer = setTimeout(check, DEBOUNCE_MS, 0);
  };
  const onEvent = () => {
    forgetReads();
    reloadSoon();
  };
  let isStart = true;
  let rejoin: ReturnType<typeof setTimeout> | undefined;
  const join = () => {
    let hasLeft = false;
    // The name is new each time: the client takes a while to close a channel, and would return the
    // closing one for the same name.
    const channel = supabase.channel(`${name}-${++channelCount}`);
    for (const { table, filter, event = '*' } of specs) {
      // The client's types allow only literal events.
      channel.on(
        'postgres_changes',
        { event: event as '*', schema: 'public', table, filter },
        onEvent,
      );
    }
    channel.subscribe((status) => {
      if (hasLeft) return;
      if (status === 'SUBSCRIBED') {
        // A screen that is connected at once has only just begun to read.
        if (!isStart) onEvent();
        else if (!onlyTells) reloadSoon(FIRST_PATIENCE_MS);
      }
      isStart = false;
      // By the server, as it does when a token ran out. The client joins again by itself only after errors.
      if (status === 'CLOSED') {
        clearTimeout(rejoin);
        rejoin = setTimeout(() => {
          leave();
          leave = join();
        }, REJOIN_MS);
      }
    });
    return () => {
      hasLeft = true;
      void supabase.removeChannel(channel);
    };
  };
  let leave = join();
  return () => {
    clearTimeout(timer);
    clearTimeout(rejoin);
    leave();
  };
}
