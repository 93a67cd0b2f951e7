import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RestingRows } from '#/ui/resting-rows';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { useRowActions } from '#/ui/use-row-actions';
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
  const answers = useRowActions();
  const answer = ({ page_id: id }: Invitation, accept: boolean) =>
    answers.run(`${id} ${accept}`, () => answerInvitation(accountId, id, accept));
  return (
    <Loaded query={query}>
      {(invitations) =>
        invitations.length === 0 ? (
          <EmptyState icon="mail-open-outline" title={t('pageInvites.empty')} />
        ) : (
          <RestingRows rows={invitations.map(({ page_id }) => page_id)}>
            <View>
              {invitations.map((invitation) => (
                <InvitationRow
                  key={invitation.page_id}
                  invitation={invitation}
                  given={[true, false].find((accept) =>
                    answers.isBusy(`${invitation.page_id} ${accept}`),
                  )}
                  onAnswer={(accept) => answer(invitation, accept)}
                />
              ))}
            </View>
          </RestingRows>
        )
      }
    </Loaded>
  );
}

function InvitationRow({
  invitation,
  given,
  onAnswer,
}: {
  invitation: Invitation;
  /** The answer that is under way. */
  given?: boolean;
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
      <View style={styles.buttons}>
        <Button
          compact
          kind="secondary"
          removesRow
          title={t('pageInvites.declineButton')}
          busy={given === false}
          disabled={given !== undefined}
          onPress={() => onAnswer(false)}
          style={styles.button}
        />
        <Button
          compact
          removesRow
          title={t('pageInvites.acceptButton')}
          busy={given === true}
          disabled={given !== undefined}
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
