/*
 * Lays out a Page that has already been read: header, actions, posts and the floating buttons
 * around them. Separate queries bring counts, hidden state, membership and posts, so each part
 * fills in on its own. Membership decides most of the rest: undefined means not known, null means
 * a visitor, and a value means somebody of the team. Blocking the Page replaces the whole screen
 * with a notice.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useFocusEffect, useIsFocused } from 'expo-router';
import { useCallback, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { queryClient } from '#/core/query';
import { buildPageShareUrl, shareLink } from '#/core/share-links';
import { authorPostsQuery } from '#/features/profiles/author-posts';
import { PostsSection } from '#/features/profiles/components/PostsSection';
import { ProfileFrame } from '#/features/profiles/components/ProfileFrame';
import { VisitorMenu } from '#/features/profiles/components/VisitorMenu';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { Loaded, QueryError } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RoundButton } from '#/ui/RoundButton';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, spacing } from '#/ui/tokens';
import { SwitchToPagePrompt } from '../components/SwitchToPagePrompt';
import { pageMembershipQuery } from '../manage-access';
import { type Page, pageCountsQuery, pageIsHiddenQuery, recordPageView } from '../page';
import { PageActions } from './PageActions';
import { PageHeader } from './PageHeader';

/**
 * Falls back to the feed when there is nothing to go back to, as after opening a shared link;
 * PageDetailScreen uses it as well.
 */
export const leavePage = () => goBackOr('/(app)/(feed)');

/** A Page that was read, for a visitor or somebody of its team. */
export function PageDetail({ page, actor }: { page: Page; actor: ActiveActor }) {
  const { t } = useTranslation(['pages', 'common']);
  const { id } = page;
  // Cached changes do not redraw this screen while another one covers it; the queries subscribe
  // again on focus.
  const subscribed = useIsFocused();
  const counts = useQuery({ ...pageCountsQuery(id), subscribed });
  // Counts as not hidden until the answer is there, so the header shows no warning too early.
  const isHidden = useQuery({ ...pageIsHiddenQuery(id), subscribed }).data ?? false;
  // Asked for the account, not the acting identity: a member stays a member while acting as
  // another Page.
  const membership = useQuery({ ...pageMembershipQuery(actor.accountId, id), subscribed });
  const posts = useQuery({ ...authorPostsQuery({ authorPageId: id }), subscribed });
  // Kept in this component only, so the notice lasts as long as this screen stays mounted.
  const [isBlocked, setBlocked] = useState(false);
  // An effect event reads the latest id and actor without being a dependency. The callback below
  // can therefore stay the same, and a visit is recorded on each focus, not again whenever the
  // actor changes.
  const tellVisit = useEffectEvent(() => void recordPageView(id, 'PAGE', actor));
  useFocusEffect(useCallback(() => tellVisit(), []));

  // Must stay below the hooks, which have to run in the same order on every render.
  if (isBlocked) {
    return (
      <Screen>
        <EmptyState icon="ban-outline" title={t('publicPage.blockedNotice')}>
          <Button kind="ghost" title={t('common:back')} onPress={leavePage} />
        </EmptyState>
      </Screen>
    );
  }
  // False also while membership is unknown, so code that must tell a visitor from "not yet known"
  // looks at membership.data itself.
  const isMember = Boolean(membership.data);
  // Example: a member of Pages A and B who acts as B and looks at A has isMember true and isActing
  // false.
  const isActing = isMember && actorPageId(actor) === id;
  const share = () =>
    void shareLink(
      buildPageShareUrl(page.handle),
      t('common:share.pageMessage', { name: page.name }),
    );
  // The short key matches every query whose key starts with 'page' and this id. Without
  // throwOnError a failed refetch would still resolve, and ProfileFrame could not learn that the
  // refresh failed.
  const refresh = () =>
    Promise.all(
      [['page', id], authorPostsQuery({ authorPageId: id }).queryKey].map((queryKey) =>
        queryClient.refetchQueries({ queryKey }, { throwOnError: true }),
      ),
    );
  // The membership error takes the place of the buttons only when there is no earlier answer;
  // after a failed refetch the known membership still counts.
  return (
    <ProfileFrame
      onBack={leavePage}
      onRefresh={refresh}
      floating={
        <>
          {isActing && <SavedButton pageId={id} />}
          {/* Whether it is for this reader shows once the membership is known. */}
          {membership.data === null && (
            <VisitorMenu
              target={{ authorPageId: id }}
              actor={actor}
              actions={[
                {
                  label: t('common:share.buttonLabel'),
                  icon: 'share-social-outline',
                  onPress: share,
                },
              ]}
              onBlocked={() => setBlocked(true)}
            />
          )}
          {isMember && <PostButton page={page} isActing={isActing} />}
        </>
      }
    >
      <PageHeader page={page} counts={counts.data} isHidden={isHidden} isActing={isActing} />
      <View style={styles.content}>
        {membership.data === undefined && membership.error ? (
          <QueryError query={membership} />
        ) : (
          <PageActions
            page={page}
            actor={actor}
            isMember={membership.data === undefined ? undefined : isMember}
            isActing={isActing}
          />
        )}
        <Txt heading={2} weight="semibold">
          {t('publicPage.postsSectionTitle')}
        </Txt>
        <Loaded query={posts}>
          {(shown) => (
            <PostsSection
              posts={shown}
              label={t('publicPage.postsSectionTitle')}
              emptyText={t('publicPage.emptyPosts')}
            />
          )}
        </Loaded>
      </View>
    </ProfileFrame>
  );
}

/**
 * Drawn only for a member acting as this Page, and opens the saved list with the id of that Page.
 */
function SavedButton({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  return (
    <RoundButton
      icon="heart-outline"
      label={t('myProfile.savedButton')}
      onPress={() => router.push({ pathname: '/(app)/(me)/saved', params: { pageId } })}
      style={{ top: 0, right: spacing.md }}
    />
  );
}

/**
 * The route carries no Page id, so the right identity has to be active before this runs.
 */
const compose = () => router.push('/(app)/(create)/post');

/** Opens the composer, which writes as the acting identity: a member who acts as another one switches first. */
function PostButton({ page, isActing }: { page: Page; isActing: boolean }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  // Opens the switch prompt for a member who acts as another identity; once switched, the prompt
  // goes on to the same composer as a direct press.
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <RoundButton
        icon="add"
        label={t('publicPage.postAsPageButton')}
        onPress={isActing ? compose : () => setAsking(true)}
        style={[styles.post, { backgroundColor: colors.primary }]}
      />
      <CenteredCard
        visible={isAsking}
        onClose={() => setAsking(false)}
        label={t('switchToManage.title')}
      >
        <SwitchToPagePrompt
          bare
          pageId={page.id}
          pageName={page.name}
          pageAvatarUrl={page.avatar_url}
          onSwitched={compose}
        />
      </CenteredCard>
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.md, paddingHorizontal: spacing.md, paddingTop: spacing.md },
  post: {
    right: spacing.md,
    bottom: 0,
    width: minTouchTarget + spacing.md,
    height: minTouchTarget + spacing.md,
  },
});
