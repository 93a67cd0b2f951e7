import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '#/ui/Button';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState, ErrorState, LoadingState } from '#/ui/states';
import type { PageManageAccess } from '../manage-access';
import { SwitchToPagePrompt } from './SwitchToPagePrompt';

const goBack = () => goBackOr('/(app)/(feed)');

/** Shows a screen that manages a Page to members who act as that Page, and tells others why not. */
export function PageManageGate({
  access,
  children,
}: {
  access: PageManageAccess;
  children: ReactNode;
}) {
  const { t } = useTranslation(['pages', 'common']);
  if (access.status === 'granted') return children;
  if (access.status === 'switch') {
    const { status, ...page } = access;
    return <SwitchToPagePrompt {...page} />;
  }
  if (access.status === 'denied') {
    return (
      <Screen>
        <EmptyState icon="lock-closed-outline" title={t('manage.notPermitted')}>
          <Button kind="ghost" title={t('common:back')} onPress={goBack} />
        </EmptyState>
      </Screen>
    );
  }
  return (
    <Screen onBack={goBack}>
      {access.status === 'failed' ? (
        <ErrorState error={access.error} onRetry={access.retry} />
      ) : (
        <LoadingState />
      )}
    </Screen>
  );
}
