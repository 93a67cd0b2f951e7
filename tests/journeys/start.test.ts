import { expect, test } from 'vitest';
import { openPlace } from './browser.ts';

const place = openPlace();

test('a first visit stays light', async () => {
  const page = await place.device();
  const loaded: string[] = [];
  let bytes = 0;
  page.on('requestfinished', async (request) => {
    const { responseBodySize } = await request.sizes();
    bytes += responseBodySize;
    loaded.push(`${Math.round(responseBodySize / 1000)} kB ${new URL(request.url()).pathname}`);
  });
  await page.goto('/', { waitUntil: 'networkidle' });
  expect(bytes, loaded.join('\n')).toBeLessThan(500_000);
  expect(bytes, loaded.join('\n')).toBeGreaterThan(100_000);
});
