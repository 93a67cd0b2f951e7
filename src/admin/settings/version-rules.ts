import { compareVersions, parseVersion, type VersionPolicy } from '#/shell/version-policy';

/** What staff type for one platform. */
export interface VersionPolicyDraft extends Record<string, string> {
  min: string;
  latest: string;
  url: string;
}

export const draftOf = ({ minVersion, latestVersion, storeUrl }: VersionPolicy) => ({
  min: minVersion,
  latest: latestVersion,
  url: storeUrl ?? '',
});

/** The pages of the two shops. A longer host that begins like theirs is somebody else's. */
const STORE_PAGE = /^https:\/\/(play\.google\.com|apps\.apple\.com)\/[^\s<>"'\\]{1,250}$/;

/** `running` is the version of this very console, where the policy holds for it. */
export function checkPolicyDraft(
  { min, latest, url }: VersionPolicyDraft,
  stored: VersionPolicy,
  running: string | null = null,
) {
  const link = url.trim();
  const problems = {
    min: !parseVersion(min),
    latest: !parseVersion(latest),
    order: compareVersions(min, latest) === 1,
    // It would be blocked with all the others, and nobody could take the minimum back.
    lockout: compareVersions(min, running) === 1,
    // One that was set otherwise may stay.
    url: link !== '' && link !== stored.storeUrl && !STORE_PAGE.test(link),
  };
  return {
    problems,
    isValid: !Object.values(problems).includes(true),
    isChanged:
      min !== stored.minVersion ||
      latest !== stored.latestVersion ||
      link !== (stored.storeUrl ?? ''),
    isRaised: compareVersions(min, stored.minVersion) === 1,
    policy: { minVersion: min, latestVersion: latest, storeUrl: link || null },
  };
}
