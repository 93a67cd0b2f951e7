/*
 * Shows a paged list of whom one identity follows. The route may name a Page; without one, the
 * active actor decides, and the resulting reference becomes the filter of the query that the list
 * reads.
 */
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { FollowList, leaveFollows } from './FollowList';
import { followingQuery } from './follows';

/** Whom a Page follows; whom the acting identity follows, when none is named. */
export function FollowingScreen() {
  const { t } = useTranslation('pages');
  const { pageId } = useLocalSearchParams<{ pageId?: string }>();
  const followerOf = (actor: ActiveActor) => {
    // An empty pageId counts as unnamed, which ?? would let through. An actor without a Page id
    // falls back to its account.
    const page = pageId || actorPageId(actor);
    return page ? { authorPageId: page } : { authorAccountId: actor.accountId };
  };
  return (
    <Screen title={t('following.title')} onBack={() => leaveFollows(pageId)} scrollable={false}>
      <ForActor>
        {(actor) => (
          <FollowList
            key={pageId}
            query={followingQuery(followerOf(actor))}
            empty={<EmptyState icon="people-outline" title={t('following.empty')} />}
          />
        )}
      </ForActor>
    </Screen>
  );
}
