import { expect, test } from 'vitest';
import { weighFirstVisit } from '../../local/first-visit.ts';
import { openPlace } from './browser.ts';

const place = openPlace();

test('a first visit stays light', async () => {
  const { bytes, parts } = await weighFirstVisit(await place.device(), '/');
  expect(bytes, parts.join('\n')).toBeLessThan(450_000);
  expect(bytes, parts.join('\n')).toBeGreaterThan(100_000);
});
