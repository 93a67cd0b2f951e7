/** The languages of the app, each by its own name. French stands in wherever another one lacks something. */
export const LANGUAGES = { fr: 'Français', en: 'English' } as const;
export type Language = keyof typeof LANGUAGES;
export const LANGUAGE_CODES = Object.keys(LANGUAGES) as Language[];

export const isLanguage = (value: unknown): value is Language =>
  LANGUAGE_CODES.includes(value as Language);

/** The one of them that a code such as "en-GB" means; French for all others. */
export function languageOf(code: string | null | undefined): Language {
  const language = code?.split('-')[0];
  return isLanguage(language) ? language : 'fr';
}

/** How dates are written: who reads English here does not write them the American way. */
export const localeOf = (language: string) => (language === 'en' ? 'en-GB' : language);
