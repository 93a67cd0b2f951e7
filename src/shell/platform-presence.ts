/*
 * Reports the signed-in account to the database when the hook's effect runs and whenever the app
 * comes to the front, and drops reports that follow too soon on the last.
 */
import { useEffect } from 'react';
import { supabase } from '#/core/client';
import { useAccountId } from '#/core/session';
import { onForegroundChange } from '#/platform/foreground';
import { platformName } from '#/platform/platform-name';

const INTERVAL = 21_600_000;
let last: { accountId: string; at: number } | null = null;

export function recordPresence(accountId: string) {
  const now = Date.now();
  if (last?.accountId === accountId && now - last.at < INTERVAL) return;
  // Set before the answer is there, so a failed call also waits out the interval. Only the latest
  // account is kept: going from one to another and back counts three times.
  last = { accountId, at: now };
  supabase.rpc('record_platform_presence', { p_platform: platformName }).then(
    () => undefined,
    () => undefined,
  );
}

/** Counts the account as present on this platform, at most once in six hours. */
export function usePlatformPresence() {
  const accountId = useAccountId();
  useEffect(() => {
    if (!accountId) return;
    recordPresence(accountId);
    return onForegroundChange((inFront) => inFront && recordPresence(accountId));
  }, [accountId]);
}
