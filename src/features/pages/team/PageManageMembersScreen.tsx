import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ConfirmDeleteSheet } from '#/ui/ConfirmDeleteSheet';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { AboveRows, RestingRows } from '#/ui/resting-rows';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useRowActions } from '#/ui/use-row-actions';
import { MANAGERS, ManageScreen } from '../components/ManageScreen';
import { isLimitReached } from '../limit-state';
import { type TeamQuota, useTeamQuota } from '../quota';
import { roleText } from '../roles';
import { TeamLimitBanner, TeamQuotaSummary } from './TeamQuota';
import { cancelInvitation, removeFromTeam, type TeamMember, teamQuery } from './team';

/** Who works in a Page. Its owner and admins invite and remove people. */
export function PageManageMembersScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen title={t('manage.membersTitle')}>
      {(pageId, role) => <Team pageId={pageId} isManager={MANAGERS.includes(role)} />}
    </ManageScreen>
  );
}

function Team({ pageId, isManager }: { pageId: string; isManager: boolean }) {
  const { t } = useTranslation('pages');
  const query = useQuery({ ...teamQuery(pageId), subscribed: useIsFocused() });
  const quota = useTeamQuota(pageId);
  const [leaving, setLeaving] = useState<TeamMember | null>(null);
  const remove = useAction((id: string) => removeFromTeam(pageId, id), { toast: true });
  const uninvite = useRowActions();
  const confirm = async () => {
    if (leaving) await remove.run(leaving.account_id);
    setLeaving(null);
  };
  const suspended = new Set(
    quota?.slots.filter(({ status }) => status === 'SUSPENDED').map(({ account_id }) => account_id),
  );
  const rowOf = (member: TeamMember) => (
    <MemberRow
      key={member.account_id}
      member={member}
      isSuspended={suspended.has(member.account_id)}
      busy={uninvite.isBusy(member.account_id)}
      onRemove={
        isManager && member.role !== 'OWNER'
          ? () =>
              member.accepted_at
                ? setLeaving(member)
                : uninvite.run(member.account_id, () => cancelInvitation(pageId, member.account_id))
          : undefined
      }
    />
  );
  return (
    <Loaded query={query}>
      {(team) => {
        const members = team.filter(({ accepted_at }) => accepted_at);
        const invited = team.filter(({ accepted_at }) => !accepted_at);
        return (
          <RestingRows rows={[...invited, ...members].map(({ account_id }) => account_id)}>
            {isManager && (
              <AboveRows>
                <Invite pageId={pageId} quota={quota} />
              </AboveRows>
            )}
            {isManager && invited.length > 0 && (
              <View>
                <Txt heading={2} size="sm" weight="semibold" color="textSecondary">
                  {t('manage.pendingInvitesTitle')}
                </Txt>
                {invited.map(rowOf)}
              </View>
            )}
            {members.length > 0 ? (
              <View>
                {isManager && invited.length > 0 && (
                  <Txt heading={2} size="sm" weight="semibold" color="textSecondary">
                    {t('manage.membersTitle')}
                  </Txt>
                )}
                {members.map(rowOf)}
              </View>
            ) : (
              <EmptyState icon="people-outline" title={t('manage.emptyMembers')} />
            )}
            <ConfirmDeleteSheet
              visible={leaving !== null}
              message={t('manage.confirmRemoveMemberBody', { name: leaving?.person?.name ?? '' })}
              loading={remove.busy}
              onCancel={() => setLeaving(null)}
              onConfirm={confirm}
            />
          </RestingRows>
        );
      }}
    </Loaded>
  );
}

function Invite({ pageId, quota }: { pageId: string; quota?: TeamQuota }) {
  const { t } = useTranslation('pages');
  const isFull = quota !== undefined && isLimitReached(quota.state);
  return (
    <View style={styles.invite}>
      {quota && <TeamQuotaSummary quota={quota} />}
      <Button
        kind="secondary"
        icon={isFull ? 'lock-closed' : 'person-add-outline'}
        title={t('manage.inviteRow')}
        disabled={isFull}
        onPress={() =>
          router.push({ pathname: '/(app)/page/[id]/manage/invite', params: { id: pageId } })
        }
      />
      {quota && <TeamLimitBanner pageId={pageId} quota={quota} />}
    </View>
  );
}

function MemberRow({
  member,
  isSuspended,
  busy,
  onRemove,
}: {
  member: TeamMember;
  isSuspended: boolean;
  busy: boolean;
  onRemove?: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { account_id: id, person, accepted_at } = member;
  const name = person?.name ?? '';
  const open = () => router.push({ pathname: '/(app)/account/[id]', params: { id } });
  return (
    <View>
      <ListRow
        title={name}
        subtitle={t(roleText(member.role))}
        avatar={{ name, uri: person?.avatarUrl, seed: id }}
        onPress={accepted_at ? open : undefined}
        action={
          onRemove && (
            <IconButton
              icon={accepted_at ? 'person-remove-outline' : 'close'}
              label={t(accepted_at ? 'manage.removeMemberLabel' : 'manage.cancelInviteLabel')}
              color="danger"
              removesRow
              disabled={busy}
              onPress={onRemove}
            />
          )
        }
      />
      {isSuspended && (
        <View style={styles.suspended}>
          <Icon name="pause-circle-outline" size={iconSize.sm} color={colors.warning} />
          <Txt size="sm" color="warning">
            {t('teamQuota.suspendedLabel')}
          </Txt>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  invite: { gap: spacing.sm },
  // Under the name, beside the avatar.
  suspended: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    marginTop: -spacing.sm,
    paddingLeft: 56,
    paddingBottom: spacing.sm,
  },
});
