import { useEffect, useEffectEvent } from 'react';
import { supabase } from './client';

/** One watched table of the schema "public". */
export interface RealtimeRefreshSpec {
  table: string;
  /** Which rows, such as "account_id=eq.…" or "id=in.(…,…)"; every row without one. */
  filter?: string;
  event?: '*' | 'INSERT' | 'UPDATE' | 'DELETE';
}

const DEBOUNCE_MS = 400;

let channelCount = 0;

const signatureOf = (specs: RealtimeRefreshSpec[]) =>
  specs.map(({ table, filter = '', event = '*' }) => `${table}:${filter}:${event}`).join('|');

/** Calls `onChange` whenever rows that matter have changed, once for a burst of changes. */
export function useRealtimeRefresh(
  name: string,
  specs: RealtimeRefreshSpec[],
  onChange: () => void,
): void {
  const reload = useEffectEvent(onChange);
  const subscribe = useEffectEvent(() => subscribeToChanges(name, specs, () => reload()));
  const signature = signatureOf(specs);
  // biome-ignore lint/correctness/useExhaustiveDependencies: these two tell when to subscribe anew
  useEffect(() => (signature ? subscribe() : undefined), [name, signature]);
}

/** `useRealtimeRefresh` without a component: answers how to end it. */
export function subscribeToChanges(name: string, specs: RealtimeRefreshSpec[], reload: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const onRowChange = () => {
    clearTimeout(timer);
    timer = setTimeout(reload, DEBOUNCE_MS);
  };
  // A name of its own each time: the client takes a while to let go of a channel, and would hand
  // out the one that is being left.
  const channel = supabase.channel(`${name}-${++channelCount}`);
  for (const { table, filter, event = '*' } of specs) {
    // The client has a signature per event, none for an event chosen at run time.
    channel.on(
      'postgres_changes',
      { event: event as '*', schema: 'public', table, filter },
      onRowChange,
    );
  }
  channel.subscribe();
  return () => {
    clearTimeout(timer);
    void supabase.removeChannel(channel);
  };
}
