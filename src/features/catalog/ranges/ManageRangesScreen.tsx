import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { matchesSearch } from '#/core/search-text';
import { CatalogQuotaBlock } from '#/features/pages/components/Quota';
import { useCatalogQuota } from '#/features/pages/quota';
import { Loaded } from '#/ui/Loaded';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { CatalogTeamGate } from '../components/CatalogTeamGate';
import { CatalogScreen } from '../manage/CatalogScreen';
import { ManagedRow } from '../manage/ManagedRow';
import { useDeletion } from '../manage/use-deletion';
import { rangeCover } from '../product-cards';
import { deleteRange, shopRangesQuery } from './ranges';

/** The ranges of a Page, for those who keep its catalog. */
export function ManageRangesScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <CatalogTeamGate key={id} pageId={id} parent={pageRoute(id)}>
      <Ranges pageId={id} />
    </CatalogTeamGate>
  );
}

function Ranges({ pageId }: { pageId: string }) {
  const { t } = useTranslation(['beauty', 'pages']);
  const query = useQuery({ ...shopRangesQuery(pageId), subscribed: useIsFocused() });
  const [search, setSearch] = useState('');
  const quota = useCatalogQuota(pageId);
  const deletion = useDeletion(pageId, deleteRange);
  const openEditor = (rangeId?: string) =>
    router.push({
      pathname: '/(app)/page/[id]/products/new-range/info',
      params: { id: pageId, ...(rangeId && { rangeId }) },
    });
  return (
    <CatalogScreen
      pageId={pageId}
      title={t('pages:manage.rangesRow')}
      limit={quota?.ranges}
      addLabel={t('addRange.title')}
      onAdd={() => openEditor()}
    >
      <Loaded query={query}>
        {(ranges) => (
          <FlatList
            data={ranges.filter(({ name }) => matchesSearch(search.trim(), name))}
            keyExtractor={({ id }) => id}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={styles.list}
            ListHeaderComponent={
              <View style={styles.header}>
                <CatalogQuotaBlock kind="ranges" quota={quota} pageId={pageId} showSummary />
                {ranges.length > 0 && (
                  <SearchField
                    value={search}
                    onChange={setSearch}
                    maxLength={60}
                    placeholder={t('pages:manage.rangesSearchPlaceholder')}
                    autoCapitalize="none"
                  />
                )}
              </View>
            }
            ListEmptyComponent={
              <EmptyState
                icon="albums-outline"
                title={
                  ranges.length === 0
                    ? t('addRange.emptyList')
                    : t('pages:manage.productsNoResults')
                }
              />
            }
            renderItem={({ item }) => (
              <ManagedRow
                photo={rangeCover(item)}
                title={item.name}
                subtitle={t('addRange.productsCount', { count: item.product_range_items.length })}
                onEdit={() => openEditor(item.id)}
                deleteLabel={t('addRange.deleteLabel')}
                deleting={item.id === deletion.deletingId}
                onDelete={() => deletion.run(item.id)}
              />
            )}
          />
        )}
      </Loaded>
    </CatalogScreen>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, paddingHorizontal: spacing.md, paddingBottom: spacing.lg },
  header: { gap: 12, paddingVertical: spacing.md },
});
