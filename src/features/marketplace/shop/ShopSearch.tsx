import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { SearchField } from '#/ui/SearchField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import type { ShopLists, ShopTab } from './use-shop-lists';

/** Searches a shop, and says how much was found. */
export function ShopSearch({ tab, lists }: { tab: ShopTab; lists: ShopLists }) {
  const { t } = useTranslation('beauty');
  const isProducts = tab === 'products';
  const count = isProducts ? lists.products.total : lists.ranges.items.length;
  return (
    <View style={styles.search}>
      <SearchField
        autoFocus
        value={lists.search ?? ''}
        onChange={lists.setSearch}
        maxLength={60}
        placeholder={t(
          isProducts ? 'shopHome.searchPlaceholder' : 'shopHome.rangesSearchPlaceholder',
        )}
      />
      <Txt size="sm" color="textSecondary" aria-live="polite">
        {t(isProducts ? 'shopHome.resultsCountProducts' : 'shopHome.resultsCountRanges', { count })}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  search: { gap: spacing.xs, paddingHorizontal: spacing.md, paddingVertical: spacing.sm },
});
