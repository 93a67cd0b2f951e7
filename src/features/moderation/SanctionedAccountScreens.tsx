import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { allowBlockedScreenExit, useBlockBackNavigation } from '#/core/block-back';
import { useAccountId, useSessionStore } from '#/core/session';
import { AuthScreen } from '#/features/auth/components/AuthScreen';
import { pendingDeletionQuery } from '#/features/settings/account/deletion';
import { PendingDeletion } from '#/features/settings/account/PendingDeletion';
import { Button } from '#/ui/Button';
import { Txt } from '#/ui/Txt';
import { ClosingSanction } from './ClosingSanction';

export const SuspendedAccountScreen = () => <SanctionedAccount kind="suspended" />;
export const AccountDeletedScreen = () => <SanctionedAccount kind="accountDeleted" />;

/** Stands before the whole app: an appeal or signing out are the ways on. */
function SanctionedAccount({ kind }: { kind: 'suspended' | 'accountDeleted' }) {
  const { t } = useTranslation(['auth', 'common']);
  const accountId = useAccountId();
  const { data: requestedAt } = useQuery({
    ...pendingDeletionQuery(accountId ?? ''),
    enabled: !!accountId,
  });
  const [isLeaving, setLeaving] = useState(false);
  useBlockBackNavigation();

  async function leave() {
    setLeaving(true);
    await useSessionStore.getState().signOut();
    allowBlockedScreenExit();
    router.replace('/(auth)/signin');
  }

  return (
    <AuthScreen icon="alert-circle-outline" tone="danger" title={t(`${kind}.title`)}>
      <Txt color="textSecondary" center>
        {t(`${kind}.explanation`)}
      </Txt>
      {accountId && (
        <ClosingSanction
          of={{ account_id: accountId }}
          type={kind === 'suspended' ? 'SUSPEND' : 'DELETE'}
          untilText={kind === 'suspended' ? (date) => t('suspended.until', { date }) : undefined}
          appealTitle={t(`${kind}.appealButton`)}
        />
      )}
      {kind === 'suspended' && requestedAt && <PendingDeletion requestedAt={requestedAt} />}
      <Button
        kind="secondary"
        title={isLeaving ? t('common:loading') : t(`${kind}.signOutButton`)}
        disabled={isLeaving}
        onPress={leave}
      />
    </AuthScreen>
  );
}
