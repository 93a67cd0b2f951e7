import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { ActionList } from '#/ui/ActionList';
import { BottomSheet } from '#/ui/BottomSheet';
import { DeleteQuestion } from '#/ui/ConfirmDeleteSheet';
import { useAction } from '#/ui/use-action';
import { useLast } from '#/ui/use-last';
import { type Conversation, hideConversation } from '../conversations';

export function ConversationMenu({
  actor,
  conversation,
  onClose,
}: {
  actor: ActiveActor;
  conversation: Conversation | null;
  onClose: () => void;
}) {
  const { t } = useTranslation('messaging');
  const last = useLast(conversation);
  return (
    <BottomSheet
      visible={conversation !== null}
      onClose={onClose}
      label={t('list.menu.deleteLabel')}
    >
      {last && <Menu key={last.id} actor={actor} conversation={last} onClose={onClose} />}
    </BottomSheet>
  );
}

// Mounted with the sheet, so that it always opens on its entries.
function Menu({
  actor,
  conversation,
  onClose,
}: {
  actor: ActiveActor;
  conversation: Conversation;
  onClose: () => void;
}) {
  const { t } = useTranslation('messaging');
  const [confirming, setConfirming] = useState(false);
  const hide = useAction(async () => {
    await hideConversation(actor, conversation);
    onClose();
  });
  if (confirming) {
    return (
      <DeleteQuestion
        message={t('list.menu.confirmDelete')}
        loading={hide.busy}
        error={hide.error}
        onCancel={() => setConfirming(false)}
        onConfirm={hide.run}
      />
    );
  }
  return (
    <ActionList
      actions={[
        {
          label: t('list.menu.deleteLabel'),
          icon: 'trash-outline',
          danger: true,
          onPress: () => setConfirming(true),
        },
      ]}
    />
  );
}
