/*
 * Offers the actions for one comment in a bottom sheet: copy and report, or copy, edit and delete
 * if it is the actor's own. Copying, reporting and editing close the sheet at once, while deleting
 * first swaps the list for a question in the same sheet. Editing is handed over late: a flag is
 * set, the sheet closes, and the caller is told when the content unmounts.
 */
import { router } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type Comment, deleteComment } from '#/features/posts/comments';
import { copyText } from '#/platform/clipboard';
import { ActionList } from '#/ui/ActionList';
import { BottomSheet } from '#/ui/BottomSheet';
import { DeleteQuestion } from '#/ui/ConfirmDeleteSheet';
import { useAction } from '#/ui/use-action';

interface MenuProps {
  comment: Comment;
  /**
   * Chooses between edit and delete on one side and report on the other.
   */
  isOwn: boolean;
  /** Called once the menu has closed. */
  onEdit: () => void;
  /**
   * Runs after onClose, once the deletion has succeeded.
   */
  onDeleted: () => void;
  onClose: () => void;
}

/**
 * Keeps visible for the sheet and passes the rest on to its content.
 */
export function CommentMenu({ visible, ...menu }: MenuProps & { visible: boolean }) {
  const { t } = useTranslation('interactions');
  return (
    <BottomSheet visible={visible} onClose={menu.onClose} label={t('postDetail.menuLabel')}>
      <Menu {...menu} />
    </BottomSheet>
  );
}

// Mounted with the sheet, so that it always opens on its entries.
function Menu({ comment, isOwn, onEdit, onDeleted, onClose }: MenuProps) {
  const { t } = useTranslation('interactions');
  const [confirming, setConfirming] = useState(false);

  // The editor opens after the sheet has closed, which would otherwise take the focus back.
  const edits = useRef(false);
  // Reads the onEdit of the latest render, although the cleanup that calls it was set up on
  // mounting.
  const leave = useEffectEvent(() => {
    if (edits.current) onEdit();
  });
  // With no dependencies the cleanup waits for the unmount. Closing without choosing edit leaves
  // the flag false, and nothing is reported.
  useEffect(() => () => leave(), []);
  const edit = () => {
    edits.current = true;
    onClose();
  };

  // A failed copy is dropped silently, and the sheet closes without waiting for the result.
  const copy = () => {
    copyText(comment.body).catch(() => undefined);
    onClose();
  };
  // Closes the sheet before the report screen is pushed on top of the discussion.
  const report = () => {
    onClose();
    router.push({
      pathname: '/(app)/(modals)/report/[targetType]/[targetId]/reason',
      params: { targetType: 'comment', targetId: comment.id },
    });
  };
  // If the deletion fails, neither callback runs: the question stays open with its error and can
  // be confirmed again.
  const remove = useAction(async () => {
    await deleteComment(comment.id);
    onClose();
    onDeleted();
  });

  if (confirming) {
    return (
      <DeleteQuestion
        message={t('postDetail.confirmDeleteComment')}
        loading={remove.busy}
        error={remove.error}
        onCancel={() => setConfirming(false)}
        onConfirm={remove.run}
      />
    );
  }
  const copying = {
    icon: 'copy-outline',
    label: t('postDetail.copyComment'),
    onPress: copy,
  } as const;
  return (
    <ActionList
      actions={
        isOwn
          ? [
              copying,
              { icon: 'pencil-outline', label: t('postDetail.editComment'), onPress: edit },
              {
                icon: 'trash-outline',
                label: t('postDetail.deleteComment'),
                danger: true,
                // Deletes nothing yet; cancelling the question leads back to the list.
                onPress: () => setConfirming(true),
              },
            ]
          : [
              copying,
              {
                icon: 'flag-outline',
                label: t('postDetail.reportComment'),
                danger: true,
                onPress: report,
              },
            ]
      }
    />
  );
}
