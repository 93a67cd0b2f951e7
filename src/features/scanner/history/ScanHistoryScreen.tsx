import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { ChipRow } from '#/ui/ChipRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import type { ScanAction } from '../requests';
import { DeleteScanSheet } from './DeleteScanSheet';
import { ScanRow, scanKey, useScanPictures } from './ScanRow';
import { type PastScan, scanHistoryQuery } from './scan-history';

const ROWS_AT_ONCE = 30;

type Filter = 'ALL' | ScanAction;

/** All scans of the acting identity. */
export function ScanHistoryScreen() {
  const { t } = useTranslation('scanner');
  return (
    <Screen
      title={t('history.title')}
      onBack={() => goBackOr('/(app)/(scanner)/hub')}
      scrollable={false}
    >
      <ForActor>{(actor) => <History actor={actor} />}</ForActor>
    </Screen>
  );
}

function History({ actor }: { actor: ActiveActor }) {
  const { t } = useTranslation('scanner');
  const query = useQuery({ ...scanHistoryQuery(actor), subscribed: useIsFocused() });
  const [filter, setFilter] = useState<Filter>('ALL');
  // Only rows that somebody scrolls to are drawn, and their pictures asked for.
  const [most, setMost] = useState(ROWS_AT_ONCE);
  const shown = (query.data ?? [])
    .filter(({ action }) => filter === 'ALL' || filter === action)
    .slice(0, most);
  const pictures = useScanPictures(shown);
  const [leaving, setLeaving] = useState<PastScan | null>(null);
  return (
    <>
      <View style={styles.filters}>
        <ChipRow<Filter>
          inset={spacing.md}
          choices={[
            { key: 'ALL', label: t('history.filterAll') },
            { key: 'PRODUCT_AUTHENTICITY', label: t('history.filterAuthenticity') },
            { key: 'SKIN_ANALYSIS', label: t('history.filterSkin') },
          ]}
          active={filter}
          onChange={setFilter}
        />
      </View>
      <Loaded query={query}>
        {() => (
          <FlatList
            data={shown}
            onEndReached={() => setMost(shown.length + ROWS_AT_ONCE)}
            keyExtractor={scanKey}
            renderItem={({ item }) => (
              <ScanRow
                scan={item}
                picture={pictures[item.storage_path]}
                onDelete={() => setLeaving(item)}
              />
            )}
            ListEmptyComponent={<EmptyState icon="scan-outline" title={t('history.empty')} />}
            contentContainerStyle={styles.list}
          />
        )}
      </Loaded>
      <DeleteScanSheet scan={leaving} onClose={() => setLeaving(null)} />
    </>
  );
}

const styles = StyleSheet.create({
  // The chips are lower than what is touched.
  filters: { paddingHorizontal: spacing.md, paddingTop: 12 },
  list: { flexGrow: 1, paddingHorizontal: spacing.md, paddingBottom: spacing.md },
});
