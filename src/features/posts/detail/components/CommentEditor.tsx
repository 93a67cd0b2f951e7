/*
 * Shows a comment's text in a field with save and cancel buttons. The draft belongs to the caller,
 * so it outlasts this component if its row is unmounted. Saving writes the draft to the backend
 * and then reports back; closing the editor is left to the caller.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { COMMENT_MAX_LENGTH, updateComment } from '#/features/posts/comments';
import { FormButtons } from '#/ui/FormButtons';
import { TextField } from '#/ui/TextField';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';

/** Changes a comment where it stands. */
export function CommentEditor({
  commentId,
  text,
  onChangeText,
  onSaved,
  onCancel,
  onOpen,
}: {
  commentId: string;
  text: string;
  /**
   * Gets the whole new text at each change; the field shows it once the caller passes it back as
   * text.
   */
  onChangeText: (text: string) => void;
  onSaved: () => void;
  onCancel: () => void;
  /** Called once the editor is laid out: it is taller than the text, so its buttons may need scrolling to. */
  onOpen: () => void;
}) {
  const { t } = useTranslation('interactions');
  // onSaved runs after the update has succeeded. A failure skips it, so the editor stays open with
  // the draft and the error under save.error.
  const save = useAction(async () => {
    await updateComment(commentId, text);
    onSaved();
  });
  return (
    <View onLayout={onOpen} style={styles.editor}>
      <TextField
        label={t('postDetail.editAccessibilityLabel')}
        hideLabel
        autoFocus
        multiline
        maxLength={COMMENT_MAX_LENGTH}
        value={text}
        onChangeText={onChangeText}
        error={save.error}
      />
      <FormButtons
        saveTitle={t('postDetail.saveEdit')}
        busy={save.busy}
        disabled={!text.trim()}
        onCancel={onCancel}
        onSave={save.run}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: spacing.sm, paddingVertical: spacing.xs },
});
