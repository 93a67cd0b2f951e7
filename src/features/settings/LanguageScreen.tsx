import { useTranslation } from 'react-i18next';
import { type Language, languageOf } from '#/i18n/languages';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { chooseLanguage, useLatestLook } from './account-settings';
import { LanguageSwitcher } from './LanguageSwitcher';
import { SettingsScreen } from './SettingsScreen';

export function LanguageScreen() {
  const { t } = useTranslation('pages');
  return (
    <SettingsScreen title={t('language.title')}>
      {(accountId) => (
        <>
          <Txt color="textSecondary">{t('language.hint')}</Txt>
          <LanguageChoice accountId={accountId} />
        </>
      )}
    </SettingsScreen>
  );
}

/** The language that the person reads the app in, on every device. */
export function LanguageChoice({ accountId }: { accountId: string }) {
  const { i18n } = useTranslation();
  const current = languageOf(i18n.language);
  useLatestLook(accountId);
  const choose = useAction((language: Language) => chooseLanguage(accountId, language));
  return (
    <>
      <LanguageSwitcher
        value={current}
        disabled={choose.busy}
        // Saves the language in use, too, if the account does not have it yet.
        onSelect={(language) => (language !== current || choose.error) && choose.run(language)}
      />
      <ErrorTooltip message={choose.error} />
    </>
  );
}
