import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { CatalogQuotaBlock } from '#/features/pages/components/Quota';
import { useCatalogQuota } from '#/features/pages/quota';
import { FilterBar } from '#/ui/FilterBar';
import { PagedList, RowSkeletons } from '#/ui/PagedList';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { useSettled } from '#/ui/use-settled';
import { CatalogTeamGate } from '../components/CatalogTeamGate';
import { useProductLabels } from '../labels';
import { coverOf, formatPrice } from '../product-cards';
import {
  catalogFacetsQuery,
  deleteProduct,
  type ProductOrder,
  shopProductsQuery,
} from '../shop-products';
import { CatalogScreen } from './CatalogScreen';
import { FilterRow } from './FilterRow';
import { ManagedRow } from './ManagedRow';
import { useDeletion } from './use-deletion';

/** The products of a Page, for those who keep its catalog. */
export function ManageProductsScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <CatalogTeamGate key={id} pageId={id} parent={pageRoute(id)}>
      <Products pageId={id} />
    </CatalogTeamGate>
  );
}

function Products({ pageId }: { pageId: string }) {
  const { t } = useTranslation(['beauty', 'pages']);
  const labels = useProductLabels();
  const subscribed = useIsFocused();
  const [search, setSearch] = useState('');
  const [order, setOrder] = useState<ProductOrder>('recent');
  const [chosenCategory, setCategory] = useState<string | null>(null);
  const [chosenBrand, setBrand] = useState<string | null>(null);

  const { data: facets } = useQuery({ ...catalogFacetsQuery(pageId), subscribed });
  // A filter ends with the last product that it stood for.
  const category = facets?.categories.includes(chosenCategory!) ? chosenCategory : null;
  const brand = facets?.brands.includes(chosenBrand!) ? chosenBrand : null;
  const asked = useSettled(search.trim());
  const query = useInfiniteQuery({
    ...shopProductsQuery(pageId, { search: asked, category, brand, order }),
    subscribed,
  });
  const products = query.data?.pages.flatMap((page) => page.products) ?? [];

  const quota = useCatalogQuota(pageId);
  const deletion = useDeletion(pageId, deleteProduct);
  const openEditor = (productId?: string) =>
    router.push({
      pathname: '/(app)/page/[id]/products/new/info',
      params: { id: pageId, ...(productId && { productId }) },
    });

  const isEmpty = facets?.categories.length === 0 && !asked && products.length === 0;
  return (
    <CatalogScreen
      pageId={pageId}
      title={t('pages:manage.productsRow')}
      limit={quota?.products}
      addLabel={t('addProduct.emptyManagerButton')}
      onAdd={() => openEditor()}
    >
      <PagedList
        query={query}
        items={products}
        keyOf={({ id }) => id}
        header={
          <View style={styles.header}>
            <CatalogQuotaBlock kind="products" quota={quota} pageId={pageId} showSummary />
            {!isEmpty && (
              <>
                <FilterBar<ProductOrder>
                  search={search}
                  onSearch={setSearch}
                  placeholder={t('pages:manage.productsSearchPlaceholder')}
                  active={order}
                  onChange={setOrder}
                  choices={[
                    { key: 'recent', label: t('pages:manage.sortRecent'), icon: 'time-outline' },
                    { key: 'name', label: t('pages:manage.sortName'), icon: 'text-outline' },
                    {
                      key: 'price_asc',
                      label: t('pages:manage.sortPriceAsc'),
                      icon: 'arrow-up',
                    },
                    {
                      key: 'price_desc',
                      label: t('pages:manage.sortPriceDesc'),
                      icon: 'arrow-down',
                    },
                  ]}
                />
                <FilterRow
                  all={t('shopHome.allCategoriesChip')}
                  values={facets?.categories ?? []}
                  chosen={category}
                  onChange={setCategory}
                  labelOf={labels.category}
                />
                {facets && facets.brands.length > 1 && (
                  <FilterRow
                    all={t('pages:manage.allBrandsChip')}
                    values={facets.brands}
                    chosen={brand}
                    onChange={setBrand}
                  />
                )}
              </>
            )}
          </View>
        }
        loading={<RowSkeletons photos />}
        empty={
          <EmptyState
            icon="pricetags-outline"
            title={
              isEmpty ? t('addProduct.emptyManagerSubtitle') : t('pages:manage.productsNoResults')
            }
          />
        }
        renderItem={(product) => (
          <ManagedRow
            photo={coverOf(product.product_media)}
            title={product.name}
            subtitle={[product.brand, product.categories.map(labels.category).join(', ')]
              .filter(Boolean)
              .join(' · ')}
            detail={
              product.price_amount === null
                ? undefined
                : formatPrice(product.price_amount, product.price_currency)
            }
            onEdit={() => openEditor(product.id)}
            deleteLabel={t('addProduct.deleteProductLabel')}
            deleting={deletion.isDeleting(product.id)}
            onDelete={() => deletion.run(product.id)}
          />
        )}
      />
    </CatalogScreen>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.sm, paddingVertical: spacing.md },
});
