import { useTranslation } from 'react-i18next';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { IdentityVerificationPanel } from './IdentityVerificationPanel';

export function AccountVerificationScreen() {
  const { t } = useTranslation('pages');
  return (
    <Screen title={t('settingsHome.verification')} onBack={() => goBackOr('/(app)/(me)/settings')}>
      <IdentityVerificationPanel />
    </Screen>
  );
}
