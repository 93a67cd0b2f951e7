/*
 * Shows what can be done with one message in a bottom sheet: reactions on top, actions below, and
 * a delete question in place of both once deleting is chosen. The caller owns which message is
 * open and hears of each choice through callbacks. Most choices close the sheet before they act,
 * but a deletion closes it only after it has succeeded.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { ReactionRow } from '#/features/reactions/ReactionPicker';
import type { PostReaction } from '#/features/reactions/reaction-kinds';
import { copyText } from '#/platform/clipboard';
import { type Action, ActionList } from '#/ui/ActionList';
import { BottomSheet } from '#/ui/BottomSheet';
import { DeleteQuestion } from '#/ui/ConfirmDeleteSheet';
import { useAction } from '#/ui/use-action';
import { useLast } from '#/ui/use-last';
import { deleteMessage, isOwnMessage, type Message } from '../messages';

interface MenuProps {
  conversationId: string;
  me: ActiveActor;
  onReact: (message: Message, kind: PostReaction) => void;
  onReply: (message: Message) => void;
  onDetails: (message: Message) => void;
  onClose: () => void;
}

/**
 * A null message hides the sheet. Visibility follows message while the content follows last, so
 * the entries need not vanish at the moment the sheet is told to close.
 */
export function MessageMenu({ message, ...menu }: MenuProps & { message: Message | null }) {
  const { t } = useTranslation('messaging');
  const last = useLast(message);
  return (
    <BottomSheet visible={message !== null} onClose={menu.onClose} label={t('thread.menu.label')}>
      {last && <Menu message={last} {...menu} />}
    </BottomSheet>
  );
}

// Mounted with the sheet, so that it always opens on its entries.
function Menu({
  conversationId,
  me,
  message,
  onReact,
  onReply,
  onDetails,
  onClose,
}: MenuProps & { message: Message }) {
  const { t } = useTranslation('messaging');
  // Swaps the content within the same sheet; cancelling the question leads back to the entries.
  const [confirming, setConfirming] = useState(false);
  // Picks the wording only. deleteMessage makes the same test again, so the question agrees with
  // what happens: deleted for everybody, or hidden for oneself.
  const own = isOwnMessage(me, message);
  // If the deletion throws, onClose is not reached: the question stays open with the error and can
  // be confirmed again.
  const remove = useAction(async () => {
    await deleteMessage(conversationId, me, message);
    onClose();
  });
  if (confirming) {
    return (
      <DeleteQuestion
        message={t(own ? 'thread.confirmDeleteMessage' : 'thread.confirmDeleteForMe')}
        loading={remove.busy}
        error={remove.error}
        onCancel={() => setConfirming(false)}
        onConfirm={remove.run}
      />
    );
  }
  const { id, body } = message;
  // The sheet is told to close before act runs, so that a new screen or the reply field does not
  // have to compete with it.
  const closeAnd = (act: () => void) => () => {
    onClose();
    act();
  };
  // Copying is offered only where there is text: five entries with a body, four for a photo alone.
  const actions: Action[] = [
    {
      label: t('thread.menu.replyLabel'),
      icon: 'return-down-forward',
      onPress: closeAnd(() => onReply(message)),
    },
    {
      label: t('thread.menu.forwardLabel'),
      icon: 'arrow-redo-outline',
      onPress: closeAnd(() =>
        router.push({ pathname: '/(app)/(messages)/forward', params: { messageId: id } }),
      ),
    },
    ...(body
      ? [
          {
            label: t('thread.menu.copyLabel'),
            icon: 'copy-outline' as const,
            onPress: closeAnd(() => void copyText(body)),
          },
        ]
      : []),
    {
      label: t('thread.menu.detailsLabel'),
      icon: 'information-circle-outline',
      // Not wrapped in closeAnd: what becomes of the sheet is left to onDetails.
      onPress: () => onDetails(message),
    },
    {
      label: t(own ? 'thread.menu.deleteLabel' : 'thread.menu.deleteForMeLabel'),
      icon: 'trash-outline',
      danger: true,
      onPress: () => setConfirming(true),
    },
  ];
  return (
    <>
      <ReactionRow
        onSelect={(kind) => {
          // The same order as in closeAnd. The message is held by this render, so onReact still
          // gets it after the caller has let go of it.
          onClose();
          onReact(message, kind);
        }}
      />
      <ActionList actions={actions} />
    </>
  );
}
