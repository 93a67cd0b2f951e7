import { router } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { type Comment, deleteComment } from '#/features/posts/comments';
import { copyText } from '#/platform/clipboard';
import { ActionList } from '#/ui/ActionList';
import { BottomSheet } from '#/ui/BottomSheet';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';

interface MenuProps {
  comment: Comment;
  isOwn: boolean;
  /** Is told once the menu has gone. */
  onEdit: () => void;
  onDeleted: () => void;
  onClose: () => void;
}

export function CommentMenu({ visible, ...menu }: MenuProps & { visible: boolean }) {
  const { t } = useTranslation('interactions');
  return (
    <BottomSheet visible={visible} onClose={menu.onClose} label={t('postDetail.menuLabel')}>
      <Menu {...menu} />
    </BottomSheet>
  );
}

// Comes and goes with the sheet, which always opens on its rows.
function Menu({ comment, isOwn, onEdit, onDeleted, onClose }: MenuProps) {
  const { t } = useTranslation(['interactions', 'common']);
  const [confirming, setConfirming] = useState(false);
  const [deleting, setDeleting] = useState(false);
  const [error, setError] = useState<string | null>(null);

  // The form takes the focus, which the closing sheet first gives back to whoever had it.
  const edits = useRef(false);
  const leave = useEffectEvent(() => {
    if (edits.current) onEdit();
  });
  useEffect(() => () => leave(), []);
  const edit = () => {
    edits.current = true;
    onClose();
  };

  const copy = () => {
    copyText(comment.body).catch(() => undefined);
    onClose();
  };
  const report = () => {
    onClose();
    router.push({
      pathname: '/(app)/(modals)/report/[targetType]/[targetId]/reason',
      params: { targetType: 'comment', targetId: comment.id },
    });
  };
  const remove = async () => {
    setDeleting(true);
    setError(null);
    try {
      await deleteComment(comment.id);
      onClose();
      onDeleted();
    } catch (failure) {
      setError(errorText(failure));
    }
    setDeleting(false);
  };

  if (confirming) {
    return (
      <>
        <Txt>{t('postDetail.confirmDeleteComment')}</Txt>
        <ErrorTooltip message={error} />
        <View style={styles.buttons}>
          <Button
            compact
            kind="ghost"
            title={t('common:cancel')}
            onPress={() => setConfirming(false)}
          />
          <Button
            compact
            kind="danger"
            title={t('common:delete')}
            busy={deleting}
            onPress={remove}
          />
        </View>
      </>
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

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
