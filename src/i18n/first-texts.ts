import type { I18n } from 'i18next';
import { useTranslation } from 'react-i18next';
import type first from './fr/first';
import type { TranslateFirst } from './text-keys';

/**
 * `useTranslation` for what strangers see before any other screen: a browser has only the texts of `first.ts` by
 * then, and would show the keys of all others.
 */
export const useFirstTexts = useTranslation as <
  Name extends keyof typeof first,
  Prefix extends string | undefined = undefined,
>(
  namespace: Name,
  options?: { keyPrefix: Prefix },
) => { t: TranslateFirst<Name, Prefix>; i18n: I18n };
