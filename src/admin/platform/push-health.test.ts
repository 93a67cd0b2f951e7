/*
 * Checks which state follows from a health row, or from none.
 */
import { expect, it } from 'vitest';
import { pushStateOf } from './push-health';

// 4 and 5 lie on either side of the limit; an unknown count passes as no failures.
it.each([
  [null, 'notConfigured'],
  [{ job_exists: false, consecutive_failures: 0 }, 'notConfigured'],
  [{ job_exists: true, consecutive_failures: null }, 'healthy'],
  [{ job_exists: true, consecutive_failures: 4 }, 'degraded'],
  [{ job_exists: true, consecutive_failures: 5 }, 'down'],
])('%j is %s', (health, state) => {
  expect(pushStateOf(health)).toBe(state);
});
