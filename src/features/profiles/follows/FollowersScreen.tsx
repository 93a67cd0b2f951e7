/*
 * Shows who follows a Page or the signed-in account, depending on whether the route names a Page.
 * An account's own list is shown directly, while a Page's list first waits for the visitor's
 * membership and the Page's settings, which decide whether it may be seen. Both ways end in
 * Followers inside the same Frame, which gives the title and the way back.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { useAccountId } from '#/core/session';
import { pageMembershipQuery } from '#/features/pages/manage-access';
import { pageSettingsQuery } from '#/features/pages/page-settings';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { FollowList, leaveFollows } from './FollowList';
import { followersQuery } from './follows';

/** The followers of a Page; of the signed-in account, when none is named. */
export function FollowersScreen() {
  const { pageId } = useLocalSearchParams<{ pageId?: string }>();
  const accountId = useAccountId();
  if (!accountId) return null;
  // The key mounts everything anew when the route changes to another Page, so nothing that was
  // kept for one shows up under the next.
  if (pageId) return <PageFollowers key={pageId} pageId={pageId} accountId={accountId} />;
  return (
    <Frame>
      <Followers of={{ authorAccountId: accountId }} />
    </Frame>
  );
}

function PageFollowers({ pageId, accountId }: { pageId: string; accountId: string }) {
  const { t } = useTranslation('pages');
  // Both reads start at once, although the Loaded wrappers below are nested. The settings don't
  // wait for the membership.
  const membership = useQuery(pageMembershipQuery(accountId, pageId));
  const settings = useQuery(pageSettingsQuery(pageId));
  // This is false while the membership is still being read, so the link to the statistics appears
  // only once it is confirmed. The list sits inside the membership's Loaded, so a member isn't
  // told for a moment that it is restricted. With TEAM_ONLY, a member gets the list and anybody
  // else the lock.
  const isMember = Boolean(membership.data);
  return (
    <Frame
      pageId={pageId}
      trailing={
        isMember ? (
          <Button
            compact
            kind="ghost"
            role="link"
            title={`${t('pageStats.linkLabel')}…`}
            style={{ marginHorizontal: 0 }}
            onPress={() =>
              router.push({ pathname: '/(app)/page/[id]/stats', params: { id: pageId } })
            }
          />
        ) : undefined
      }
    >
      <Loaded query={membership}>
        {() => (
          <Loaded query={settings}>
            {(known) =>
              // The database still shows followers their own row, which would look like the whole list.
              !isMember && known?.followers_visibility === 'TEAM_ONLY' ? (
                <EmptyState icon="lock-closed-outline" title={t('followers.restricted')} />
              ) : (
                <Followers of={{ authorPageId: pageId }} />
              )
            }
          </Loaded>
        )}
      </Loaded>
    </Frame>
  );
}

function Followers({ of }: { of: Parameters<typeof followersQuery>[0] }) {
  const { t } = useTranslation('pages');
  return (
    <FollowList
      query={followersQuery(of)}
      empty={<EmptyState icon="people-outline" title={t('followers.empty')} />}
    />
  );
}

/**
 * Scrolling is turned off because the list inside does its own, and it loads more pages as it
 * goes. Without a pageId, the way back falls to the person's own profile.
 */
function Frame({
  pageId,
  trailing,
  children,
}: {
  pageId?: string;
  trailing?: React.ReactNode;
  children: React.ReactNode;
}) {
  const { t } = useTranslation('pages');
  return (
    <Screen
      title={t('followers.title')}
      onBack={() => leaveFollows(pageId)}
      trailing={trailing}
      scrollable={false}
    >
      {children}
    </Screen>
  );
}
