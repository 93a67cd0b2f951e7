/*
 * Puts a whole shop on one screen: hero, reviews and tabs as the header of a list whose rows are
 * tiles of products or ranges. Whether the viewer manages the shop is settled once at the top, and
 * that choice decides between manager tools and cart throughout. The open tab lives here, while
 * search, filters and both lists come from `useShopLists`; the same `lists` object goes to the
 * search field, the list head and the empty state, so they agree on what is shown.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useFocusEffect, useIsFocused } from 'expo-router';
import { useCallback, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { pageRoute } from '#/core/author-route';
import { buildShopShareUrl, shareLink } from '#/core/share-links';
import { TileSkeletons } from '#/features/catalog/components/TileSkeletons';
import type { ProductCardRow } from '#/features/catalog/product-cards';
import type { ShopRange } from '#/features/catalog/ranges/ranges';
import { inRows, useTileGrid } from '#/features/catalog/use-tile-grid';
import { isCatalogTeam, type PageMemberRole } from '#/features/pages/manage-access';
import { type Page, recordPageView } from '#/features/pages/page';
import { pageSettingsQuery } from '#/features/pages/page-settings';
import { Avatar } from '#/ui/Avatar';
import { IconButton } from '#/ui/IconButton';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { SectionTabs } from '#/ui/SectionTabs';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { CartButton } from '../CartButton';
import { EmptyShopList } from './EmptyShopList';
import { AddProductButton, ManagerTools } from './ManagerTools';
import { ReviewsRow } from './ReviewsRow';
import { PageBadges, ShopHero } from './ShopHero';
import { ShopListHead } from './ShopListHead';
import { ShopSearch } from './ShopSearch';
import { ShopTile } from './ShopTile';
import { type ShopTab, useShopLists } from './use-shop-lists';

/** A shop for its visitors, or for the team that acts as it. */
export function ShopHome({
  page,
  role,
  actor,
  onBack,
}: {
  page: Page;
  role?: PageMemberRole;
  actor: ActiveActor;
  onBack: () => void;
}) {
  const { id } = page;
  const { t } = useTranslation('beauty');
  const colors = useColors();
  const { columns, tile } = useTileGrid();
  // Both halves are needed. A team member who acts as another identity sees the shop as a visitor
  // does, and so does someone acting as the Page without a catalog role.
  const isManager = actorPageId(actor) === id && isCatalogTeam(role);
  // Null tells the tiles that nobody is buying; managers get no cart button either.
  const buyer = isManager ? null : actor;

  // Shared by the search field, the list, its head and its empty state, so switching tabs changes
  // all of them in one render.
  const [tab, setTab] = useState<ShopTab>('products');
  const lists = useShopLists(id);
  const settings = useQuery({ ...pageSettingsQuery(id), subscribed: useIsFocused() }).data;
  // The theme's colour stands in while settings are loading and for shops that chose none.
  const color = settings?.boutique_primary_color ?? colors.primary;

  // An effect event reads the current `id` and `actor` without being a dependency. The callback
  // below can so keep an empty list and stay the same function; otherwise a new `actor` object
  // would run the focus effect again and report another visit.
  const tellVisit = useEffectEvent(() => void recordPageView(id, 'SHOP', actor));
  // Runs on each focus and not just on mount, so coming back from a product reports the shop
  // again.
  useFocusEffect(useCallback(() => tellVisit(), []));

  // In `lists.search`, null means the field is closed and an empty string means it is open with
  // nothing typed, so tests compare with null and not by truthiness. The list works on rows: at
  // two columns, five items make three rows, the last with one tile. A row is keyed by its first
  // item, which relies on no row being empty. The cart and add buttons stand outside Screen, so
  // they do not scroll with the list.
  return (
    <View style={styles.fill}>
      <Screen
        title={page.name}
        onBack={onBack}
        scrollable={false}
        picture={
          <View aria-hidden>
            <Avatar uri={page.avatar_url} name={page.name} seed={id} size={28} />
          </View>
        }
        badge={<PageBadges page={page} />}
        onPressTitle={() => router.push(pageRoute(id))}
        trailing={
          <ShopButtons
            page={page}
            isSearchOpen={lists.search !== null}
            onSearch={(open) => lists.setSearch(open ? '' : null)}
          />
        }
      >
        {lists.search !== null && <ShopSearch tab={tab} lists={lists} />}
        <PagedList
          query={lists[tab].query}
          items={inRows<ProductCardRow | ShopRange>(lists[tab].items, columns)}
          keyOf={(row) => row[0]!.id}
          kindOf={() => tab}
          header={
            <View style={styles.header}>
              <ShopHero page={page} settings={settings} color={color} />
              {isManager && <ManagerTools pageId={id} color={color} />}
              <ReviewsRow pageId={id} />
              {!lists.isEmpty && (
                <SectionTabs<ShopTab>
                  activeKey={tab}
                  onChange={setTab}
                  tabs={[
                    { key: 'products', label: t('shopHome.productsTab') },
                    { key: 'ranges', label: t('shopHome.rangesTab') },
                  ]}
                />
              )}
              <ShopListHead tab={tab} lists={lists} buyer={buyer} color={color} />
            </View>
          }
          empty={<EmptyShopList tab={tab} lists={lists} pageId={id} isManager={isManager} />}
          loading={<TileSkeletons />}
          renderItem={(row) => (
            <View style={styles.row}>
              {row.map((item) => (
                <ShopTile key={item.id} item={item} width={tile} buyer={buyer} />
              ))}
            </View>
          )}
          // The floating button does not cover the last row.
          bottomRoom={ROOM}
        />
      </Screen>
      {!isManager && <CartButton actor={actor} shopId={id} bottom={spacing.lg} />}
      {isManager && lists.hasProducts && <AddProductButton pageId={id} />}
    </View>
  );
}

/**
 * `onSearch` receives the state wanted next, not the present one. Closing sets the search back to
 * null, which also discards the typed text.
 */
function ShopButtons({
  page: { name, handle },
  isSearchOpen,
  onSearch,
}: {
  page: Page;
  isSearchOpen: boolean;
  onSearch: (open: boolean) => void;
}) {
  const { t } = useTranslation(['beauty', 'common']);
  return (
    <View style={styles.buttons}>
      <IconButton
        icon="share-social-outline"
        label={t('common:share.buttonLabel')}
        onPress={() =>
          shareLink(buildShopShareUrl(handle), t('common:share.shopMessage', { name }))
        }
      />
      <IconButton
        icon={isSearchOpen ? 'close' : 'search'}
        label={t('shopHome.searchButtonLabel')}
        aria-expanded={isSearchOpen}
        onPress={() => onSearch(!isSearchOpen)}
      />
    </View>
  );
}

/**
 * Has to stay larger than the floating button together with its distance from the bottom edge.
 */
const ROOM = 112;

/**
 * Rows carry their spacing as bottom padding, equal to the gap between tiles, so the grid is
 * spaced evenly both ways.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  buttons: { flexDirection: 'row' },
  header: { gap: spacing.md, paddingVertical: spacing.md },
  row: { flexDirection: 'row', gap: spacing.sm, paddingBottom: spacing.sm },
});
