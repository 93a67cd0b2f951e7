/*
 * Shows the paid plans of pages or of profiles, with a search for others below. The chosen tab
 * picks an entry of one table, which supplies the list of paid plans, the search and the detail
 * route, so the components need no branches of their own. A press on a row of either list leads
 * through the same function to the detail screen of that tab.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { SectionTabs } from '#/ui/SectionTabs';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { AdminSearchList } from '../search/AdminSearchList';
import {
  type AdminSearchRow,
  listPremiumAccounts,
  listPremiumPages,
  searchAdminAccountsForSubscription,
  searchAdminPagesForSubscription,
} from '../search/search';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { PaymentsToCheck } from './PaymentsToCheck';

/**
 * Both entries must keep the same three fields, since the screen reads them without asking which
 * tab it is. The keys also stand in the translation keys, as in subscriptions.pages.empty, so a
 * new tab needs its texts too. The constant assertion keeps each route a literal type for the
 * router.
 */
const TABS = {
  pages: {
    premium: listPremiumPages,
    search: searchAdminPagesForSubscription,
    detail: '/(admin)/pages/[id]',
  },
  profiles: {
    premium: listPremiumAccounts,
    search: searchAdminAccountsForSubscription,
    detail: '/(admin)/accounts/[id]',
  },
} as const;
type Tab = keyof typeof TABS;

/** Who has a paid plan, and the way to whoever is to get one. */
export function AdminBillingDashboardScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  // The tab is also the key of the search list, so a switch mounts a new list and nothing typed
  // for pages is carried over to profiles.
  const [tab, setTab] = useState<Tab>('pages');
  const { search, detail } = TABS[tab];
  // The id goes in as a parameter and fills the [id] part of the route.
  const open = ({ id }: AdminSearchRow) => router.push({ pathname: detail, params: { id } });
  return (
    <AdminSidebarShell
      activeKey="billingDashboard"
      title={t('screens:SCREEN-198.title')}
      subtitle={t('screens:SCREEN-198.description')}
    >
      <SectionTabs
        tabs={[
          { key: 'pages', label: t('subscriptions.pagesTab') },
          { key: 'profiles', label: t('subscriptions.profilesTab') },
        ]}
        activeKey={tab}
        onChange={setTab}
      />
      <AdminSearchList
        key={tab}
        header={
          <>
            <Txt size="sm" color="textSecondary">
              {t('subscriptions.scopeNote')}
            </Txt>
            <PaymentsToCheck />
            <PremiumList tab={tab} onOpen={open} />
          </>
        }
        placeholder={t(`subscriptions.${tab}.searchPlaceholder`)}
        emptyText={t(`subscriptions.${tab}.empty`)}
        search={(query) => search(query)}
        onSelect={open}
      />
    </AdminSidebarShell>
  );
}

function PremiumList({ tab, onOpen }: { tab: Tab; onOpen: (row: AdminSearchRow) => void }) {
  const { t } = useTranslation('admin');
  // While another screen has the focus the query is not subscribed, so news in the cache does not
  // render this list again until the focus is back.
  const premium = useQuery({ ...TABS[tab].premium(), subscribed: useIsFocused() });
  return (
    <View style={styles.list}>
      <Txt heading={2} weight="bold">
        {t(`subscriptions.${tab}.premiumSectionTitle`)}
      </Txt>
      <Loaded query={premium}>
        {(rows) =>
          rows.length > 0 ? (
            rows.map((row) => <PremiumRow key={row.id} row={row} onPress={() => onOpen(row)} />)
          ) : (
            <Txt size="sm" color="textSecondary">
              {t(`subscriptions.${tab}.premiumEmpty`)}
            </Txt>
          )
        }
      </Loaded>
    </View>
  );
}

/**
 * The tint appends two hex digits to the warning colour as its opacity, which works as long as the
 * theme gives that colour as six hex digits. The subtitle may be missing: then its line is left
 * out and the title stands alone.
 */
function PremiumRow({ row, onPress }: { row: AdminSearchRow; onPress: () => void }) {
  const colors = useColors();
  return (
    <Tap
      aria-label={row.title}
      accessibilityHint={row.subtitle}
      onPress={onPress}
      style={[styles.row, { borderColor: colors.warning, backgroundColor: `${colors.warning}14` }]}
    >
      <Icon name="star" size={iconSize.md} color={colors.warning} />
      <View style={styles.words}>
        <Txt weight="semibold" numberOfLines={1}>
          {row.title}
        </Txt>
        {row.subtitle ? (
          <Txt size="sm" color="textSecondary" numberOfLines={1}>
            {row.subtitle}
          </Txt>
        ) : null}
      </View>
      <Icon name="chevron-forward" size={iconSize.md} color={colors.textSecondary} />
    </Tap>
  );
}

/**
 * The words take the width between the two icons and may shrink below their own length, so that a
 * long title is cut to one line instead of pushing the arrow out of the row.
 */
const styles = StyleSheet.create({
  list: { gap: spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 56,
    paddingHorizontal: 12,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  words: { flex: 1, minWidth: 0 },
});
