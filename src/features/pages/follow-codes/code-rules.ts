import { matchesSearch } from '#/core/search-text';
import { isNameLike } from '#/ui/name-rule';
import type { FollowCodeUse } from './follow-codes';

export const FOLLOW_CODE_LENGTH = 6;
export const FOLLOW_CODE_LABEL_MAX_LENGTH = 40;

/** What is typed as a code of one's own: without the letters and digits that look alike. */
export const cleanCode = (text: string) =>
  text
    .toUpperCase()
    .replace(/[^A-HJ-NP-Z2-9]/g, '')
    .slice(0, FOLLOW_CODE_LENGTH);

export const isLabelValid = (label: string) =>
  label.trim() === '' ||
  (label.trim().length <= FOLLOW_CODE_LABEL_MAX_LENGTH && isNameLike(label.trim()));

const DAY = 86_400_000;
export const PERIODS = { all: Number.POSITIVE_INFINITY, '7d': 7 * DAY, '30d': 30 * DAY };
export type Period = keyof typeof PERIODS;

/** The uses of one code (or of all), of a time before `now`, by somebody who is searched for. */
export function filterUses(
  uses: readonly FollowCodeUse[],
  { code, period, search }: { code: string | null; period: Period; search: string },
  now: number,
): FollowCodeUse[] {
  return uses.filter(
    ({ codeUsed, usedAt, displayName, handle }) =>
      (code === null || codeUsed === code) &&
      now - Date.parse(usedAt) <= PERIODS[period] &&
      matchesSearch(search.trim(), displayName, handle, codeUsed),
  );
}
