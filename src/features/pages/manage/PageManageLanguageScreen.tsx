import { useTranslation } from 'react-i18next';
import { useAccountId } from '#/core/session';
import { LanguageChoice } from '#/features/settings/LanguageScreen';
import { Txt } from '#/ui/Txt';
import { ManageScreen } from '../components/ManageScreen';

/** The person's own language, which is also that in which they manage their Pages. */
export function PageManageLanguageScreen() {
  const { t } = useTranslation('pages');
  const accountId = useAccountId();
  return (
    <ManageScreen title={t('language.title')}>
      {() => (
        <>
          <Txt color="textSecondary">{t('language.pageHint')}</Txt>
          {accountId && <LanguageChoice accountId={accountId} />}
        </>
      )}
    </ManageScreen>
  );
}
