// These take the place of the packages' own types: they know every key, so that a wrong or missing one doesn't
// compile. i18next can be taught the same, but `npm run check` then takes half as long again.

declare module 'i18next' {
  import type { TranslateAny } from '#/i18n/text-keys';

  export interface I18n {
    language: string;
    t: TranslateAny;
    exists(key: string): boolean;
    use(plugin: object): I18n;
    init(options: object): Promise<unknown>;
    changeLanguage(language: string): Promise<unknown>;
    addResource(language: string, namespace: string, key: string, text: string): void;
    addResourceBundle(language: string, namespace: string, texts: object, deep: boolean): void;
    on(event: 'languageChanged', listener: (language: string) => void): void;
    emit(event: 'languageChanged', language: string): void;
  }
  const i18next: I18n;
  export default i18next;
}

declare module 'react-i18next' {
  import type { I18n } from 'i18next';
  import type { Namespace, TranslateIn } from '#/i18n/text-keys';

  export function useTranslation<
    Name extends Namespace = 'common',
    Prefix extends string | undefined = undefined,
  >(
    namespace?: Name | readonly Name[],
    options?: { keyPrefix: Prefix },
  ): { t: TranslateIn<Name, Prefix>; i18n: I18n };

  export const initReactI18next: object;
}
