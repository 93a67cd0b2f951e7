import {
  changedLimitValues,
  hasLoweredLimit,
  type LimitDraft,
  type LimitFieldError,
  limitFieldError,
  parseLimitText,
} from './limit-rules';

export interface SettingRow {
  key: string;
  value: number;
  min_value: number;
  max_value: number;
}

export const RETENTION_IDENTITY_KEY = 'RT_INSIGHTS_IDENTITY_RETENTION_DAYS';
export const RETENTION_ROWS_KEY = 'RT_INSIGHTS_ROW_RETENTION_MONTHS';
export const DAYS_PER_MONTH = 30;

export function validatePlatformSettingsDraft(draft: LimitDraft, rows: readonly SettingRow[]) {
  const fieldErrors: Record<string, LimitFieldError> = {};
  for (const { key, min_value: min, max_value: max } of rows) {
    const error = limitFieldError(parseLimitText(draft[key]), { min, max });
    if (error) fieldErrors[key] = error;
  }
  const typed = (key: string) =>
    rows.some((row) => row.key === key) && !fieldErrors[key] ? parseLimitText(draft[key]) : null;
  const [months, identity] = [typed(RETENTION_ROWS_KEY), typed(RETENTION_IDENTITY_KEY)];
  // An event can't go before who did it is forgotten.
  const rowsBeforeIdentity =
    months !== null && identity !== null && months * DAYS_PER_MONTH < identity;
  const valid = !rowsBeforeIdentity && Object.keys(fieldErrors).length === 0;
  return { fieldErrors, rowsBeforeIdentity, valid };
}

export const savedValues = (rows: readonly SettingRow[]) =>
  Object.fromEntries(rows.map(({ key, value }) => [key, value]));

export const changedSettingValues = (draft: LimitDraft, rows: readonly SettingRow[]) =>
  changedLimitValues(
    draft,
    savedValues(rows),
    rows.map(({ key }) => key),
  );

export const hasLoweredSetting = (
  changed: Readonly<Record<string, number>>,
  rows: readonly SettingRow[],
) => hasLoweredLimit(changed, savedValues(rows));
