import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { supabase } from '#/core/client';
import { currentAppVersion } from '#/platform/app-info';
import { onForegroundChange } from '#/platform/foreground';
import { ota } from '#/platform/ota';
import { platformName } from '#/platform/platform-name';
import { evaluateVersionPolicy, parseVersionPolicy, type VersionPolicy } from './version-policy';

export { currentAppVersion };
export const renewInPlace = ota.renew;

/** The platform whose version policy holds for this build. */
export const currentPlatform = () => platformName;

const CHECK_INTERVAL = 600_000;

export async function fetchAppVersionPolicy(): Promise<{
  policy: VersionPolicy | null;
  failed: boolean;
}> {
  try {
    const { data, error } = await supabase.rpc('get_app_version_policy', {
      p_platform: currentPlatform(),
    });
    return error
      ? { policy: null, failed: true }
      : { policy: parseVersionPolicy(data), failed: false };
  } catch {
    return { policy: null, failed: true };
  }
}

function useReturnToForeground(onReturn: () => void) {
  const latest = useEffectEvent(onReturn);
  useEffect(() => onForegroundChange((inFront) => inFront && latest()), []);
}

/** How the installed version stands; asked at launch and again on later returns to the app. */
export function useAppVersionStatus() {
  const [policy, setPolicy] = useState<VersionPolicy | null>(null);
  const lastFetch = useRef(0);
  const check = useEffectEvent(async () => {
    const started = Date.now();
    lastFetch.current = started;
    const reply = await fetchAppVersionPolicy();
    // A failure neither blocks the app nor lifts a block.
    if (!reply.failed && lastFetch.current === started) setPolicy(reply.policy);
  });
  useEffect(() => {
    void check();
  }, []);
  useReturnToForeground(() => {
    if (Date.now() - lastFetch.current > CHECK_INTERVAL) void check();
  });
  return { status: evaluateVersionPolicy(currentAppVersion(), policy), policy };
}

/** Downloads newer code in the background; `apply` restarts the app with it. */
export function useOtaUpdate() {
  const pending = ota.usePending();
  const lastCheck = useRef(0);
  useReturnToForeground(() => {
    if (!ota.isEnabled || Date.now() - lastCheck.current <= CHECK_INTERVAL) return;
    lastCheck.current = Date.now();
    ota.download().catch(() => undefined);
  });
  return { ready: ota.isEnabled && pending, apply: () => void ota.reload().catch(() => undefined) };
}
