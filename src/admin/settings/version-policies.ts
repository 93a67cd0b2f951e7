import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { parseVersionPolicy, type VersionPolicy } from '#/shell/version-policy';
import { sendChange } from '../kit/send-change';

export const VERSION_POLICY_PLATFORMS = ['ios', 'android', 'web'] as const;
export type VersionPlatform = (typeof VERSION_POLICY_PLATFORMS)[number];

async function getAppVersionPolicyFor(platform: VersionPlatform) {
  const reply = unwrap(await supabase.rpc('get_app_version_policy', { p_platform: platform }));
  const policy = parseVersionPolicy(reply);
  if (!policy) throw new Error(`no version policy for ${platform}`);
  return { platform, policy };
}

export const versionPoliciesQuery = queryOptions({
  queryKey: ['admin', 'version-policies'],
  queryFn: () => Promise.all(VERSION_POLICY_PLATFORMS.map(getAppVersionPolicyFor)),
});

export const saveAppVersionPolicy = (
  platform: VersionPlatform,
  policy: VersionPolicy,
  seen: VersionPolicy,
) =>
  sendChange(
    supabase.rpc('admin_set_app_version_policy', {
      p_platform: platform,
      p_min_version: policy.minVersion,
      p_latest_version: policy.latestVersion,
      p_store_url: policy.storeUrl,
      p_seen: {
        min_version: seen.minVersion,
        latest_version: seen.latestVersion,
        store_url: seen.storeUrl,
      },
    }),
    versionPoliciesQuery.queryKey,
  );
