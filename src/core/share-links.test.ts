/*
 * Checks which text reaches the browser's share function, which outcomes count as shared, and
 * where links point; the stubbed globals are restored after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { buildPageShareUrl, shareLink } from './share-links';

afterEach(() => vi.unstubAllGlobals());

/**
 * Failures are told apart by `name`: an `AbortError`, from a closed sheet, still counts as true, a
 * `NotAllowedError` does not.
 */
const named = (name: string) => Object.assign(new Error(name), { name });

test.each<[string, string | null, Error | null, boolean]>([
  ['Regarde\nhttps://a.test', 'Regarde', null, true],
  ['https://a.test', '', null, true],
  ['https://a.test', null, named('AbortError'), true],
  ['https://a.test', null, named('NotAllowedError'), false],
])('shares %j', async (text, message, failure, expected) => {
  const share = vi.fn(async () => {
    if (failure) throw failure;
  });
  vi.stubGlobal('navigator', { share });
  expect(await shareLink('https://a.test', message)).toBe(expected);
  expect(share).toHaveBeenCalledWith({ text });
});

test('a browser without a share sheet is told apart', async () => {
  vi.stubGlobal('navigator', {});
  expect(await shareLink('https://a.test')).toBe(false);
});

// With no public origin configured, the base falls back to `location.origin`.
test('links lead to the web app that makes them where no other is configured', () => {
  vi.stubGlobal('location', { origin: 'https://app.test' });
  expect(buildPageShareUrl('nia')).toBe('https://app.test/page/nia');
});
