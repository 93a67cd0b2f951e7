import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { Loaded, QueryError } from '#/ui/Loaded';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { AdminTabBar } from '../kit/AdminTabBar';
import { Card, listRowCardStyle, Pill, SectionHeader } from '../kit/dashboard-kit';
import { usePagedList } from '../kit/use-paged-list';
import { PlatformSettingsEditor } from '../settings/PlatformSettingsEditor';
import { platformSettingsQuery, settingsOf } from '../settings/platform-settings';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import {
  type EmailIntegrityAccount,
  INTEGRITY_STATUSES,
  type IntegrityStatus,
  integrityAccountsQuery,
  integritySummaryQuery,
} from './email-integrity';

/** How often people prove that they read their e-mails, and who didn't. */
export function AdminEmailIntegrityScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  const [status, setStatus] = useState<IntegrityStatus>('LOCKED');
  const summary = useQuery(integritySummaryQuery);
  const { list } = usePagedList(integrityAccountsQuery(status));
  const counts = { LOCKED: summary.data?.locked, PENDING: summary.data?.pending };
  return (
    <AdminSidebarShell
      activeKey="emailIntegrity"
      title={t('screens:SCREEN-234.title')}
      subtitle={t('screens:SCREEN-234.description')}
    >
      <CenteredContainer scrollable={false}>
        <PagedList
          {...list}
          keyOf={({ id }) => id}
          header={
            <View style={styles.header}>
              <Settings />
              <View>
                <SectionHeader title={t('emailIntegrity.investigationTitle')} />
                <Txt size="sm" color="textSecondary">
                  {t('emailIntegrity.investigationHint')}
                </Txt>
              </View>
              <View style={styles.tabs}>
                <AdminTabBar
                  value={status}
                  onChange={(chosen) => {
                    setStatus(chosen);
                    void summary.refetch();
                  }}
                  tabs={INTEGRITY_STATUSES.map((key) => ({
                    key,
                    label: `${t(`emailIntegrity.tab.${key}`)} · ${counts[key] ?? (summary.isError ? '—' : 0)}`,
                  }))}
                />
              </View>
            </View>
          }
          empty={
            <EmptyState
              icon="mail-outline"
              title={t(
                status === 'LOCKED' ? 'emailIntegrity.emptyLocked' : 'emailIntegrity.emptyPending',
              )}
            />
          }
          renderItem={(account) => <Account account={account} />}
        />
      </CenteredContainer>
    </AdminSidebarShell>
  );
}

function Settings() {
  const { t } = useTranslation('admin');
  const query = useQuery(platformSettingsQuery);
  if (query.data === undefined && query.error) {
    return <QueryError query={query} message={t('emailIntegrity.settingsLoadError')} />;
  }
  return (
    <Loaded query={query}>
      {(all) => {
        const sending = settingsOf(all, 'EMAIL_SENDING');
        return (
          <>
            <PlatformSettingsEditor
              settings={settingsOf(all, 'EMAIL_INTEGRITY')}
              introText={t('emailIntegrity.settingsIntro')}
              lowerWarningText={null}
              saveSuccessText={t('emailIntegrity.saveSuccess')}
              saveErrorText={t('emailIntegrity.saveError')}
            />
            {sending.length > 0 && (
              <PlatformSettingsEditor
                settings={sending}
                introText={t('emailIntegrity.sendingIntro')}
                lowerWarningText={t('emailIntegrity.sendingLowerWarning')}
                saveSuccessText={t('emailIntegrity.sendingSaveSuccess')}
                saveErrorText={t('emailIntegrity.saveError')}
              />
            )}
          </>
        );
      }}
    </Loaded>
  );
}

function Account({ account }: { account: EmailIntegrityAccount }) {
  const { t } = useTranslation('admin');
  const { email, handle, status, email_reverification_notified_at: notifiedAt } = account;
  const isLocked = status === 'EMAIL_UNVERIFIED_LOCKED';
  return (
    <View style={styles.row}>
      <Card style={listRowCardStyle}>
        <View style={styles.top}>
          <Txt weight="semibold" numberOfLines={1} style={styles.email}>
            {email ?? t('emailIntegrity.noEmail')}
          </Txt>
          <Pill
            label={t(`emailIntegrity.tab.${isLocked ? 'LOCKED' : 'PENDING'}`)}
            tone={isLocked ? 'danger' : 'warning'}
          />
        </View>
        {handle && (
          <Txt size="sm" color="textSecondary">
            @{handle}
          </Txt>
        )}
        <When label={t('emailIntegrity.lastVerifiedLabel')} at={account.email_last_verified_at} />
        {(status === 'ACTIVE' || notifiedAt) && (
          <When label={t('emailIntegrity.notifiedLabel')} at={notifiedAt} />
        )}
        <When label={t('emailIntegrity.createdLabel')} at={account.created_at} />
      </Card>
    </View>
  );
}

const When = ({ label, at }: { label: string; at: string | null }) => (
  <View style={styles.when}>
    <Txt size="xs" color="textSecondary">
      {`${label} : ${at ? '' : '—'}`}
    </Txt>
    {at && <RelativeTime iso={at} />}
  </View>
);

const styles = StyleSheet.create({
  header: { gap: spacing.lg, paddingVertical: spacing.md },
  // The bar brings the room at its sides itself.
  tabs: { marginHorizontal: -spacing.md, marginTop: -spacing.md },
  row: { paddingBottom: spacing.sm },
  top: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  email: { flex: 1 },
  when: { flexDirection: 'row', alignItems: 'baseline' },
});
