import i18next from 'i18next';
import { initReactI18next } from 'react-i18next';
import { deviceLanguage } from '#/platform/device-language';
import { storage } from '#/platform/storage';
import { BRAND_NAME, SUPPORT_EMAIL } from './brand';
import './plural-rules';
import { frenchAtStart, hasAllTexts } from './french-at-start';
import { isLanguage, type Language, languageOf } from './languages';

export const defaultNS = 'common';

const STORAGE_KEY = 'dedevav:language';

// French says "d'" before a vowel, whatever the brand is called.
const startsWithVowel = /^[aeiou]/i.test(BRAND_NAME.normalize('NFD'));

// French has spaces before these signs, at which no line may end.
const french = {
  type: 'postProcessor',
  name: 'french',
  process: (text: string) => {
    if (i18next.language === 'en') return text;
    const spaced = text.replace(/ (?=[%!?:;»])/g, '\u00a0').replace(/« /g, '«\u00a0');
    return startsWithVowel ? spaced.replaceAll(` de ${BRAND_NAME}`, ` d'${BRAND_NAME}`) : spaced;
  },
} as const;

void i18next
  .use(initReactI18next)
  .use(french)
  .init({
    resources: { fr: frenchAtStart },
    lng: 'fr',
    fallbackLng: 'fr',
    defaultNS,
    interpolation: {
      escapeValue: false,
      defaultVariables: { brandName: BRAND_NAME, supportEmail: SUPPORT_EMAIL },
    },
    returnNull: false,
    postProcess: 'french',
    initAsync: false,
  });

let needsAllTexts = hasAllTexts;
let needsConsoleTexts = false;

// French is also the fallback, so it is always there. Most people never need the English texts,
// and in a browser they would pay for them: they are files of their own.
async function load(language: Language) {
  const files: Promise<{ default: Record<string, object> }>[] = [];
  if (language === 'en') files.push(import('./en/first'));
  if (needsAllTexts) files.push(language === 'en' ? import('./en/later') : import('./fr/later'));
  if (needsConsoleTexts) files.push(loadAdmin(language));
  for (const { default: texts } of await Promise.all(files)) {
    for (const [namespace, catalog] of Object.entries(texts)) {
      i18next.addResourceBundle(language, namespace, catalog, true);
    }
  }
}

async function loadAdmin(language: Language) {
  const { default: admin } = await (language === 'en'
    ? import('./en/admin')
    : import('./fr/admin'));
  return { default: { admin } };
}

let latestSwitch = 0;
let switching: Promise<unknown> = Promise.resolve();

/** Of two switches the later one counts, however long the earlier one takes; tells if this did. */
function switchTo(language: Language): Promise<boolean> {
  const own = ++latestSwitch;
  const done = load(language).then(async () => {
    if (own === latestSwitch) await i18next.changeLanguage(language);
    return own === latestSwitch;
  });
  switching = done.catch(() => undefined);
  return done;
}

const PATIENCE_MS = 5000;

let patience: Promise<unknown> | undefined;

/**
 * Waits for texts of another language, but not for long: French stands in until they come. What is asked for
 * while others are still missing has no patience of its own.
 */
function orFrench(texts: Promise<unknown>) {
  patience ??= new Promise((resolve) => setTimeout(resolve, PATIENCE_MS));
  const there = texts.then(() => {
    patience = undefined;
  });
  return Promise.race([there, patience]);
}

let screenTexts: Promise<void> | undefined;

/** Loads what is needed now, in French and in the language that is chosen or about to be. */
async function loadNeeded(): Promise<void> {
  let isShown = false;
  // What was drawn before its texts arrived is drawn again.
  const drawAgain = () => i18next.emit('languageChanged', i18next.language);
  const own = switching
    .then(() => load(languageOf(i18next.language)))
    .then(
      () => isShown && drawAgain(),
      () => {
        // The next screen that is opened tries again.
        screenTexts = undefined;
      },
    );
  await Promise.all([load('fr'), orFrench(own)]);
  isShown = true;
  drawAgain();
}

/** Loads the texts of every screen, in the current language and in any that is chosen later. */
export function loadScreenTexts(): Promise<void> {
  needsAllTexts = true;
  screenTexts ??= loadNeeded().catch((error) => {
    screenTexts = undefined;
    throw error;
  });
  return screenTexts;
}

/** The same for the texts that only staff read. */
export function loadConsoleTexts(): Promise<void> {
  needsConsoleTexts = true;
  return loadNeeded();
}

/** Switches every screen to the language and remembers it on this device. */
export async function setAppLanguage(language: Language): Promise<void> {
  if (await switchTo(language)) await storage.setItem(STORAGE_KEY, language);
}

async function chooseFirstLanguage() {
  const untouched = latestSwitch;
  const stored = await storage.getItem(STORAGE_KEY).catch(() => null);
  const device = languageOf(deviceLanguage());
  const language = isLanguage(stored) ? stored : device;
  if (latestSwitch !== untouched || language === i18next.language) return;
  await orFrench(switchTo(language).catch(() => keepTrying(language)));
}

const FIRST_RETRY_MS = 5000;

/** Tries again until the texts have loaded or the person chooses a language; French is shown meanwhile. */
function keepTrying(language: Language, pause = FIRST_RETRY_MS) {
  const own = latestSwitch;
  setTimeout(() => {
    if (own !== latestSwitch) return;
    switchTo(language).catch(() => keepTrying(language, 2 * pause));
  }, pause);
}

/** Settled once the first language is chosen and its texts are there; never fails. */
export const textsReady: Promise<void> = chooseFirstLanguage().catch(() => undefined);

export default i18next;
