import { expect, it } from 'vitest';
import {
  changedSettingValues,
  hasLoweredSetting,
  RETENTION_IDENTITY_KEY,
  RETENTION_ROWS_KEY,
  validatePlatformSettingsDraft,
} from './setting-rules';

const ROWS = [
  { key: RETENTION_IDENTITY_KEY, value: 90, min_value: 1, max_value: 3650 },
  { key: RETENTION_ROWS_KEY, value: 12, min_value: 1, max_value: 120 },
];
const typed = (identity: string, months: string) => ({
  [RETENTION_IDENTITY_KEY]: identity,
  [RETENTION_ROWS_KEY]: months,
});

it.each([
  ['90', '3', {}, false],
  ['91', '3', {}, true],
  ['400', '13', {}, true],
  ['400', '14', {}, false],
  ['400', '', { [RETENTION_ROWS_KEY]: 'INVALID_NUMBER' }, false],
  ['400', '0', { [RETENTION_ROWS_KEY]: 'OUT_OF_BOUNDS' }, false],
])('forgets identities after %s days and events after %s months', (days, months, errors, cross) => {
  expect(validatePlatformSettingsDraft(typed(days, months), ROWS)).toEqual({
    fieldErrors: errors,
    rowsBeforeIdentity: cross,
    valid: !cross && Object.keys(errors).length === 0,
  });
});

it('sends what was changed alone, and knows a shorter time', () => {
  const changed = changedSettingValues(typed('090', '11'), ROWS);
  expect(changed).toEqual({ [RETENTION_ROWS_KEY]: 11 });
  expect(hasLoweredSetting(changed, ROWS)).toBe(true);
  expect(hasLoweredSetting({ [RETENTION_ROWS_KEY]: 13 }, ROWS)).toBe(false);
});
