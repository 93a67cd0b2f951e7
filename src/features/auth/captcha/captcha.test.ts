/*
 * Drives the store made by `createCaptcha` directly, without rendering a component, and the two
 * pure checks beside it. `onToken` plays the part of the widget, while `consume` and `next` play
 * the calls that need a token. Fake timers let the 30-second wait pass at once.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { config } from '#/config';
import { asToken, isAllowedAddress } from './check-page';
import { createCaptcha } from './use-captcha';

describe('the token of the bot check', () => {
  beforeEach(() => {
    // `captchaEnabled` reads the config at each call, so a key set here is enough to turn the
    // check on.
    config.turnstileSiteKey = 'site-key';
    vi.useFakeTimers();
  });
  afterEach(() => {
    // The config object and the clock are shared, so both are put back after each test.
    config.turnstileSiteKey = '';
    vi.useRealTimers();
  });

  it('is given out once, and each time a new check starts', () => {
    const { onToken, consume, store } = createCaptcha();
    onToken('one');
    expect(consume()).toBe('one');
    expect(consume()).toBeUndefined();
    // Both calls count, also the one that found nothing: `resetKey` goes 0, 1, 2.
    expect(store.getState()).toEqual({ token: null, resetKey: 2 });
  });

  it('is awaited by a second call of the same action', async () => {
    const { onToken, next } = createCaptcha();
    const waiting = next();
    // A null token is stored but does not end the wait; only a real one does.
    onToken(null);
    await vi.advanceTimersByTimeAsync(2000);
    onToken('late');
    expect(await waiting).toBe('late');
    // Ending the wait also clears its timer, so none is left to fire.
    expect(vi.getTimerCount()).toBe(0);
  });

  it('is given up after 30 seconds, or when the screen goes away', async () => {
    const { next, stopWaiting, store } = createCaptcha();
    const first = next();
    await vi.advanceTimersByTimeAsync(30_000);
    expect(await first).toBeUndefined();
    expect(store.getState().resetKey).toBe(1);
    const second = next();
    // `next` runs up to its await at once, so the second wait is already registered when it is
    // stopped.
    stopWaiting();
    expect(await second).toBeUndefined();
    expect(vi.getTimerCount()).toBe(0);
  });

  it('is not asked for where the check is turned off', async () => {
    config.turnstileSiteKey = '';
    const { next, consume, store } = createCaptcha();
    expect([consume(), await next()]).toEqual([undefined, undefined]);
    expect(store.getState().resetKey).toBe(0);
  });

  it('is a text of reasonable length', () => {
    expect(asToken('a'.repeat(4095))).toHaveLength(4095);
    // The limit is exclusive: 4095 characters pass and 4096 do not.
    for (const value of ['a'.repeat(4096), '', null, undefined, 5, {}]) {
      expect(asToken(value)).toBeNull();
    }
  });
});

it('lets the page of the check go nowhere else', () => {
  // Only origins are compared, so the path of the script also admits `/frame` on the same host.
  const own = ['https://app.example', 'https://check.example/v0/api.js'];
  for (const address of ['about:blank', 'https://app.example/x', 'https://check.example/frame']) {
    expect(isAllowedAddress(address, own), address).toBe(true);
  }
  // These fail by a longer host, a host that follows user info, another scheme, an inexact
  // `about:blank`, a scheme without a web origin, and a text that does not parse.
  for (const address of [
    'https://app.example.evil.example/',
    'https://app.example@evil.example/',
    'http://app.example/',
    'about:blank.evil',
    'intent://app.example/',
    '',
  ]) {
    expect(isAllowedAddress(address, own), address).toBe(false);
  }
});
