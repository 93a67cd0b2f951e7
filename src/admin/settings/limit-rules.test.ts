import { expect, it } from 'vitest';
import {
  changedLimitValues,
  hasLoweredLimit,
  parseLimitText,
  TIER_ORDER,
  validateLimitDraft,
  valueWhenLeavingUnlimited,
} from './limit-rules';

const BOUNDS = { min: 0, max: 1000 };
const SAVED = { FREE: 5, PRO: 20, BUSINESS: 100, BRAND: 1000 };

it.each<[string, number | null]>([
  ['007', 7],
  [' 42 ', 42],
  ['999999999', 999_999_999],
  ['1000000000', null],
  ['', null],
  ['-1', null],
  ['1.5', null],
  ['4 2', null],
])('reads %j as %s', (text, value) => {
  expect(parseLimitText(text)).toBe(value);
});

it.each<[string[], object, string[] | undefined, object, boolean]>([
  [['5', '20', '100', '1000'], {}, undefined, {}, false],
  [['5', '30', '100', '1000'], {}, undefined, { PRO: 30 }, false],
  [['5', '3', '100', '1000'], {}, ['FREE', 'PRO'], { PRO: 3 }, true],
  [
    ['10', '', '5', '1000'],
    { PRO: 'INVALID_NUMBER' },
    ['FREE', 'BUSINESS'],
    { FREE: 10, BUSINESS: 5 },
    true,
  ],
  [
    ['10', '2000', '10', '1000'],
    { PRO: 'OUT_OF_BOUNDS' },
    undefined,
    { FREE: 10, PRO: 2000, BUSINESS: 10 },
    true,
  ],
  [['5', '20', '20', '20'], {}, undefined, { BUSINESS: 20, BRAND: 20 }, true],
  [['1000', '20', '100', '1000'], {}, ['FREE', 'PRO'], { FREE: 1000 }, false],
])('judges the plans %j', (texts, fieldErrors, violation, changed, lowered) => {
  const tiers = TIER_ORDER.PAGE;
  const draft = Object.fromEntries(tiers.map((tier, place) => [tier, texts[place]!]));
  expect(validateLimitDraft(draft, tiers, BOUNDS)).toEqual({
    fieldErrors,
    orderViolation: violation && { lower: violation[0], higher: violation[1] },
    valid: Object.keys(fieldErrors).length === 0 && !violation,
  });
  const changes = changedLimitValues(draft, SAVED, tiers);
  expect(changes).toEqual(changed);
  expect(hasLoweredLimit(changes, SAVED)).toBe(lowered);
});

it.each([
  [[50, 20], 50],
  [[1000, 20], 20],
  [[1000, 1000], 0],
  [[undefined, 20], 20],
  [[1200, undefined], 0],
])('leaves "unlimited" for the first limit of %j', (candidates, value) => {
  expect(valueWhenLeavingUnlimited(candidates, BOUNDS)).toBe(value);
});
