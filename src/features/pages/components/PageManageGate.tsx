import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '#/ui/Button';
import { goBackOr } from '#/ui/navigation';
import { Screen, type ScreenProps } from '#/ui/Screen';
import { EmptyState, ErrorState, LoadingState } from '#/ui/states';
import type { PageManageAccess } from '../manage-access';
import { SwitchToPagePrompt } from './SwitchToPagePrompt';

const goBack = () => goBackOr('/(app)/(feed)');

/** Shows a screen that manages a Page to members who act as that Page, and tells others why not. */
export function PageManageGate({
  access,
  bar,
  children,
}: {
  access: PageManageAccess;
  /** The top bar of a screen that has it for everybody. */
  bar?: Pick<ScreenProps, 'title' | 'onBack'>;
  children: ReactNode;
}) {
  const { t } = useTranslation(['pages', 'common']);
  if (access.status === 'granted') return children;
  if (access.status === 'switch') {
    const { status, ...page } = access;
    return <SwitchToPagePrompt {...page} bar={bar} />;
  }
  if (access.status === 'denied') {
    return (
      <Screen {...bar}>
        <EmptyState icon="lock-closed-outline" title={t('manage.notPermitted')}>
          {!bar && <Button kind="ghost" title={t('common:back')} onPress={goBack} />}
        </EmptyState>
      </Screen>
    );
  }
  return (
    <Screen onBack={goBack} {...bar}>
      {access.status === 'failed' ? (
        <ErrorState error={access.error} onRetry={access.retry} />
      ) : (
        <LoadingState />
      )}
    </Screen>
  );
}
