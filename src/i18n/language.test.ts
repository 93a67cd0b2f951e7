import { beforeEach, expect, test, vi } from 'vitest';

/**
 * `vi.mock` is moved above the imports, so what its factory uses has to be hoisted with it.
 */
const device = vi.hoisted(() => ({ language: null as string | null }));
vi.mock('#/platform/device-language', () => ({ deviceLanguage: () => device.language }));

const KEY = 'dedevav:language';
const kept = new Map<string, string>();

async function start(language: string | null, stored?: string) {
  device.language = language;
  kept.clear();
  if (stored) kept.set(KEY, stored);
  // Without this, the import would return the module of the test before, with its language already
  // chosen.
  vi.resetModules();
  const texts = await import('.');
  await texts.textsReady;
  return texts;
}

beforeEach(() => {
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
  });
});

// The remembered language wins over the device's, but only if it is exactly a known code: "EN" and
// "es" are passed over and the device decides. Starting stores nothing, so what was kept stays as
// it was.
test.each([
  ['en-GB', undefined, 'en'],
  ['de', undefined, 'fr'],
  [null, undefined, 'fr'],
  ['fr', 'en', 'en'],
  ['en', 'fr', 'fr'],
  ['fr', 'EN', 'fr'],
  ['en', 'es', 'en'],
])('a device in %j that remembers %s starts in %s', async (device, stored, language) => {
  const { default: i18n } = await start(device, stored);
  expect(i18n.language).toBe(language);
  expect(kept.get(KEY)).toBe(stored);
});

test('the last of two quick choices counts, and is remembered', async () => {
  const { default: i18n, setAppLanguage } = await start('fr');
  await Promise.all([setAppLanguage('en'), setAppLanguage('fr')]);
  expect([i18n.language, kept.get(KEY)]).toEqual(['fr', 'fr']);
});

test('the texts of the screens come when the first one opens, in each language', async () => {
  const { default: i18n, loadScreenTexts, setAppLanguage } = await start('fr');
  const home = () => i18n.t('feed:main.home');
  // Until the screens' texts are loaded, `t` gives back the key without its namespace.
  expect([i18n.t('common:notFound.title'), home()]).toEqual(['Page introuvable', 'main.home']);
  // The language is being switched while the screen opens.
  await Promise.all([setAppLanguage('en'), loadScreenTexts()]);
  expect(home()).toBe('Home');
  await setAppLanguage('fr');
  expect(home()).toBe('Accueil');
});

test('a language chosen after the first screen brings all its texts', async () => {
  const { default: i18n, loadScreenTexts, setAppLanguage } = await start('fr');
  await Promise.all([loadScreenTexts(), setAppLanguage('en')]);
  expect(i18n.t('feed:main.home')).toBe('Home');
});

test('texts name the brand, count as the language does and fall back to French', async () => {
  const { default: i18n } = await start('en');
  i18n.addResource('fr', 'ads', 'only', 'Chez {{brandName}}');
  i18n.addResource('fr', 'ads', 'count_one', 'un');
  i18n.addResource('fr', 'ads', 'count_other', 'plusieurs');
  expect(i18n.t('ads:only', { defaultValue: '' })).toBe('Chez Orvelle');
  expect(i18n.t('common:notFound.title')).toBe('Page not found');
  await i18n.changeLanguage('fr');
  // French counts 0 as singular, unlike English, so 0 and 1 both give "un".
  expect([0, 1, 2].map((count) => i18n.t('ads:count', { count, defaultValue: '' }))).toEqual([
    'un',
    'un',
    'plusieurs',
  ]);
});

test('French is shown while the texts of another language hang, and then that language', async () => {
  // Only `setTimeout` is faked: `later` needs the real `setImmediate` to let imports and promises
  // move on between its steps.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  /** Lets time pass until this has ended. */
  let waited = 0;
  const later = async <T>(work: Promise<T>) => {
    let isOver = false;
    void work.then(() => (isOver = true));
    while (!isOver) {
      // Time counts only while some timer is pending, so steps spent on mere imports add nothing.
      if (vi.getTimerCount() > 0) waited += 1000;
      vi.advanceTimersByTime(1000);
      await new Promise(setImmediate);
    }
    return work;
  };
  let arrive = (_: object) => {};
  vi.doMock('./en/first', () => new Promise((resolve) => (arrive = resolve)));
  try {
    const { default: i18n, loadScreenTexts } = await later(start('en'));
    await later(loadScreenTexts());
    expect(i18n.t('feed:main.home')).toBe('Accueil');
    // Start and screen texts share one limit: five steps of 1000 ms in all, not five for each.
    expect(waited, 'both parts together').toBe(5000);
    arrive({ default: {} });
    await expect.poll(() => i18n.t('feed:main.home')).toBe('Home');
  } finally {
    vi.doUnmock('./en/first');
    vi.useRealTimers();
  }
});
