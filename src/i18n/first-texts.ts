import { useTranslation } from 'react-i18next';
import type first from './fr/first';

type Texts = typeof first;

/** The keys of a catalog. A counted text has one key for its forms. */
type KeysOf<Catalog> = {
  [Key in keyof Catalog & string]: Catalog[Key] extends string
    ? Key extends `${infer Counted}_${'one' | 'other'}`
      ? Counted
      : Key
    : `${Key}.${KeysOf<Catalog[Key]>}`;
}[keyof Catalog & string];

/** What is left of the keys below `keyPrefix`. */
type Below<Prefix, Key> = Prefix extends string
  ? Key extends `${Prefix}.${infer Rest}`
    ? Rest
    : never
  : Key;

/**
 * `useTranslation` for what strangers see before any other screen: a browser has only the texts of `first.ts` by
 * then, and would show the keys of all others.
 */
export const useFirstTexts = useTranslation as <
  Namespace extends keyof Texts,
  Prefix extends string | undefined = undefined,
>(
  namespace: Namespace,
  options?: { keyPrefix: Prefix },
) => {
  t: (
    key: Below<Prefix, KeysOf<Texts[Namespace]>>,
    values?: Record<string, string | number>,
  ) => string;
  i18n: ReturnType<typeof useTranslation>['i18n'];
};
