import { useInfiniteQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { useAccountId } from '#/core/session';
import { savedProductsQuery } from '#/features/catalog/bookmarks';
import { ProductCard } from '#/features/catalog/components/ProductCard';
import { TileSkeletons } from '#/features/catalog/components/TileSkeletons';
import { inRows, useTileGrid } from '#/features/catalog/use-tile-grid';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';

/** The products that a Page saved; those of the signed-in account, when none is named. */
export function SavedItemsScreen() {
  const { t } = useTranslation('pages');
  const { pageId } = useLocalSearchParams<{ pageId?: string }>();
  const accountId = useAccountId();
  const saver = pageId ? { page_id: pageId } : accountId && { account_id: accountId };
  return (
    <Screen
      title={t('myProfile.savedButton')}
      onBack={() => goBackOr(pageId ? pageRoute(pageId) : '/(app)/(me)/profile')}
      scrollable={false}
    >
      {saver && <SavedProducts key={pageId} saver={saver} />}
    </Screen>
  );
}

function SavedProducts({ saver }: { saver: Parameters<typeof savedProductsQuery>[0] }) {
  const { t } = useTranslation('beauty');
  const query = useInfiniteQuery({ ...savedProductsQuery(saver), subscribed: useIsFocused() });
  const { columns, tile } = useTileGrid();
  return (
    <PagedList
      query={query}
      items={inRows(query.data?.pages.flat() ?? [], columns)}
      keyOf={(row) => row[0]!.id}
      empty={<EmptyState icon="heart-outline" title={t('shopHome.savedEmpty')} />}
      loading={<TileSkeletons />}
      renderItem={(row) => (
        <View style={styles.row}>
          {row.map((product) => (
            <ProductCard
              key={product.id}
              item={product}
              width={tile}
              onPress={() =>
                router.push({ pathname: '/(app)/produit/[id]', params: { id: product.id } })
              }
            />
          ))}
        </View>
      )}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm, paddingTop: spacing.sm },
});
