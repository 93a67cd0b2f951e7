import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { COMMENT_MAX_LENGTH, updateComment } from '#/features/posts/comments';
import { Button } from '#/ui/Button';
import { TextField } from '#/ui/TextField';
import { spacing } from '#/ui/tokens';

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
  onChangeText: (text: string) => void;
  onSaved: () => void;
  onCancel: () => void;
  /** It stands in its place, taller than the text was: to bring its buttons into view. */
  onOpen: () => void;
}) {
  const { t } = useTranslation(['interactions', 'common']);
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const save = async () => {
    setSaving(true);
    setError(null);
    try {
      await updateComment(commentId, text);
      onSaved();
    } catch (failure) {
      setError(errorText(failure));
    }
    setSaving(false);
  };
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
        error={error}
      />
      <View style={styles.buttons}>
        <Button compact kind="ghost" title={t('common:cancel')} onPress={onCancel} />
        <Button
          compact
          title={t(saving ? 'postDetail.sending' : 'postDetail.saveEdit')}
          disabled={saving || !text.trim()}
          onPress={save}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: spacing.sm, paddingVertical: spacing.xs },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
