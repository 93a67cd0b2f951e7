/*
 * Reads the health of push dispatch and sorts it into one of four states.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

export type PushHealth = NonNullable<Awaited<ReturnType<typeof readPushHealth>>>;

/**
 * The procedure answers with a list. Without a row this gives null, as a query may not return
 * undefined.
 */
const readPushHealth = async () =>
  unwrap(await supabase.rpc('get_push_dispatch_health'))[0] ?? null;

export const pushHealthQuery = queryOptions({
  queryKey: ['admin', 'push-health'],
  queryFn: readPushHealth,
});

/** From so many failures in a row on, nothing gets out. */
const DOWN_FROM = 5;

export function pushStateOf(
  health: { job_exists: boolean; consecutive_failures: number | null } | null,
) {
  // Also catches a missing row, before any failures are counted.
  if (!health?.job_exists) return 'notConfigured';
  const failures = health.consecutive_failures ?? 0;
  if (failures === 0) return 'healthy';
  return failures < DOWN_FROM ? 'degraded' : 'down';
}
