/*
 * Checks the formatters, the expiry rule and the order in which cardProblem reports wrong fields.
 */
import { expect, it } from 'vitest';
import { cardProblem, formatCardNumber, formatExpiry, isExpiryValid } from './card-rules';

it.each([
  [formatCardNumber, '4242-4242 42424242', '4242 4242 4242 4242'],
  [formatCardNumber, '12345678901234567890', '1234 5678 9012 3456 789'],
  [formatExpiry, '12', '12'],
  [formatExpiry, '123', '12/3'],
  [formatExpiry, '12/305', '12/30'],
])('%o shows %s as %s', (format, typed, shown) => {
  expect(format(typed)).toBe(shown);
});

// The clock stands at 30 June 2027, 23:59, as months count from 0. "06/27" ends on 1 July, a
// minute later, so it is still good.
it.each([
  ['06/27', true],
  ['07/27', true],
  ['05/27', false],
  ['00/30', false],
  ['13/30', false],
  ['6/27', false],
])('in June 2027, %s is good: %s', (expiry, good) => {
  expect(isExpiryValid(expiry, new Date(2027, 5, 30, 23, 59))).toBe(good);
});

/**
 * Good in every field, so each row below breaks only what it names.
 */
const card = { holder: 'Anna', number: '4242 4242 4242 4242', expiry: '12/99', cvc: '123' };

// The expired card also has an empty CVC, which shows that the expiry is reported first.
it.each([
  [{}, null],
  [{ holder: '  ' }, 'invalidHolder'],
  [{ number: '4242 4242 4242 4243' }, 'invalidNumber'],
  [{ number: '0000 0000 0000' }, 'invalidNumber'],
  [{ expiry: '12/20', cvc: '' }, 'invalidExpiry'],
  [{ cvc: '12' }, 'invalidCvc'],
])('with %o the problem is %s', (change, problem) => {
  expect(cardProblem({ ...card, ...change })).toBe(problem);
});
