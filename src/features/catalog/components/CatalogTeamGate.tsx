import { useQuery } from '@tanstack/react-query';
import { type Href, useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { isActingAsPage, useIdentityStore } from '#/core/actor';
import { useAccountId } from '#/core/session';
import { SwitchToPagePrompt } from '#/features/pages/components/SwitchToPagePrompt';
import { isCatalogTeam, pageMembershipQuery } from '#/features/pages/manage-access';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';

/** Shows what changes a Page's catalog to its owner, admins and editors alone. */
export function CatalogTeamGate({
  pageId,
  parent,
  refusal,
  asPage = false,
  children,
}: {
  pageId: string;
  parent: Href;
  /** The text for everybody else. */
  refusal?: string;
  /** Also require that they act as the Page; if not, ask them to switch. */
  asPage?: boolean;
  children: ReactNode;
}) {
  const { t } = useTranslation(['beauty', 'common']);
  const accountId = useAccountId();
  const identity = useIdentityStore((state) => state.active);
  const query = useQuery({
    ...pageMembershipQuery(accountId ?? '', pageId),
    enabled: Boolean(accountId),
    subscribed: useIsFocused(),
  });
  const goBack = () => goBackOr(parent);
  if (isCatalogTeam(query.data?.role)) {
    if (!asPage || isActingAsPage(identity, pageId)) return children;
    const { name = '', avatar_url = null } = query.data?.pages ?? {};
    return <SwitchToPagePrompt pageId={pageId} pageName={name} pageAvatarUrl={avatar_url} />;
  }
  return (
    <Screen onBack={query.data === undefined ? goBack : undefined}>
      <Loaded query={query}>
        {() => (
          <EmptyState icon="lock-closed-outline" title={refusal ?? t('addProduct.notPermitted')}>
            <Button kind="ghost" title={t('common:back')} onPress={goBack} />
          </EmptyState>
        )}
      </Loaded>
    </Screen>
  );
}
