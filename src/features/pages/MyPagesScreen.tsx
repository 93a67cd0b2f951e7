import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { VerifiedBadge } from '#/ui/badges';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { managedPagesQuery } from './managed-pages';
import { roleText } from './roles';
import { invitationsQuery } from './team/invitations';

/** The Pages in which a person works. */
export function MyPagesScreen() {
  const { t } = useTranslation('pages');
  const accountId = useAccountId();
  return (
    <Screen
      title={t('myPages.title')}
      onBack={() => goBackOr('/(app)/(me)/profile')}
      trailing={
        <Button
          compact
          kind="ghost"
          title={t('myPages.createButtonText')}
          aria-label={t('switchProfile.createPageButton')}
          onPress={() => router.push('/(app)/(create)/page/category')}
          style={{ marginHorizontal: 0 }}
        />
      }
    >
      {accountId && <Pages accountId={accountId} />}
    </Screen>
  );
}

function Pages({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const subscribed = useIsFocused();
  const query = useQuery({ ...managedPagesQuery(accountId), subscribed });
  const { data: invitations = [] } = useQuery({ ...invitationsQuery(accountId), subscribed });
  return (
    <>
      {invitations.length > 0 && (
        <Button
          kind="secondary"
          icon="mail-open-outline"
          title={t('pageInvites.pendingCount', { count: invitations.length })}
          onPress={() => router.push('/(app)/(me)/page-invites')}
        />
      )}
      <Loaded query={query}>
        {(pages) =>
          pages.length === 0 ? (
            <EmptyState icon="storefront-outline" title={t('myPages.empty')} />
          ) : (
            <View>
              {pages.map(({ id, name, handle, role, avatar_url, verification_status }) => (
                <ListRow
                  key={id}
                  title={name}
                  subtitle={`@${handle} — ${t(roleText(role))}`}
                  avatar={{ name, uri: avatar_url, seed: id }}
                  badge={verification_status === 'VERIFIED' && <VerifiedBadge />}
                  onPress={() => router.push(pageRoute(id))}
                />
              ))}
            </View>
          )
        }
      </Loaded>
    </>
  );
}
