import { getLocales } from 'expo-localization';

/** The code of the language that the device is set to, such as "fr". */
export const deviceLanguage = (): string | null => getLocales()[0]?.languageCode ?? null;
