import { useTranslation } from 'react-i18next';
import { IdentityVerificationPanel } from '#/features/verification/IdentityVerificationPanel';
import { MANAGERS, ManageScreen } from './components/ManageScreen';

export function PageVerificationScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen titledForAll title={t('manage.verificationRow')} roles={MANAGERS}>
      {() => <IdentityVerificationPanel />}
    </ManageScreen>
  );
}
