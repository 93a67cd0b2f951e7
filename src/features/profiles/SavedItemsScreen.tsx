import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSessionStore } from '#/core/session';
import { savedProductsQuery } from '#/features/catalog/bookmarks';
import { ProductCard } from '#/features/catalog/components/ProductCard';
import { useTileGrid } from '#/features/catalog/use-tile-grid';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';

/** The products that a Page saved; those of the signed-in account, when none is named. */
export function SavedItemsScreen() {
  const { t } = useTranslation('pages');
  const { pageId } = useLocalSearchParams<{ pageId?: string }>();
  const accountId = useSessionStore((state) => state.session?.user.id);
  const saver = pageId ? { page_id: pageId } : accountId && { account_id: accountId };
  return (
    <Screen
      title={t('myProfile.savedButton')}
      onBack={() =>
        goBackOr(
          pageId ? { pathname: '/(app)/page/[id]', params: { id: pageId } } : '/(app)/(me)/profile',
        )
      }
    >
      {saver && <SavedProducts key={pageId} saver={saver} />}
    </Screen>
  );
}

function SavedProducts({ saver }: { saver: Parameters<typeof savedProductsQuery>[0] }) {
  const { t } = useTranslation('beauty');
  const query = useQuery({ ...savedProductsQuery(saver), subscribed: useIsFocused() });
  const { tile } = useTileGrid();
  return (
    <Loaded query={query}>
      {(products) =>
        products.length === 0 ? (
          <EmptyState icon="heart-outline" title={t('shopHome.savedEmpty')} />
        ) : (
          <View style={styles.grid}>
            {products.map((product) => (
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
        )
      }
    </Loaded>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
