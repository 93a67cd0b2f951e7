/*
 * Lists the role assignments under a summary of how many hold each role, and lets those with
 * PERM-299 revoke one after a second press. A single query brings the rows, the counts and the id
 * of the last holder. Which control a card carries is decided in the list and handed to the card
 * as its children, so the card itself knows nothing of rights. revokeRole refreshes the query and
 * the list redraws from it; no row is taken out by hand.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, View } from 'react-native';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { formatDateTime } from '#/ui/dates';
import { Loaded } from '#/ui/Loaded';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { Card, listRowCardStyle, Pill } from '../kit/dashboard-kit';
import { useMayStaff } from '../roles';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { type AdminRoleAssignment, assignmentsQuery, revokeRole } from './admin-roles';

/** Who may enter the console, and in which role. */
export function AdminRolesListScreen() {
  const { t } = useTranslation('admin');
  // Off screen, the query isn't listened to: the list neither redraws nor refetches for it until
  // the screen has the focus again.
  const assignments = useQuery({ ...assignmentsQuery, subscribed: useIsFocused() });
  const mayManage = useMayStaff('PERM-299');
  // The id of the one assignment whose revocation is being confirmed. As there is one value for
  // the whole list, pressing revoke on another card closes the first question.
  const [confirming, setConfirming] = useState<string>();
  const { run, busy } = useAction(
    async (id: string) => {
      // First the deletion, then the question goes: when revokeRole throws, cancel and confirm
      // stay on the card for another try.
      await revokeRole(id);
      setConfirming(undefined);
    },
    { toast: true },
  );
  // For each card the first case that fits wins: without the right, nothing; for the last holder,
  // a notice instead of a button; for the row being confirmed, cancel and confirm; otherwise
  // revoke. lastHolder is undefined unless there is exactly one active holder, and then no row
  // matches it. The list shares one `busy`, so no second revocation can be started from another
  // card while one runs.
  return (
    <AdminSidebarShell activeKey="roles" title={t('rolesList.title')}>
      <Loaded query={assignments}>
        {({ rows, counts, lastHolder }) => (
          <FlatList
            data={rows}
            keyExtractor={({ id }) => id}
            contentContainerStyle={styles.list}
            ListHeaderComponent={<Summary counts={counts} mayAssign={mayManage} />}
            ListEmptyComponent={<EmptyState icon="key-outline" title={t('rolesList.empty')} />}
            renderItem={({ item }) => (
              <AssignmentCard row={item}>
                {!mayManage ? null : item.id === lastHolder ? (
                  <Txt size="sm" color="textSecondary" style={styles.notice}>
                    {t('rolesList.cannotRevokeLastAdmin')}
                  </Txt>
                ) : confirming === item.id ? (
                  <View style={styles.buttons}>
                    <Button
                      compact
                      kind="secondary"
                      title={t('common:cancel')}
                      disabled={busy}
                      onPress={() => setConfirming(undefined)}
                    />
                    <Button
                      compact
                      kind="danger"
                      title={t('common:confirm')}
                      busy={busy}
                      onPress={() => run(item.id)}
                    />
                  </View>
                ) : (
                  <Button
                    compact
                    kind="quietDanger"
                    title={t('rolesList.revoke')}
                    disabled={busy}
                    onPress={() => setConfirming(item.id)}
                    style={styles.revoke}
                  />
                )}
              </AssignmentCard>
            )}
          />
        )}
      </Loaded>
    </AdminSidebarShell>
  );
}

function Summary({
  counts,
  mayAssign,
}: {
  counts: [role: string, holders: number][];
  mayAssign: boolean;
}) {
  const { t, i18n } = useTranslation('admin');
  // Adds up the holders of the roles, not rows or people: [['A', 2], ['B', 3]] gives 5. Expired
  // assignments are listed below but not counted, so the total can be smaller than the list, and
  // an account with two roles counts twice.
  const total = counts.reduce((sum, [, holders]) => sum + holders, 0);
  return (
    <View style={styles.summary}>
      <Card style={listRowCardStyle}>
        <Txt size="xxl" weight="bold">
          {total.toLocaleString(i18n.language)}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {t('rolesList.title')}
        </Txt>
        <View style={styles.pills}>
          {counts.map(([role, holders]) => (
            <Pill key={role} label={`${role} · ${holders}`} />
          ))}
        </View>
      </Card>
      {mayAssign && (
        <Button
          icon="add-circle-outline"
          title={t('rolesList.assignButton')}
          onPress={() => router.push('/(admin)/roles/assign')}
        />
      )}
    </View>
  );
}

function AssignmentCard({
  row: { account_id, granted_at, role, profile },
  children,
}: {
  row: AdminRoleAssignment;
  children: React.ReactNode;
}) {
  const { t, i18n } = useTranslation('admin');
  // Without a profile there is no name: the avatar falls back to the account's id, and the text
  // says that the profile is unknown. The id is shown either way.
  const name = profile?.display_name;
  return (
    <Card style={listRowCardStyle}>
      <View style={styles.person}>
        <Avatar name={name ?? account_id} seed={account_id} size={40} />
        <View style={styles.words}>
          <Txt weight="semibold">
            {profile
              ? t('rolesList.accountName', { name, handle: profile.handle })
              : t('rolesList.unknownProfile')}
          </Txt>
          <Txt size="sm" color="textSecondary">
            {t('rolesList.grantedOn', { date: formatDateTime(granted_at, i18n.language) })}
          </Txt>
          <Txt size="xs" color="textSecondary">
            {t('rolesList.account', { accountId: account_id })}
          </Txt>
        </View>
      </View>
      <View style={styles.end}>
        <Pill label={role} tone="primary" />
        {children}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.sm, padding: spacing.md, paddingBottom: spacing.xl },
  summary: { gap: spacing.md, marginBottom: spacing.sm },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
  person: { flexDirection: 'row', gap: spacing.sm },
  words: { flex: 1, gap: 2 },
  end: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
    minHeight: 44,
  },
  notice: { flexShrink: 1, fontStyle: 'italic' },
  buttons: { flexDirection: 'row', gap: spacing.sm },
  revoke: { alignSelf: 'center' },
});
