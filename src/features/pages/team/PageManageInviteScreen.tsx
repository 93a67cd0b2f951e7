import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { CancelButton } from '#/ui/FormButtons';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useSettled } from '#/ui/use-settled';
import { MANAGERS, ManageScreen } from '../components/ManageScreen';
import { isLimitReached } from '../limit-state';
import { useTeamQuota } from '../quota';
import { roleText } from '../roles';
import { TeamLimitBanner, TeamQuotaSummary } from './TeamQuota';
import {
  type FoundProfile,
  INVITED_ROLES,
  type InvitedRole,
  inviteToTeam,
  profileSearchQuery,
  teamQuery,
} from './team';

/** Where the owner and admins of a Page find people for its team. */
export function PageManageInviteScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen
      title={t('manage.inviteTitle')}
      roles={MANAGERS}
      onBack={(id) => goBackOr({ pathname: '/(app)/page/[id]/manage/members', params: { id } })}
    >
      {(pageId) => <Search pageId={pageId} />}
    </ManageScreen>
  );
}

function Search({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  const [text, setText] = useState('');
  const [chosen, setChosen] = useState<FoundProfile | null>(null);
  const [invited, setInvited] = useState<string[]>([]);
  const wanted = useSettled(text.trim(), 200);
  const found = useQuery(profileSearchQuery(wanted));
  const team = useQuery(teamQuery(pageId)).data ?? [];
  const quota = useTeamQuota(pageId);
  const isFull = quota !== undefined && isLimitReached(quota.state);
  // Whom this screen invited stays in the list, to say so.
  const isNew = ({ account_id }: FoundProfile) =>
    invited.includes(account_id) || !team.some((member) => member.account_id === account_id);
  return (
    <>
      {quota && <TeamQuotaSummary quota={quota} />}
      {quota && <TeamLimitBanner pageId={pageId} quota={quota} />}
      <SearchField
        autoFocus
        value={text}
        onChange={setText}
        placeholder={t('manage.inviteSearchPlaceholder')}
      />
      {text.trim().length >= 2 && (
        <Loaded query={found}>
          {(profiles) => {
            const people = profiles.filter(isNew);
            if (people.length === 0) {
              return <EmptyState icon="search-outline" title={t('manage.inviteNoResults')} />;
            }
            return (
              <View>
                {people.map((person) => {
                  const isInvited = invited.includes(person.account_id);
                  return (
                    <ListRow
                      key={person.account_id}
                      title={person.display_name}
                      subtitle={`@${person.handle}`}
                      avatar={{
                        name: person.display_name,
                        uri: person.avatar_url,
                        seed: person.account_id,
                      }}
                      trailing={
                        isInvited && (
                          <Txt size="sm" weight="semibold" color="success">
                            {t('manage.inviteSentLabel')}
                          </Txt>
                        )
                      }
                      disabled={isInvited || isFull}
                      onPress={() => setChosen(person)}
                    />
                  );
                })}
              </View>
            );
          }}
        </Loaded>
      )}
      {chosen && (
        <RoleCard
          pageId={pageId}
          person={chosen}
          onClose={() => setChosen(null)}
          onInvited={() => {
            setInvited((all) => [...all, chosen.account_id]);
            // Meanwhile the person may have closed the card and chosen somebody else.
            setChosen((now) => (now === chosen ? null : now));
          }}
        />
      )}
    </>
  );
}

function RoleCard({
  pageId,
  person,
  onClose,
  onInvited,
}: {
  pageId: string;
  person: FoundProfile;
  onClose: () => void;
  onInvited: () => void;
}) {
  const { t } = useTranslation('pages');
  const invite = useAction(async (role: InvitedRole) => {
    await inviteToTeam(pageId, person.account_id, role);
    onInvited();
  });
  return (
    <CenteredCard visible onClose={onClose} title={t('manage.selectRoleTitle')}>
      <Txt color="textSecondary">{person.display_name}</Txt>
      <ErrorTooltip message={invite.error} />
      {INVITED_ROLES.map((role) => (
        <Button
          key={role}
          kind="secondary"
          title={t(roleText(role))}
          busy={invite.busy}
          onPress={() => invite.run(role)}
        />
      ))}
      <CancelButton disabled={invite.busy} onPress={onClose} style={styles.cancel} />
    </CenteredCard>
  );
}

const styles = StyleSheet.create({ cancel: { alignSelf: 'flex-end', marginTop: spacing.xs } });
