/*
 * Tests the guarded page reader on a made-up network: `ADDRESSES` stands in for name lookup and
 * `PAGES` for the sites, so redirects, private addresses and slow lookups can be tried without a
 * connection.
 */
import { expect, it, vi } from 'vitest';
import { guardedWeb } from './web.ts';

const ADDRESSES: Record<string, string[]> = {
  'brand.com': ['93.184.216.34'],
  'inside.com': ['93.184.216.34', '10.0.0.5'],
  'mapped.com': ['::ffff:7f00:1'],
};
const redirect = (location: string) => new Response(null, { status: 302, headers: { location } });
const PAGES: Record<string, () => Response> = {
  'https://brand.com/': () => new Response('Bonjour'),
  'https://brand.com/old': () => redirect('/'),
  'https://brand.com/trap': () => redirect('https://inside.com/'),
  'https://brand.com/plain': () => redirect('http://brand.com/'),
  'https://brand.com/metadata': () => redirect('https://169.254.169.254/'),
  'https://brand.com/loop': () => redirect('/loop'),
  'https://brand.com/latin': () =>
    new Response(new Uint8Array([0xe9]), {
      headers: { 'content-type': 'text/html; charset=latin1' },
    }),
  'https://brand.com/long': () => new Response(new Uint8Array(10_000_000).fill(97)),
};
const fetch = vi.fn(async (url: string) => PAGES[url]?.() ?? new Response('', { status: 404 }));
const web = guardedWeb({ resolve: async (host) => ADDRESSES[host] ?? [], fetch });

// The loop ends after six requests, the first and five more hops. 'not an address' makes `new URL`
// throw, which `read` turns into null.
it.each([
  ['https://brand.com/', 'Bonjour'],
  ['https://brand.com/old', 'Bonjour'],
  ['https://brand.com/latin', 'é'],
  ['https://brand.com/none', undefined],
  ['https://brand.com/loop', undefined],
  ['https://brand.com/plain', undefined],
  ['https://brand.com/trap', undefined],
  ['https://brand.com/metadata', undefined],
  ['not an address', undefined],
])('%s gives %s', async (url, text) => {
  expect((await web.read(url))?.text).toBe(text);
});

it.each([
  'http://brand.com/',
  'https://brand.com:8443/',
  'https://inside.com/',
  'https://mapped.com/',
  'https://127.0.0.1/',
  'https://nowhere.com/',
])('never asks %s', async (url) => {
  // The mock is shared with the tests above, whose calls would otherwise count here.
  fetch.mockClear();
  expect(await web.read(url)).toBeNull();
  expect(fetch).not.toHaveBeenCalled();
});

// Ten million bytes are cut at three million. The second lookup never settles, so only the
// deadline 50 ms away can end it.
it('reads only so much, and waits only so long', async () => {
  expect((await web.read('https://brand.com/long'))!.text.length).toBeLessThan(4_000_000);
  const silent = guardedWeb({ resolve: () => new Promise(() => {}), fetch });
  expect(await silent.read('https://brand.com/', Date.now() + 50)).toBeNull();
});
