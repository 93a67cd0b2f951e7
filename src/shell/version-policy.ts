/**
 * Turns an untyped server reply into a version policy and judges an installed version by it. Both
 * the reply and the comparison go through `parseVersion`, so a policy from `parseVersionPolicy`
 * holds two comparable versions. Null stands for "can't tell" throughout and ends as 'OK'.
 */
export interface VersionPolicy {
  minVersion: string;
  latestVersion: string;
  storeUrl: string | null;
}

export type VersionStatus = 'OK' | 'UPDATE_AVAILABLE' | 'UPDATE_REQUIRED';

/** Major, minor and patch; none for anything but three groups of at most four digits. */
export function parseVersion(value: unknown): [number, number, number] | null {
  if (typeof value !== 'string') return null;
  const groups = /^(\d{1,4})\.(\d{1,4})\.(\d{1,4})$/.exec(value.trim());
  return groups && [Number(groups[1]), Number(groups[2]), Number(groups[3])];
}

export function compareVersions(a: unknown, b: unknown): -1 | 0 | 1 | null {
  const left = parseVersion(a);
  const right = parseVersion(b);
  if (!left || !right) return null;
  // The first group that differs decides, as numbers: 1.2.3 against 1.2.10 compares 3 with 10 and
  // gives -1, where text order would give 1.
  for (const [index, number] of left.entries()) {
    if (number !== right[index]) return number < right[index]! ? -1 : 1;
  }
  return 0;
}

/** What cannot be compared never blocks anybody. */
export function evaluateVersionPolicy(
  installed: string | null,
  policy: VersionPolicy | null,
): VersionStatus {
  if (!policy) return 'OK';
  const toMinimum = compareVersions(installed, policy.minVersion);
  if (toMinimum === null) return 'OK';
  if (toMinimum < 0) return 'UPDATE_REQUIRED';
  // Null, for an unreadable newest version, is not -1 and so falls to 'OK'.
  return compareVersions(installed, policy.latestVersion) === -1 ? 'UPDATE_AVAILABLE' : 'OK';
}

export function parseVersionPolicy(reply: unknown): VersionPolicy | null {
  if (typeof reply !== 'object' || reply === null) return null;
  const { min_version, latest_version, store_url } = reply as Record<string, unknown>;
  // Only checked here: the strings are kept as they came, surrounding spaces included.
  if (!parseVersion(min_version) || !parseVersion(latest_version)) return null;
  return {
    minVersion: min_version as string,
    latestVersion: latest_version as string,
    storeUrl: typeof store_url === 'string' && store_url.startsWith('https://') ? store_url : null,
  };
}
