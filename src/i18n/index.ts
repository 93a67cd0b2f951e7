import { getLocales } from 'expo-localization';
import i18next from 'i18next';
import { initReactI18next } from 'react-i18next';
import { storage } from '#/platform/storage';
import { BRAND_NAME, SUPPORT_EMAIL } from './brand';
import fr from './fr';

export const defaultNS = 'common';
export type Language = 'fr' | 'en';

const STORAGE_KEY = 'dedevav:language';
const isLanguage = (value: unknown): value is Language => value === 'fr' || value === 'en';

void i18next.use(initReactI18next).init({
  resources: { fr },
  lng: 'fr',
  fallbackLng: 'fr',
  defaultNS,
  ns: Object.keys(fr),
  interpolation: {
    escapeValue: false,
    defaultVariables: { brandName: BRAND_NAME, supportEmail: SUPPORT_EMAIL },
  },
  returnNull: false,
  initAsync: false,
});

// French is also the fallback, so it is always there. Most people never need the English texts,
// and in a browser they would pay for them: they are a file of their own.
async function loadEnglish() {
  if (i18next.hasResourceBundle('en', defaultNS)) return;
  const { default: en } = await import('./en');
  for (const [namespace, texts] of Object.entries(en)) {
    i18next.addResourceBundle('en', namespace, texts);
  }
}

let latestSwitch = 0;

/** Of two switches the later one counts, however long the earlier one takes; tells if this did. */
async function switchTo(language: Language): Promise<boolean> {
  const own = ++latestSwitch;
  if (language === 'en') await loadEnglish();
  if (own === latestSwitch) await i18next.changeLanguage(language);
  return own === latestSwitch;
}

/** Switches every screen to the language and remembers it on this device. */
export async function setAppLanguage(language: Language): Promise<void> {
  if (await switchTo(language)) await storage.setItem(STORAGE_KEY, language);
}

async function chooseFirstLanguage() {
  const untouched = latestSwitch;
  const stored = await storage.getItem(STORAGE_KEY).catch(() => null);
  const device = getLocales()[0]?.languageCode === 'en' ? 'en' : 'fr';
  const language = isLanguage(stored) ? stored : device;
  if (latestSwitch === untouched && language !== i18next.language) await switchTo(language);
}

/** Settled once the first language is chosen and its texts are there; never fails. */
export const textsReady: Promise<void> = chooseFirstLanguage().catch(() => undefined);

export default i18next;
