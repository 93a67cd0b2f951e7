import { useInfiniteQuery } from '@tanstack/react-query';
import { useIsFocused, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { CatalogTeamGate } from '#/features/catalog/components/CatalogTeamGate';
import { FilterBar } from '#/ui/FilterBar';
import { goBackOr } from '#/ui/navigation';
import { PagedList, RowSkeletons } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useSettled } from '#/ui/use-settled';
import { ReservationRow } from './ReservationRow';
import { type ReservationKind, reservationsQuery } from './reservations';
import { useMessageBuyer } from './use-message-buyer';

/** What buyers asked of a shop, for those who keep its catalog. */
export function ReservationsScreen() {
  const { t } = useTranslation('beauty');
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <CatalogTeamGate
      key={id}
      asPage
      pageId={id}
      parent={pageRoute(id)}
      refusal={t('reservations.notPermitted')}
    >
      <Reservations pageId={id} />
    </CatalogTeamGate>
  );
}

function Reservations({ pageId }: { pageId: string }) {
  const { t } = useTranslation('beauty');
  const [kind, setKind] = useState<ReservationKind>('all');
  const [search, setSearch] = useState('');
  const asked = useSettled(search.trim(), 400);
  const query = useInfiniteQuery({
    ...reservationsQuery(pageId, kind, asked),
    // While a filter changes, what is shown stays.
    placeholderData: (last) => last,
    subscribed: useIsFocused(),
  });
  const items = query.data?.pages.flat() ?? [];
  const isFiltered = kind !== 'all' || search !== '' || asked !== '';

  const message = useMessageBuyer(pageId);
  // Cancelling takes two presses: the first arms the button of that row alone.
  const [armedId, setArmedId] = useState<string | null>(null);

  return (
    <Screen
      title={t('reservations.title')}
      onBack={() => goBackOr(pageRoute(pageId))}
      scrollable={false}
    >
      <PagedList
        query={query}
        items={items}
        keyOf={(item) => `${item.kind}-${item.id}`}
        kindOf={(item) => item.kind}
        loading={<RowSkeletons photos />}
        header={
          <View style={styles.header}>
            <Txt size="sm" color="textSecondary">
              {t('reservations.hint')}
            </Txt>
            {(isFiltered || items.length > 0) && (
              <FilterBar<ReservationKind>
                search={search}
                onSearch={setSearch}
                placeholder={t('reservations.searchPlaceholder')}
                active={kind}
                onChange={setKind}
                choices={[
                  { key: 'all', label: t('reservations.filterAll') },
                  { key: 'order', label: t('reservations.filterOrders') },
                  { key: 'contact', label: t('reservations.filterOthers') },
                ]}
              />
            )}
          </View>
        }
        empty={
          <EmptyState
            icon={isFiltered ? 'search-outline' : 'file-tray-outline'}
            title={t(isFiltered ? 'reservations.noResults' : 'reservations.empty')}
          />
        }
        renderItem={(item) => (
          <ReservationRow
            pageId={pageId}
            item={item}
            opening={message.openingId === item.id}
            onMessage={() => message.run(item)}
            armed={armedId === item.id}
            onArm={(arms) => setArmedId(arms ? item.id : null)}
          />
        )}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.sm, paddingTop: spacing.md, paddingBottom: spacing.sm },
});
