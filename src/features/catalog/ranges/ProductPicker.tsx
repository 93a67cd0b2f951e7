/*
 * Shows a shop's products as a wrapping grid of checkbox tiles that can be searched, narrowed to a
 * category and extended page by page. The search text and category are kept here and shape the
 * product query, while the choice belongs to the parent. A press on a tile works out a new array
 * of ids and hands it to onChange; the tick changes once the parent passes that array back as
 * chosenIds.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { matchesSearch } from '#/core/search-text';
import { Button } from '#/ui/Button';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { SearchField } from '#/ui/SearchField';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { useSettled } from '#/ui/use-settled';
import { useProductLabels } from '../labels';
import { FilterRow } from '../manage/FilterRow';
import { coverOf, type ProductCardRow } from '../product-cards';
import { catalogFacetsQuery, shopProductsQuery } from '../shop-products';

/** Chooses among the products of a shop. Those that a search hides stay chosen. */
export function ProductPicker({
  pageId,
  chosenIds,
  onChange,
}: {
  pageId: string;
  /**
   * May hold ids of products that are not among the loaded pages, so its length can differ from
   * the number of ticked tiles.
   */
  chosenIds: string[];
  onChange: (ids: string[]) => void;
}) {
  const { t } = useTranslation(['beauty', 'common']);
  const labels = useProductLabels();
  const [search, setSearch] = useState('');
  // Null means that no category is chosen, which the test for an empty shop below relies on.
  const [category, setCategory] = useState<string | null>(null);
  const { data: facets } = useQuery(catalogFacetsQuery(pageId));
  // Trimming comes first, so a field holding only spaces counts as no search.
  const asked = useSettled(search.trim());
  // The text also finds categories by the label the reader sees: those whose label matches go
  // along as orCategories. Without a search, or before the facets have arrived, that list is
  // empty.
  const query = useInfiniteQuery(
    shopProductsQuery(pageId, {
      search: asked,
      category,
      orCategories: asked
        ? (facets?.categories ?? []).filter((category) =>
            matchesSearch(asked, labels.category(category)),
          )
        : [],
    }),
  );
  return (
    <Loaded query={query}>
      {({ pages }) => {
        // Read from the first page, so loading further pages does not change the count shown.
        const total = pages[0]?.total ?? 0;
        // Zero products means an empty shop only when nothing narrows the list. With a search or
        // category set, the field and filter row must stay on screen, or there would be no way to
        // undo them.
        if (total === 0 && !asked && !category) {
          return <Txt color="textSecondary">{t('addRange.noProducts')}</Txt>;
        }
        // A press toggles one id and builds a new array instead of changing the parent's. With
        // ['a', 'b'] chosen, pressing a gives ['b'], and pressing c gives ['a', 'b', 'c'], so the
        // ids stand in the order of choosing.
        return (
          <View style={styles.picker}>
            <SearchField
              value={search}
              onChange={setSearch}
              maxLength={60}
              placeholder={t('addRange.productsSearchPlaceholder')}
            />
            <FilterRow
              all={t('shopHome.allCategoriesChip')}
              values={facets?.categories ?? []}
              chosen={category}
              onChange={setCategory}
              labelOf={labels.category}
            />
            <Txt size="sm" color="textSecondary">
              {t('addRange.productsCount', { count: total })}
            </Txt>
            {total === 0 && <Txt color="textSecondary">{t('addRange.noSearchResults')}</Txt>}
            <View style={styles.grid}>
              {pages
                .flatMap(({ products }) => products)
                .map((product) => (
                  <Tile
                    key={product.id}
                    product={product}
                    chosen={chosenIds.includes(product.id)}
                    onPress={() =>
                      onChange(
                        chosenIds.includes(product.id)
                          ? chosenIds.filter((id) => id !== product.id)
                          : [...chosenIds, product.id],
                      )
                    }
                  />
                ))}
            </View>
            {query.hasNextPage && (
              <Button
                kind="ghost"
                title={t('common:expandableText.showMore')}
                busy={query.isFetchingNextPage}
                onPress={() => query.fetchNextPage()}
              />
            )}
          </View>
        );
      }}
    </Loaded>
  );
}

/**
 * Keeps no state of its own. The photo's border is transparent rather than absent while the tile
 * is not chosen, so ticking it does not shift the layout.
 */
function Tile({
  product,
  chosen,
  onPress,
}: {
  product: ProductCardRow;
  chosen: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  return (
    <Tap
      role="checkbox"
      aria-label={product.name}
      aria-checked={chosen}
      onPress={onPress}
      style={styles.tile}
    >
      <CachedImage
        source={{ uri: resolveStoredImageUrl(coverOf(product.product_media)) }}
        style={[
          styles.photo,
          { backgroundColor: colors.border, borderColor: chosen ? colors.primary : 'transparent' },
        ]}
      />
      <View
        style={[
          styles.tick,
          {
            borderColor: chosen ? colors.primary : colors.border,
            backgroundColor: chosen ? colors.primary : colors.background,
          },
        ]}
      >
        {chosen && <Icon name="checkmark" size={iconSize.sm} color={colors.primaryContrast} />}
      </View>
      <Txt size="xs" numberOfLines={2}>
        {product.name}
      </Txt>
    </Tap>
  );
}

/**
 * Sets the tile's width and both sides of the photo, which keeps the photo square and as wide as
 * its tile.
 */
const TILE = 96;

const styles = StyleSheet.create({
  picker: { gap: spacing.sm },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  tile: { width: TILE, gap: spacing.xs },
  photo: { width: TILE, height: TILE, borderWidth: 2, borderRadius: radius.md },
  tick: {
    position: 'absolute',
    top: 6,
    right: 6,
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.full,
  },
});
