import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { roleText } from '../roles';
import { answerInvitation, type Invitation, invitationsQuery } from './invitations';

/** The Pages that a person was invited to work in. */
export function PageInvitesScreen() {
  const { t } = useTranslation('pages');
  const accountId = useAccountId();
  return (
    <Screen title={t('pageInvites.title')} onBack={() => goBackOr('/(app)/(me)/pages')}>
      {accountId && <Invitations accountId={accountId} />}
    </Screen>
  );
}

function Invitations({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery({ ...invitationsQuery(accountId), subscribed: useIsFocused() });
  const [chosen, setChosen] = useState<string | null>(null);
  const answer = useAction(
    ({ page_id: id }: Invitation, accept: boolean) => {
      setChosen(id);
      return answerInvitation(accountId, id, accept);
    },
    { settles: true },
  );
  return (
    <Loaded query={query}>
      {(invitations) =>
        invitations.length === 0 ? (
          <EmptyState icon="mail-open-outline" title={t('pageInvites.empty')} />
        ) : (
          <View>
            {invitations.map((invitation) => (
              <InvitationRow
                key={invitation.page_id}
                invitation={invitation}
                busy={answer.busy}
                isChosen={invitation.page_id === chosen}
                error={answer.error}
                onAnswer={(accept) => answer.run(invitation, accept)}
              />
            ))}
          </View>
        )
      }
    </Loaded>
  );
}

function InvitationRow({
  invitation,
  busy,
  isChosen,
  error,
  onAnswer,
}: {
  invitation: Invitation;
  busy: boolean;
  /** The one that was answered last. */
  isChosen: boolean;
  error: string | null;
  onAnswer: (accept: boolean) => void;
}) {
  const { t } = useTranslation('pages');
  const { page_id: id, name, role } = invitation;
  return (
    <View style={styles.row}>
      <ListRow
        title={name}
        subtitle={t('pageInvites.roleLabel', { role: t(roleText(role)) })}
        avatar={{ name, uri: invitation.avatar_url, seed: id, size: 48 }}
      />
      <ErrorTooltip message={isChosen ? error : null} />
      <View style={styles.buttons}>
        <Button
          compact
          kind="secondary"
          title={t('pageInvites.declineButton')}
          disabled={busy}
          onPress={() => onAnswer(false)}
          style={styles.button}
        />
        <Button
          compact
          title={t('pageInvites.acceptButton')}
          busy={busy && isChosen}
          disabled={busy}
          onPress={() => onAnswer(true)}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { paddingBottom: spacing.md },
  buttons: { flexDirection: 'row', gap: spacing.sm },
  button: { flex: 1 },
});
