/*
 * Lists the identity verification requests in tabs, with a search field and a card of counts above
 * the rows. The tab and the search text choose the paged list, while the counts depend on the tab
 * alone. These are two separate queries, so `reload` refreshes them together, both when the person
 * asks for it and when the requests table changes. Pressing a row opens that request on its own
 * screen.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { QueryError } from '#/ui/Loaded';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { AdminTabBar } from '../kit/AdminTabBar';
import { Card, ListRow, Pill } from '../kit/dashboard-kit';
import { useDebouncedText } from '../kit/use-debounced-text';
import { usePagedList } from '../kit/use-paged-list';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import {
  requestsQuery,
  STATUS_TONES,
  type StatusGroup,
  summaryQuery,
  type VerificationStatus,
} from './requests';

/**
 * The order of the keys is the order of the tabs. Each entry names the translation keys of its
 * label and of the message for an empty list, and `as const` keeps them literal so that `t`
 * accepts them as known keys.
 */
const GROUPS = {
  PENDING: { tab: 'tabPending', empty: 'empty' },
  UNDERWAY: { tab: 'tabUnderway', empty: 'emptyUnderway' },
  VERIFIED: { tab: 'tabVerified', empty: 'emptyVerified' },
  REJECTED: { tab: 'tabRejected', empty: 'emptyRejected' },
} as const;

export function AdminVerificationQueueScreen() {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationQueue' });
  const [group, setGroup] = useState<StatusGroup>('PENDING');
  const [search, setSearch] = useState('');
  // A new tab or a settled search text makes another query; the debounce keeps single letters from
  // doing so.
  const { list, refresh } = usePagedList(requestsQuery(group, useDebouncedText(search)));
  // Gets no search text, so typing neither changes nor refetches the counts.
  const summary = useQuery(summaryQuery(group));
  // Refreshing the list alone could leave counts that no longer match the rows. The promise ends
  // when both are done. It is passed after `{...list}`, so it takes the place of any `onRefresh`
  // in there.
  const reload = async () => {
    await Promise.all([refresh(), summary.refetch()]);
  };
  // Listens to the whole table, because a decision moves a request from one tab to another and
  // changes the counts of both.
  useRealtimeRefresh(
    'admin-verification-queue',
    [{ table: 'identity_verification_requests' }],
    () => void reload(),
  );
  return (
    <AdminSidebarShell activeKey="verificationQueue" title={t('title')}>
      <AdminTabBar
        value={group}
        onChange={setGroup}
        tabs={Object.entries(GROUPS).map(([key, { tab }]) => ({
          key: key as StatusGroup,
          label: t(tab),
        }))}
      />
      <PagedList
        {...list}
        onRefresh={reload}
        keyOf={({ id }) => id}
        header={
          <View style={styles.header}>
            <SearchField
              value={search}
              onChange={setSearch}
              placeholder={t('searchPlaceholder')}
              autoCapitalize="none"
            />
            <Summary query={summary} />
          </View>
        }
        empty={<EmptyState icon="shield-checkmark-outline" title={t(GROUPS[group].empty)} />}
        renderItem={(row) => {
          // This fallback is for reading only: the avatar gets an empty name instead of the
          // translated word.
          const name = row.name ?? t('unknownName');
          // A row with a `page_id` is about a Page and shows its level; one without is a profile,
          // for which the level is left out.
          const level = row.page_id ? t('levelTitle', { level: row.level }) : t('profileRow');
          // The cast only satisfies the type checker. A status without an entry in the
          // translations or in `STATUS_TONES` would still get through at run time.
          const status = t(`statusLabel.${row.status as VerificationStatus}`);
          return (
            <ListRow
              avatar={{
                name: row.name ?? '',
                uri: row.avatar_url,
                seed: row.page_id ?? row.account_id ?? row.id,
              }}
              title={name}
              subtitle={level}
              trailing={
                <View style={styles.end}>
                  <Pill label={status} tone={STATUS_TONES[row.status as VerificationStatus]} />
                  <RelativeTime iso={row.submitted_at} />
                </View>
              }
              accessibilityLabel={t('openLabel')}
              accessibilityHint={`${name}, ${level}, ${status}`}
              onPress={() =>
                router.push({
                  pathname: '/(admin)/verification/request/[id]',
                  params: { id: row.id },
                })
              }
            />
          );
        }}
      />
    </AdminSidebarShell>
  );
}

/**
 * Derived from what the summary's `queryFn` resolves to, so a change in the shape of the counts
 * reaches `Summary` as a type error instead of going unnoticed.
 */
type SummaryQuery = ReturnType<
  typeof useQuery<Awaited<ReturnType<NonNullable<ReturnType<typeof summaryQuery>['queryFn']>>>>
>;

/** Counts the whole tab, whatever is searched in it. */
function Summary({ query }: { query: SummaryQuery }) {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationQueue' });
  const { data } = query;
  // Data is checked first: when a later refetch fails, the last counts stay on screen. The error
  // shows only when there are no counts at all, and the first load shows nothing.
  if (!data) return query.error ? <QueryError query={query} /> : null;
  // The position gives the level, as `i + 1`: counts of 4, 0 and 2 are shown as level 1 with 4,
  // level 2 with 0 and level 3 with 2. An empty level keeps its pill.
  const levels = [data.level_1, data.level_2, data.level_3];
  // Needs one tone for each level, and no tone twice, because the tone is also the key of its
  // pill.
  const tones = ['info', 'warning', 'primary'] as const;
  return (
    <Card style={styles.summary}>
      <View>
        <Txt size="xxl" weight="bold">
          {data.total}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {t('title')}
        </Txt>
      </View>
      <View style={styles.counts}>
        <Pill label={`${t('profilesLabel')} · ${data.profiles}`} tone="primary" />
        {levels.map((count, i) => (
          <Pill
            key={tones[i]}
            label={`${t('levelTitle', { level: i + 1 })} · ${count}`}
            tone={tones[i]}
          />
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.md, paddingVertical: spacing.md },
  summary: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, padding: spacing.md },
  counts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
  end: { alignItems: 'flex-end', gap: spacing.xs, maxWidth: '45%' },
});
