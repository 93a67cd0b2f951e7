import { router, useLocalSearchParams } from 'expo-router';
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { IdentityVerificationPanel } from './IdentityVerificationPanel';
import { awaitDecision } from './verification';

/** How the identity service's page says that somebody went through all of it. */
const DONE = ['Approved', 'Declined', 'In Review'];

export function AccountVerificationScreen() {
  const { t } = useTranslation('pages');
  const back = useLocalSearchParams<{ verificationSessionId?: string; status?: string }>();
  const checkId = DONE.includes(back.status ?? '') ? back.verificationSessionId : undefined;
  useEffect(() => {
    if (!checkId) return;
    void awaitDecision(checkId);
    router.setParams({ verificationSessionId: undefined, status: undefined });
  }, [checkId]);
  return (
    <Screen title={t('settingsHome.verification')} onBack={() => goBackOr('/(app)/(me)/settings')}>
      <IdentityVerificationPanel />
    </Screen>
  );
}
