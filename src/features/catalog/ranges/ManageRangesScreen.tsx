import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { matchesSearch } from '#/core/search-text';
import { CatalogQuotaBlock } from '#/features/pages/components/Quota';
import { useCatalogQuota } from '#/features/pages/quota';
import { PagedList, RowSkeletons } from '#/ui/PagedList';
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
  const ranges = query.data ?? [];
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
      <PagedList
        query={query}
        items={ranges.filter(({ name }) => matchesSearch(search.trim(), name))}
        keyOf={({ id }) => id}
        loading={<RowSkeletons photos />}
        header={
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
        empty={
          <EmptyState
            icon="albums-outline"
            title={
              ranges.length === 0 ? t('addRange.emptyList') : t('pages:manage.productsNoResults')
            }
          />
        }
        renderItem={(range) => (
          <ManagedRow
            photo={rangeCover(range)}
            title={range.name}
            subtitle={t('addRange.productsCount', { count: range.product_range_items.length })}
            onEdit={() => openEditor(range.id)}
            deleteLabel={t('addRange.deleteLabel')}
            deleting={deletion.isDeleting(range.id)}
            onDelete={() => deletion.run(range.id)}
          />
        )}
      />
    </CatalogScreen>
  );
}

const styles = StyleSheet.create({
  header: { gap: 12, paddingVertical: spacing.md },
});
