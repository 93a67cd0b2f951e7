/*
 * Shows the verification panel, and is also where the identity service returns people after a
 * check. A finished check starts `awaitDecision`; then a Page is sent on to its own verification
 * screen, while a person stays here.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { actorPageId, useActiveActor } from '#/core/actor';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { IdentityVerificationPanel } from './IdentityVerificationPanel';
import { awaitDecision } from './verification';

/** How the identity service's page says that somebody went through all of it. */
const DONE = ['Approved', 'Declined', 'In Review'];

export function AccountVerificationScreen() {
  const { t } = useTranslation('pages');
  const back = useLocalSearchParams<{ verificationSessionId?: string; status?: string }>();
  // With another status, or none, this is undefined and the effect does nothing.
  const checkId = DONE.includes(back.status ?? '') ? back.verificationSessionId : undefined;
  const pageId = actorPageId(useActiveActor());
  useEffect(() => {
    if (!checkId) return;
    void awaitDecision(checkId);
    // The service leads here from the check of a Page, too.
    if (pageId) {
      router.replace({ pathname: '/(app)/page/[id]/verification', params: { id: pageId } });
    } else {
      // Clearing the parameters makes `checkId` undefined, so the effect's next run stops at its
      // first line and the same return isn't handled again.
      router.setParams({ verificationSessionId: undefined, status: undefined });
    }
  }, [checkId, pageId]);
  return (
    <Screen title={t('settingsHome.verification')} onBack={() => goBackOr('/(app)/(me)/settings')}>
      <IdentityVerificationPanel />
    </Screen>
  );
}
