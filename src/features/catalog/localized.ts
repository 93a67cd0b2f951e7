import type { Json } from '#/core/database.gen';

/** The text of a language, else the French one, else any there is. */
export function pickLocalizedText(texts: Json | undefined, language: string): string | null {
  if (typeof texts !== 'object' || texts === null || Array.isArray(texts)) return null;
  const text = texts[language] ?? texts.fr ?? Object.values(texts)[0];
  return typeof text === 'string' ? text : null;
}
