import { useTranslation } from 'react-i18next';
import { useSessionStore } from '#/core/session';
import { LanguageSwitcher } from '#/features/settings/LanguageSwitcher';
import { chooseLanguage } from '#/features/settings/language';
import type { Language } from '#/i18n';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/useAction';
import { ManageScreen } from '../components/ManageScreen';

/** The person's own language, which is also that in which they manage their Pages. */
export function PageManageLanguageScreen() {
  const { t, i18n } = useTranslation('pages');
  const accountId = useSessionStore((state) => state.session?.user.id) ?? '';
  const current: Language = i18n.language === 'en' ? 'en' : 'fr';
  const choose = useAction((language: Language) => chooseLanguage(accountId, language));
  return (
    <ManageScreen title={t('language.title')}>
      {() => (
        <>
          <Txt color="textSecondary">{t('language.pageHint')}</Txt>
          <LanguageSwitcher
            value={current}
            disabled={choose.busy}
            // Saves the language in use, too, if the account does not have it yet.
            onSelect={(language) => (language !== current || choose.error) && choose.run(language)}
          />
          <ErrorTooltip message={choose.error} />
        </>
      )}
    </ManageScreen>
  );
}
