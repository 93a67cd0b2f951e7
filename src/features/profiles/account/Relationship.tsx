import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, useIdentityStore } from '#/core/actor';
import { useRealtimeRefresh } from '#/core/realtime';
import { startOrRequestConversation } from '#/features/messaging/start';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import {
  answerFriendRequest,
  friendshipQuery,
  removeFriend,
  sendFriendRequest,
} from '../friends/friends';

/** Buttons to write to a person and to be friends. A Page can do neither. */
export function Relationship({ accountId, actor }: { accountId: string; actor: ActiveActor }) {
  if (actor.kind === 'PAGE') return <PageBanner page={actor} />;
  return (
    <View style={styles.row}>
      <MessageButton accountId={accountId} />
      <FriendControl ownId={actor.accountId} accountId={accountId} />
    </View>
  );
}

function MessageButton({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const [isRequested, setRequested] = useState(false);
  const navigation = useNavigation();
  // Once answered, the button opens the conversation, or asks again. Of this column's rows, people hear of their own alone.
  useRealtimeRefresh(
    'message-request',
    isRequested
      ? [{ table: 'message_requests', event: 'UPDATE', filter: `to_account_id=eq.${accountId}` }]
      : [],
    () => setRequested(false),
    { onlyTells: true },
  );
  const write = useAction(
    async () => {
      const { kind, id } = await startOrRequestConversation(accountId);
      if (kind === 'request') setRequested(true);
      else if (navigation.isFocused())
        router.push({ pathname: '/(app)/(messages)/[id]', params: { id } });
    },
    { toast: true },
  );
  return (
    <Button
      compact
      icon="chatbubble-outline"
      title={t(isRequested ? 'accountProfile.messageRequestSent' : 'accountProfile.messageButton')}
      aria-label={t('accountProfile.messageButton')}
      busy={write.busy}
      disabled={isRequested}
      onPress={() => write.run()}
      style={styles.half}
    />
  );
}

function FriendControl({ ownId, accountId }: { ownId: string; accountId: string }) {
  const { t } = useTranslation(['pages', 'common']);
  const {
    data: friendship,
    isError,
    isFetching,
    refetch,
  } = useQuery({
    ...friendshipQuery(ownId, accountId),
    subscribed: useIsFocused(),
  });
  useRealtimeRefresh(
    'friendship',
    // Of this column's rows, people hear of their own alone.
    [{ table: 'friendships', filter: `account_a_id=eq.${[ownId, accountId].sort()[0]}` }],
    () => void refetch(),
  );
  const change = useAction((work: () => Promise<unknown>) => work(), {
    toast: true,
    settles: true,
  });
  const { busy } = change;
  if (!friendship) {
    return (
      <Button
        compact
        kind="secondary"
        title={t(isError ? 'common:retry' : 'common:loading')}
        busy={isFetching}
        onPress={() => refetch()}
        style={styles.half}
      />
    );
  }
  const { id, state } = friendship;

  if (state === 'PENDING_RECEIVED' && id) {
    const answer = (accept: boolean) => change.run(() => answerFriendRequest(id, accept));
    return (
      <View style={[styles.row, styles.fill]}>
        <Button
          compact
          title={t('accountProfile.acceptFriend')}
          disabled={busy}
          onPress={() => answer(true)}
          style={styles.half}
        />
        <Button
          compact
          kind="secondary"
          title={t('accountProfile.declineFriend')}
          disabled={busy}
          onPress={() => answer(false)}
          style={styles.half}
        />
      </View>
    );
  }
  if (state === 'ACCEPTED') {
    return (
      <Button
        compact
        kind="secondary"
        icon="checkmark"
        title={t('accountProfile.friends')}
        aria-label={t('accountProfile.removeFriend')}
        busy={busy}
        onPress={() => change.run(() => removeFriend(accountId))}
        style={styles.half}
      />
    );
  }
  const isSent = state === 'PENDING_SENT';
  return (
    <Button
      compact
      kind="secondary"
      icon={isSent ? undefined : 'person-add-outline'}
      title={t(isSent ? 'accountProfile.friendRequestSent' : 'accountProfile.addFriend')}
      busy={busy}
      disabled={isSent}
      onPress={() => change.run(() => sendFriendRequest(accountId))}
      style={styles.half}
    />
  );
}

/** Explains that a Page can't do anything here; pressing it switches back to the person. */
function PageBanner({ page }: { page: Extract<ActiveActor, { kind: 'PAGE' }> }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const setActive = useIdentityStore((state) => state.setActive);
  const { pageId, pageName, pageAvatarUrl } = page;
  return (
    <Tap
      aria-label={t('switchProfile.switchedToProfile')}
      onPress={() => setActive({ type: 'PROFILE' })}
      style={[styles.banner, { backgroundColor: colors.primaryTint }]}
    >
      <Avatar uri={pageAvatarUrl} name={pageName} seed={pageId} size={iconSize.xl} />
      <Txt size="sm" style={styles.fill}>
        {`${t('accountProfile.viewingAsPage', { name: pageName })}\n${t('accountProfile.pageActionsUnavailable')}`}
      </Txt>
      <Icon name="swap-horizontal" size={iconSize.md} color={colors.primary} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm },
  fill: { flex: 1 },
  half: { flex: 1, paddingHorizontal: spacing.sm },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: radius.lg,
  },
});
