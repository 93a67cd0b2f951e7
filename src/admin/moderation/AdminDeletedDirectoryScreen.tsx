import { type UseQueryResult, useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { InSteps } from '#/ui/InSteps';
import { Loaded } from '#/ui/Loaded';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { Pill, SectionHeader } from '../kit/dashboard-kit';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { deletedAccountsQuery, deletedPagesQuery } from './deleted';

export function AdminDeletedDirectoryScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  const subscribed = useIsFocused();
  const accounts = useQuery({ ...deletedAccountsQuery, subscribed });
  const pages = useQuery({ ...deletedPagesQuery, subscribed });
  const refresh = () => {
    void accounts.refetch();
    void pages.refetch();
  };
  return (
    <AdminSidebarShell activeKey="deletedDirectory" title={t('screens:SCREEN-220.title')}>
      <ScrollView contentContainerStyle={styles.column}>
        <SectionHeader
          title={t('deletedDirectory.accountsTitle')}
          actionLabel={t('deletedDirectory.refresh')}
          onActionPress={refresh}
        />
        <Entries query={accounts} empty={t('deletedDirectory.accountsEmpty')}>
          {(account) => (
            <Entry
              key={account.id}
              title={account.display_name ?? t('deletedDirectory.unknownAccount')}
              subtitle={`${account.handle ? `@${account.handle}` : '—'} · ${account.phone ?? '—'}`}
              badge={
                !!account.connection_attempts && (
                  <Pill
                    tone="warning"
                    icon="alert-circle-outline"
                    label={t('deletedDirectory.attemptsCount', {
                      count: account.connection_attempts,
                    })}
                  />
                )
              }
              rationale={account.rationale}
              times={[
                [t('deletedDirectory.deletedOn'), account.deleted_at],
                [t('deletedDirectory.lastAttempt'), account.last_attempt_at],
              ]}
              release={t('deletedDirectory.releasePhone')}
              onPress={() =>
                router.push({ pathname: '/(admin)/accounts/[id]', params: { id: account.id } })
              }
            />
          )}
        </Entries>
        <SectionHeader isApart title={t('deletedDirectory.pagesTitle')} />
        <Entries query={pages} empty={t('deletedDirectory.pagesEmpty')}>
          {(page) => (
            <Entry
              key={page.id}
              title={page.name}
              subtitle={`@${page.handle} · ${t('deletedDirectory.ownerPrefix', {
                name: page.owner_name ?? '—',
                handle: page.owner_handle ?? '—',
              })}`}
              rationale={page.rationale}
              times={[[t('deletedDirectory.deletedOn'), page.deleted_at]]}
              release={t('deletedDirectory.releaseHandle')}
              onPress={() =>
                router.push({ pathname: '/(admin)/pages/[id]', params: { id: page.id } })
              }
            />
          )}
        </Entries>
      </ScrollView>
    </AdminSidebarShell>
  );
}

function Entries<T>({
  query,
  empty,
  children,
}: {
  query: UseQueryResult<T[]>;
  empty: string;
  children: (entry: T) => ReactNode;
}) {
  return (
    <Loaded query={query}>
      {(entries) =>
        entries.length > 0 ? (
          <InSteps items={entries} step={50}>
            {children}
          </InSteps>
        ) : (
          <Card>
            <Txt color="textSecondary">{empty}</Txt>
          </Card>
        )
      }
    </Loaded>
  );
}

function Entry({
  title,
  subtitle,
  badge,
  rationale,
  times,
  release,
  onPress,
}: {
  title: string;
  subtitle: string;
  badge?: ReactNode;
  rationale: string | null;
  times: [label: string, iso: string | null][];
  /** What may be given free one day: there is no way to yet. */
  release: string;
  onPress: () => void;
}) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  return (
    <Card>
      <Tap onPress={onPress} style={styles.entry}>
        <View style={styles.line}>
          <Txt weight="semibold" style={styles.shrink}>
            {title}
          </Txt>
          {badge}
        </View>
        <Txt size="sm" color="textSecondary">
          {subtitle}
        </Txt>
        {rationale && (
          <Txt size="sm" style={styles.rationale}>
            {t('deletedDirectory.rationalePrefix', { rationale })}
          </Txt>
        )}
        {times.map(
          ([label, iso]) =>
            iso && (
              <View key={label} style={styles.line}>
                <Txt size="sm" color="textSecondary" style={styles.shrink}>
                  {label}
                </Txt>
                <RelativeTime iso={iso} />
              </View>
            ),
        )}
      </Tap>
      <View style={{ borderTopWidth: 1, borderColor: colors.border }}>
        <ToggleRow
          disabled
          title={release}
          subtitle={t('deletedDirectory.comingSoon')}
          value={false}
          onChange={() => {}}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  column: {
    width: '100%',
    maxWidth: 720,
    alignSelf: 'center',
    gap: spacing.md,
    padding: spacing.md,
  },
  entry: { gap: spacing.xs },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
  },
  shrink: { flexShrink: 1 },
  rationale: { fontStyle: 'italic' },
});
