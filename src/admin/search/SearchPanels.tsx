/*
 * Sets up the search list for accounts and for Pages, with figures on top, suspended entries, and
 * browsing by recency or name. Both panels read the same statistics query and take their own half
 * of it, so the cache serves them together. The figures pass through a shared header that formats
 * them and works out the weekly change, while a pressed row leads to the detail route of its id.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Chip } from '#/ui/Chip';
import type { IconName } from '#/ui/Icon';
import { spacing } from '#/ui/tokens';
import { KpiTile, ResponsiveRow } from '../kit/dashboard-kit';
import { AdminSearchList } from './AdminSearchList';
import {
  listAdminAccountsPage,
  listAdminPagesPage,
  listSuspendedAccounts,
  listSuspendedPages,
  searchAdminAccounts,
  searchAdminPages,
} from './search';
import { accountPageStatsQuery, formatStat, weekOverWeekPercent } from './stats';

export function AccountsSearchPanel() {
  const { t } = useTranslation('admin');
  // Undefined until the figures have arrived or if they fail. The tiles are drawn anyway, with a
  // dash for each value, and the search doesn't wait for them.
  const stats = useQuery(accountPageStatsQuery).data?.accounts;
  return (
    <AdminSearchList
      header={
        <PanelHeader
          texts="accountsSearch"
          stats={stats}
          tiles={[
            ['people-outline', t('accountsSearch.stats.total'), stats?.total],
            ['checkmark-circle-outline', t('accountsSearch.stats.active'), stats?.active],
            ['ban-outline', t('accountsSearch.stats.suspended'), stats?.suspended],
            ['person-add-outline', t('accountsSearch.stats.newThisWeek'), stats?.newThisWeek],
          ]}
        />
      }
      placeholder={t('accountsSearch.placeholder')}
      emptyText={t('accountsSearch.empty')}
      search={searchAdminAccounts}
      suspendedTitle={t('accountsSearch.suspendedSectionTitle')}
      loadSuspended={listSuspendedAccounts}
      browseLabels={useBrowseLabels('accountsSearch')}
      browseLoad={listAdminAccountsPage}
      onSelect={({ id }) => router.push({ pathname: '/(admin)/accounts/[id]', params: { id } })}
    />
  );
}

export function PagesSearchPanel() {
  const { t } = useTranslation('admin');
  // The Pages half of the answer that the accounts panel also uses. It counts verified Pages where
  // the other counts active accounts.
  const stats = useQuery(accountPageStatsQuery).data?.pages;
  return (
    <AdminSearchList
      header={
        <PanelHeader
          texts="pagesSearch"
          stats={stats}
          tiles={[
            ['storefront-outline', t('pagesSearch.stats.total'), stats?.total],
            ['shield-checkmark-outline', t('pagesSearch.stats.verified'), stats?.verified],
            ['ban-outline', t('pagesSearch.stats.suspended'), stats?.suspended],
            ['add-circle-outline', t('pagesSearch.stats.newThisWeek'), stats?.newThisWeek],
          ]}
        />
      }
      placeholder={t('pagesSearch.placeholder')}
      emptyText={t('pagesSearch.empty')}
      search={searchAdminPages}
      suspendedTitle={t('pagesSearch.suspendedSectionTitle')}
      loadSuspended={listSuspendedPages}
      browseLabels={useBrowseLabels('pagesSearch')}
      browseLoad={listAdminPagesPage}
      onSelect={({ id }) => router.push({ pathname: '/(admin)/pages/[id]', params: { id } })}
    />
  );
}

/**
 * A hook, because it reads translations. The panels call it inside their JSX, which is fine as
 * long as that call stays unconditional and runs on each render.
 */
function useBrowseLabels(texts: 'accountsSearch' | 'pagesSearch') {
  const { t } = useTranslation('admin');
  return {
    recent: t(`${texts}.browse.recent`),
    name: t(`${texts}.browse.name`),
    loadMore: t(`${texts}.browse.loadMore`),
  };
}

/**
 * The label doubles as the React key, so two tiles of one panel must not share a label.
 */
type Tile = [icon: IconName, label: string, value: number | undefined];

/** Four figures, the last with its change since the week before, and the list's toolbar. */
function PanelHeader({
  texts,
  tiles,
  stats,
}: {
  texts: 'accountsSearch' | 'pagesSearch';
  /**
   * The order matters: the change is attached to whichever tile is last, so the count of new
   * entries this week has to stay at the end.
   */
  tiles: Tile[];
  /**
   * Used for the change alone; the figures on the tiles come through `tiles`.
   */
  stats: { newThisWeek: number; newPreviousWeek: number } | undefined;
}) {
  const { t, i18n } = useTranslation(['admin', 'screens']);
  // 6 new entries after 4 give 50. It is undefined while the figures are missing and null after a
  // week with none.
  const change = stats && weekOverWeekPercent(stats.newThisWeek, stats.newPreviousWeek);
  // Tested by type because 0 is a valid change: it shows as an upward trend in the success tone,
  // where a truthiness test would hide it. Otherwise this is false, and spreading false into the
  // tile adds nothing.
  const trend = typeof change === 'number' && {
    trendLabel: t('screens:SCREEN-178.kpis.trend', { value: change }),
    trendDirection: change < 0 ? ('down' as const) : ('up' as const),
    trendTone: change < 0 ? ('danger' as const) : ('success' as const),
  };
  return (
    <View style={styles.header}>
      <ResponsiveRow desktopColumns={4} phoneColumns={2}>
        {tiles.map(([icon, label, figure], place) => {
          // Grouped in the way of the chosen language, and a dash while the figure is unknown. The
          // spoken label repeats this same text.
          const value = formatStat(figure, (number) => number.toLocaleString(i18n.language));
          return (
            <KpiTile
              key={label}
              icon={icon}
              label={label}
              value={value}
              accessibilityLabel={`${label} : ${value}`}
              {...(place === tiles.length - 1 && trend)}
            />
          );
        })}
      </ResponsiveRow>
      <View style={styles.toolbar}>
        {/* All of them, by relevance: there is no other choice yet. */}
        <Chip quiet selected={false} label={t(`${texts}.filters.status`)} onPress={() => {}} />
        <Chip quiet selected={false} label={t(`${texts}.filters.sort`)} onPress={() => {}} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.sm },
  toolbar: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
