import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { router, useFocusEffect, useIsFocused } from 'expo-router';
import { useCallback, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { pageRoute } from '#/core/author-route';
import { errorText } from '#/core/errors';
import { matchesSearch } from '#/core/search-text';
import { buildShopShareUrl, shareLink } from '#/core/share-links';
import { ProductCard } from '#/features/catalog/components/ProductCard';
import { TileSkeletons } from '#/features/catalog/components/TileSkeletons';
import { useProductLabels } from '#/features/catalog/labels';
import { FilterRow } from '#/features/catalog/manage/FilterRow';
import type { ProductCardRow } from '#/features/catalog/product-cards';
import { type ShopRange, shopRangesQuery } from '#/features/catalog/ranges/ranges';
import { catalogFacetsQuery, shopProductsQuery } from '#/features/catalog/shop-products';
import { inRows, useTileGrid } from '#/features/catalog/use-tile-grid';
import { isCatalogTeam, type PageMemberRole } from '#/features/pages/manage-access';
import { type Page, recordPageView } from '#/features/pages/page';
import { pageSettingsQuery } from '#/features/pages/page-settings';
import { Avatar } from '#/ui/Avatar';
import { IconButton } from '#/ui/IconButton';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { SearchField } from '#/ui/SearchField';
import { SectionTabs } from '#/ui/SectionTabs';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { showToast } from '#/ui/toast';
import { spacing } from '#/ui/tokens';
import { useSettled } from '#/ui/use-settled';
import { CartButton } from '../CartButton';
import { addAllToCart } from '../cart';
import { AddProductButton, ManagerTools, SetUpShop } from './ManagerTools';
import { RangeCard } from './RangeCard';
import { ReviewsRow } from './ReviewsRow';
import { PageBadges, ShopHero } from './ShopHero';
import { TileRail } from './TileRail';

const NEWEST = 6;
const RAIL_TILE = 140;
type Tab = 'products' | 'ranges';

const openProduct = (id: string) =>
  router.push({ pathname: '/(app)/produit/[id]', params: { id } });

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
  const { t } = useTranslation(['beauty', 'pages', 'common']);
  const colors = useColors();
  const labels = useProductLabels();
  const { columns, tile } = useTileGrid();
  const subscribed = useIsFocused();
  const isManager = actorPageId(actor) === id && isCatalogTeam(role);

  const [tab, setTab] = useState<Tab>('products');
  const [chosenCategory, setCategory] = useState<string | null>(null);
  const [search, setSearch] = useState<string | null>(null);
  const asked = useSettled((search ?? '').trim());

  const settings = useQuery({ ...pageSettingsQuery(id), subscribed }).data;
  const color = settings?.boutique_primary_color ?? colors.primary;
  const { data: facets } = useQuery({ ...catalogFacetsQuery(id), subscribed });
  // A filter ends with the last product that it stood for.
  const category = facets?.categories.includes(chosenCategory!) ? chosenCategory : null;
  const newest = useInfiniteQuery({ ...shopProductsQuery(id), subscribed });
  const query = useInfiniteQuery({
    ...shopProductsQuery(id, category || asked ? { search: asked, category } : {}),
    subscribed,
  });
  const ranges = useQuery({ ...shopRangesQuery(id), subscribed });

  const tellVisit = useEffectEvent(() => void recordPageView(id, 'SHOP', actor));
  useFocusEffect(useCallback(() => tellVisit(), []));

  const isFiltered = category !== null || asked !== '';
  const products = query.data?.pages.flatMap((one) => one.products) ?? [];
  const latest = newest.data?.pages[0];
  const total = query.data?.pages[0]?.total ?? 0;
  const hasProducts = (latest?.total ?? 0) > 0;
  const allRanges = ranges.data ?? [];
  const shownRanges = allRanges.filter(({ name }) => matchesSearch(asked, name));
  const isEmpty = latest !== undefined && !hasProducts && allRanges.length === 0;

  const add = (productIds: string[]) =>
    addAllToCart(actor, productIds).catch((error) => showToast(errorText(error), 'danger'));
  const productTile = (product: ProductCardRow, width: number) => (
    <ProductCard
      key={product.id}
      item={product}
      width={width}
      onPress={() => openProduct(product.id)}
      onAddToCart={isManager ? undefined : () => add([product.id])}
    />
  );
  const rangeTile = (range: ShopRange, width: number) => (
    <RangeCard
      key={range.id}
      range={range}
      width={width}
      onAddToCart={
        isManager || range.product_range_items.length === 0
          ? undefined
          : () => add(range.product_range_items.map((item) => item.product_id))
      }
    />
  );

  const header = (
    <View style={styles.header}>
      <ShopHero page={page} settings={settings} color={color} />
      {isManager && <ManagerTools pageId={id} color={color} />}
      <ReviewsRow pageId={id} />
      {!isEmpty && (
        <SectionTabs<Tab>
          activeKey={tab}
          onChange={setTab}
          tabs={[
            { key: 'products', label: t('shopHome.productsTab') },
            { key: 'ranges', label: t('shopHome.rangesTab') },
          ]}
        />
      )}
      {tab === 'products' ? (
        <>
          <FilterRow
            all={t('shopHome.allCategoriesChip')}
            values={facets?.categories ?? []}
            chosen={category}
            onChange={setCategory}
            labelOf={labels.category}
            fill={color}
          />
          {!isFiltered && latest && hasProducts && (
            <TileRail title={t('shopHome.newArrivalsTitle')}>
              {latest.products.slice(0, NEWEST).map((product) => productTile(product, RAIL_TILE))}
            </TileRail>
          )}
          {products.length > 0 && (
            <Txt heading={2} weight="semibold">
              {category ? labels.category(category) : t('shopHome.allProductsTitle')}
            </Txt>
          )}
        </>
      ) : (
        <>
          {!asked && allRanges.length > 0 && (
            <TileRail title={t('shopHome.newArrivalsTitle')}>
              {allRanges.slice(0, NEWEST).map((range) => rangeTile(range, RAIL_TILE))}
            </TileRail>
          )}
          {shownRanges.length > 0 && (
            <Txt heading={2} weight="semibold">
              {t('shopHome.allRangesTitle')}
            </Txt>
          )}
        </>
      )}
    </View>
  );

  let empty = <EmptyState icon="bag-outline" title={t('pages:publicPage.emptyProducts')} />;
  if (tab === 'ranges') {
    empty = <EmptyState icon="albums-outline" title={t('shopHome.rangesEmpty')} />;
    if (allRanges.length > 0) {
      empty = <EmptyState icon="search-outline" title={t('shopHome.rangesNoSearchResults')} />;
    }
  } else if (isFiltered && hasProducts) {
    empty = <EmptyState icon="search-outline" title={t('shopHome.noSearchResults')} />;
  } else if (isManager) {
    empty = <SetUpShop pageId={id} />;
  }

  const isSearchOpen = search !== null;
  const shownCount = tab === 'products' ? total : shownRanges.length;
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
          <View style={styles.buttons}>
            <IconButton
              icon="share-social-outline"
              label={t('common:share.buttonLabel')}
              onPress={() =>
                shareLink(
                  buildShopShareUrl(page.handle),
                  t('common:share.shopMessage', { name: page.name }),
                )
              }
            />
            <IconButton
              icon={isSearchOpen ? 'close' : 'search'}
              label={t('shopHome.searchButtonLabel')}
              aria-expanded={isSearchOpen}
              onPress={() => setSearch(isSearchOpen ? null : '')}
            />
          </View>
        }
      >
        {isSearchOpen && (
          <View style={styles.search}>
            <SearchField
              autoFocus
              value={search}
              onChange={setSearch}
              maxLength={60}
              placeholder={t(
                tab === 'products'
                  ? 'shopHome.searchPlaceholder'
                  : 'shopHome.rangesSearchPlaceholder',
              )}
            />
            <Txt size="sm" color="textSecondary" aria-live="polite">
              {t(
                tab === 'products'
                  ? 'shopHome.resultsCountProducts'
                  : 'shopHome.resultsCountRanges',
                { count: shownCount },
              )}
            </Txt>
          </View>
        )}
        <PagedList
          query={tab === 'products' ? query : ranges}
          items={inRows<ProductCardRow | ShopRange>(
            tab === 'products' ? products : shownRanges,
            columns,
          )}
          keyOf={(row) => row[0]!.id}
          kindOf={() => tab}
          header={header}
          empty={empty}
          loading={<TileSkeletons />}
          renderItem={(row) => (
            <View style={styles.row}>
              {row.map((item) =>
                'product_range_items' in item ? rangeTile(item, tile) : productTile(item, tile),
              )}
            </View>
          )}
          // The floating button does not cover the last row.
          bottomRoom={ROOM}
        />
      </Screen>
      {!isManager && <CartButton actor={actor} shopId={id} bottom={spacing.lg} />}
      {isManager && hasProducts && <AddProductButton pageId={id} />}
    </View>
  );
}

const ROOM = 112;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  buttons: { flexDirection: 'row' },
  search: { gap: spacing.xs, paddingHorizontal: spacing.md, paddingVertical: spacing.sm },
  header: { gap: spacing.md, paddingVertical: spacing.md },
  row: { flexDirection: 'row', gap: spacing.sm, paddingBottom: spacing.sm },
});
