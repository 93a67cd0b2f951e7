/*
 * Draws the action row of a Page and works out which buttons the reader gets from membership and
 * from the identity acting. PageActions takes the follow state from useFollow, then hands over to
 * TeamButtons for a member or MessageButton for anybody else. Follows and conversations are made
 * in the name of the actor, not simply of the account. The shop button stands apart from the row
 * and depends on the category alone.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useNavigation } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { queryClient } from '#/core/query';
import { startPageConversation } from '#/features/messaging/start';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { minTouchTarget, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { isFollowingQuery, type Page, setFollowing } from '../page';
import { pageHasRtInsights, pageHasShopFeatures } from '../page-categories';

/** The buttons under a Page's head: for visitors to follow and write, for its team to manage it. */
export function PageActions({
  page,
  actor,
  isMember,
  isActing,
}: {
  page: Page;
  actor: ActiveActor;
  /** Until it is known, the place of the buttons stays free: what is below must not jump. */
  isMember: boolean | undefined;
  /**
   * True for a member who acts as this very Page; a member acting as another Page or as themselves
   * has false here.
   */
  isActing: boolean;
}) {
  const { t } = useTranslation('pages');
  const { id, category } = page;
  const params = { id };
  // Runs for members too, even when no follow button is drawn, since a hook cannot be called
  // conditionally.
  const { isFollowing, toggle } = useFollow(id, actor);
  // Members follow as another Page of theirs, but not as themselves.
  const mayFollow = !isMember || (actor.kind === 'PAGE' && !isActing);
  // An unknown membership would pass the mayFollow test, so the check against undefined around the
  // buttons is what keeps them back.
  return (
    <>
      <View style={styles.row}>
        {isMember !== undefined && (
          <>
            {mayFollow && (
              <Button
                compact
                kind={isFollowing ? 'secondary' : 'primary'}
                title={t(isFollowing ? 'publicPage.unfollowButton' : 'publicPage.followButton')}
                busy={toggle.busy}
                onPress={() => toggle.run()}
                style={styles.button}
              />
            )}
            {isMember ? <TeamButtons page={page} /> : <MessageButton pageId={id} actor={actor} />}
          </>
        )}
      </View>
      <ErrorTooltip message={toggle.error} />
      {pageHasShopFeatures(category) && (
        <Button
          icon="storefront-outline"
          title={t('publicPage.shopButton')}
          onPress={() => router.push({ pathname: '/(app)/(marketplace)/shop/[id]', params })}
        />
      )}
    </>
  );
}

function TeamButtons({ page }: { page: Page }) {
  const { t } = useTranslation(['pages', 'billing']);
  const { id } = page;
  // Shared by the manage routes, which read id; the subscription route takes the same value under
  // the name pageId.
  const params = { id };
  return (
    <>
      <Button
        compact
        title={t('publicPage.manageButton')}
        onPress={() => router.push({ pathname: '/(app)/page/[id]/manage', params })}
        style={styles.button}
      />
      <Button
        compact
        kind="secondary"
        title={t('manage.followCodeRow')}
        onPress={() => router.push({ pathname: '/(app)/page/[id]/manage/follow-code', params })}
        style={styles.button}
      />
      {pageHasRtInsights(page.category, page.subscription_tier) && (
        <Button
          compact
          kind="secondary"
          title={t('manage.rtInsightsButton')}
          onPress={() => router.push({ pathname: '/(app)/page/[id]/manage/rt-insights', params })}
          style={styles.button}
        />
      )}
      <Button
        compact
        kind="secondary"
        title={t('billing:subscription.topBarTitle')}
        onPress={() =>
          router.push({ pathname: '/(app)/(billing)/subscription', params: { pageId: id } })
        }
        style={styles.button}
      />
    </>
  );
}

function useFollow(pageId: string, actor: ActiveActor) {
  // One query object serves both the subscription and the fetch on press, so both use the same
  // cache entry.
  const query = isFollowingQuery(actor, pageId);
  const { data: isFollowing } = useQuery({ ...query, subscribed: useIsFocused() });
  const toggle = useAction(
    async () => {
      // With a known state the press flips it: true sends false, so a followed Page is unfollowed.
      if (isFollowing !== undefined) return setFollowing(actor, pageId, !isFollowing);
      // Pressed before it was known, or after it could not be read: "follow" is what the button says.
      if (!(await queryClient.fetchQuery(query))) await setFollowing(actor, pageId, true);
    },
    { settles: true },
  );
  // While unknown, isFollowing stays undefined and the button reads as "follow"; the fetch above
  // keeps such a press from ever unfollowing a Page already followed.
  return { isFollowing, toggle };
}

function MessageButton({ pageId, actor }: { pageId: string; actor: ActiveActor }) {
  const { t } = useTranslation('pages');
  const navigation = useNavigation();
  const write = useAction(
    async () => {
      const id = await startPageConversation(pageId, actorPageId(actor));
      // Starting the conversation takes a while; a reader who has left this screen meanwhile is
      // not pulled into the chat.
      if (navigation.isFocused())
        router.push({ pathname: '/(app)/(messages)/[id]', params: { id } });
    },
    { toast: true },
  );
  return (
    <Button
      compact
      kind="secondary"
      title={t('publicPage.messageButton')}
      busy={write.busy}
      onPress={() => write.run()}
      style={styles.button}
    />
  );
}

/**
 * The minimum height holds the row's place while it is empty; growing buttons share out the width
 * of each wrapped line.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, minHeight: minTouchTarget },
  button: { flexGrow: 1 },
});
