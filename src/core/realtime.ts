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

let channelCount = 0;

/** A first read that is under way may be from before the change, and can't be started anew. */
const isFirstReadUnderWay = () =>
  queryClient.isFetching({ predicate: ({ state }) => state.data === undefined }) > 0;

const signatureOf = (specs: RealtimeRefreshSpec[]) =>
  specs.map(({ table, filter = '', event = '*' }) => `${table}:${filter}:${event}`).join('|');

interface RefreshOptions {
  /** False where `onChange` does not read anything, and so can't catch up on what was missed. */
  catchUp?: boolean;
}

/**
 * Calls `onChange` whenever rows that matter have changed, once for a burst of changes, and once
 * after each connection, for what changed before it.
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
  { catchUp = true }: RefreshOptions = {},
) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const reloadSoon = () => {
    clearTimeout(timer);
    timer = setTimeout(() => (isFirstReadUnderWay() ? reloadSoon() : reload()), DEBOUNCE_MS);
  };
  const onEvent = () => {
    forgetReads();
    reloadSoon();
  };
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
    if (status === 'SUBSCRIBED' && catchUp) reloadSoon();
  });
  return () => {
    clearTimeout(timer);
    void supabase.removeChannel(channel);
  };
}
