/*
 * Builds what stands between a shop's tabs and its tiles: category filters for products, a rail of
 * new arrivals, and a heading for the full list. Each tab has a head of its own, and both share
 * the rail. Searching or filtering hides the rail, so that results are not preceded by items that
 * may not match.
 */
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { useProductLabels } from '#/features/catalog/labels';
import { FilterRow } from '#/features/catalog/manage/FilterRow';
import { Txt } from '#/ui/Txt';
import { ShopTile } from './ShopTile';
import { TileRail } from './TileRail';
import type { ShopLists, ShopTab } from './use-shop-lists';

/**
 * The rail shows no more than this many, even if more new items were loaded.
 */
const NEWEST = 6;
const RAIL_TILE = 140;

interface Props {
  lists: ShopLists;
  buyer: ActiveActor | null;
  /** The shop's own. */
  color: string;
}

/** What stands above the products or ranges of a shop: filters, and its newest ones. */
export const ShopListHead = ({ tab, ...props }: Props & { tab: ShopTab }) =>
  tab === 'products' ? <ProductsHead {...props} /> : <RangesHead {...props} />;

/**
 * The heading follows the chosen category and disappears with an empty list, so it never stands
 * over the empty state.
 */
function ProductsHead({ lists, buyer, color }: Props) {
  const { t } = useTranslation('beauty');
  const labels = useProductLabels();
  const { category, newest } = lists;
  return (
    <>
      <FilterRow
        keepsChosen
        all={t('shopHome.allCategoriesChip')}
        values={lists.categories}
        chosen={category}
        onChange={lists.setCategory}
        labelOf={labels.category}
        fill={color}
      />
      {!lists.isFiltered && <Newest items={newest.products} buyer={buyer} />}
      {lists.products.items.length > 0 && (
        <Txt heading={2} weight="semibold">
          {category ? labels.category(category) : t('shopHome.allProductsTitle')}
        </Txt>
      )}
    </>
  );
}

/**
 * Goes by the ranges' own search flag, where the products head goes by `isFiltered`; `color` is
 * not needed, as ranges have no filter row.
 */
function RangesHead({ lists, buyer }: Props) {
  const { t } = useTranslation('beauty');
  return (
    <>
      {!lists.ranges.isSearched && <Newest items={lists.newest.ranges} buyer={buyer} />}
      {lists.ranges.items.length > 0 && (
        <Txt heading={2} weight="semibold">
          {t('shopHome.allRangesTitle')}
        </Txt>
      )}
    </>
  );
}

function Newest({
  items,
  buyer,
}: {
  items: ShopLists['newest'][ShopTab];
  buyer: ActiveActor | null;
}) {
  const { t } = useTranslation('beauty');
  // Without this, the rail's title would stand above nothing.
  if (items.length === 0) return null;
  return (
    <TileRail title={t('shopHome.newArrivalsTitle')}>
      {items.slice(0, NEWEST).map((item) => (
        <ShopTile key={item.id} item={item} width={RAIL_TILE} buyer={buyer} />
      ))}
    </TileRail>
  );
}
