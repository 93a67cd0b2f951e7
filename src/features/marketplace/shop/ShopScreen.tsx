/*
 * Decides what a visitor to a shop's address gets: the shop, a notice that it is closed, a Page
 * that sells nothing, or a not-found message. Four reads start together, and the choice waits for
 * the Page, the membership and the closed state, so no wrong variant flashes up first.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { pageRoute } from '#/core/author-route';
import { ForActor } from '#/core/ForActor';
import { isId } from '#/core/ids';
import { pageMembershipQuery } from '#/features/pages/manage-access';
import { pageIsClosedQuery, pageQuery } from '#/features/pages/page';
import { pageHasShopFeatures } from '#/features/pages/page-categories';
import { pageSettingsQuery } from '#/features/pages/page-settings';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { goBackOr, MoveOn } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { ShopHome } from './ShopHome';

const leaveShop = () => goBackOr('/(app)/(feed)');

/** What a Page sells. */
export function ShopScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // The key makes another shop's id start afresh, so the tab chosen in one shop does not carry
  // over to the next.
  return <ForActor key={id}>{(actor) => <Shop pageId={id} actor={actor} />}</ForActor>;
}

function Shop({ pageId, actor }: { pageId: string; actor: ActiveActor }) {
  const { t } = useTranslation(['beauty', 'pages', 'common']);
  // A malformed id keeps all four reads from starting and leads straight to the not-found message.
  const enabled = isId(pageId);
  const subscribed = useIsFocused();
  const page = useQuery({ ...pageQuery(pageId), enabled, subscribed });
  const isClosed = useQuery({ ...pageIsClosedQuery(pageId), enabled, subscribed });
  const membership = useQuery({
    ...pageMembershipQuery(actor.accountId, pageId),
    enabled,
    subscribed,
  });
  // It would change its colours before the eyes.
  const settings = useQuery({ ...pageSettingsQuery(pageId), enabled, subscribed });
  // Undefined means no answer yet, while null is an answer, such as no membership.
  const reads = [page, membership, isClosed];
  // Settings need only have finished, not succeeded: if they fail, the shop still opens in the
  // theme's colour.
  if (page.data && reads.every(({ data }) => data !== undefined) && !settings.isPending) {
    const { name, category } = page.data;
    // Members still get into a closed shop; everyone else is moved on to the notice.
    if (isClosed.data && !membership.data) {
      const params = { pageId, pageName: name };
      return <MoveOn href={{ pathname: '/(app)/(modals)/shop-suspended', params }} />;
    }
    if (pageHasShopFeatures(category)) {
      return (
        <ShopHome page={page.data} role={membership.data?.role} actor={actor} onBack={leaveShop} />
      );
    }
    return (
      <Screen onBack={leaveShop}>
        <EmptyState icon="storefront-outline" heading={1} title={t('shopHome.notAvailable')}>
          <Button
            kind="secondary"
            title={t('shopHome.backToPageLink')}
            onPress={() => router.push(pageRoute(pageId))}
          />
        </EmptyState>
      </Screen>
    );
  }
  // A missing Page is reported at once, without waiting for the other reads. Otherwise the first
  // unanswered read supplies the loading or error state, and settings do so when the other three
  // have answered.
  const isMissing = !enabled || page.data === null;
  return (
    <Screen onBack={leaveShop}>
      {isMissing ? (
        <EmptyState icon="storefront-outline" heading={1} title={t('pages:publicPage.notFound')} />
      ) : (
        <Loaded<unknown> query={reads.find(({ data }) => data === undefined) ?? settings}>
          {() => null}
        </Loaded>
      )}
    </Screen>
  );
}
