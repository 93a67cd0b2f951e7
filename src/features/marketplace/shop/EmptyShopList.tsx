/*
 * Chooses what to show when the current tab of a shop lists nothing, keeping a search without
 * results apart from a shop that has nothing yet.
 */
import { useTranslation } from 'react-i18next';
import { EmptyState } from '#/ui/states';
import { SetUpShop } from './ManagerTools';
import type { ShopLists, ShopTab } from './use-shop-lists';

/** In place of products or ranges where the shop has none, or none that was searched for. */
export function EmptyShopList({
  tab,
  lists,
  pageId,
  isManager,
}: {
  tab: ShopTab;
  lists: ShopLists;
  pageId: string;
  isManager: boolean;
}) {
  const { t } = useTranslation(['beauty', 'pages']);
  if (tab === 'ranges') {
    return lists.hasRanges ? (
      <EmptyState icon="search-outline" title={t('shopHome.rangesNoSearchResults')} />
    ) : (
      <EmptyState icon="albums-outline" title={t('shopHome.rangesEmpty')} />
    );
  }
  // Both conditions count: a filter over a shop without products falls through, so its manager
  // still gets the button that adds the first one.
  if (lists.isFiltered && lists.hasProducts) {
    return <EmptyState icon="search-outline" title={t('shopHome.noSearchResults')} />;
  }
  if (isManager) return <SetUpShop pageId={pageId} />;
  return <EmptyState icon="bag-outline" title={t('pages:publicPage.emptyProducts')} />;
}
