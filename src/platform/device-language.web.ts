/** The code of the language that the browser is set to, such as "fr-CG". */
export const deviceLanguage = (): string | null => globalThis.navigator?.language ?? null;
