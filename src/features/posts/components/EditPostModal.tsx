import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { cutText } from '#/core/text-length';
import { BottomSheet } from '#/ui/BottomSheet';
import { Button } from '#/ui/Button';
import { TextField } from '#/ui/TextField';
import { spacing } from '#/ui/tokens';

interface EditorProps {
  initialBody: string;
  saving: boolean;
  error: string | null;
  maxLength: number;
  onSave: (body: string) => void;
  onCancel: () => void;
}

/** Changes the text of a post. */
export function EditPostModal({ visible, ...editor }: EditorProps & { visible: boolean }) {
  const { t } = useTranslation('interactions');
  return (
    <BottomSheet visible={visible} onClose={editor.onCancel} title={t('postMenu.editTitle')}>
      <Editor {...editor} />
    </BottomSheet>
  );
}

// Comes and goes with the sheet, so that each opening starts from the post's own text.
function Editor({ initialBody, saving, error, maxLength, onSave, onCancel }: EditorProps) {
  const { t } = useTranslation(['interactions', 'common']);
  const [text, setText] = useState(initialBody);
  return (
    <>
      <TextField
        label={t('postMenu.editTitle')}
        hideLabel
        multiline
        counter
        maxLength={maxLength}
        value={text}
        onChangeText={(next) => setText(cutText(next, maxLength))}
        error={error}
      />
      <View style={styles.buttons}>
        <Button
          compact
          kind="ghost"
          title={t('common:cancel')}
          disabled={saving}
          onPress={onCancel}
        />
        <Button
          compact
          title={t(saving ? 'common:loading' : 'common:save')}
          disabled={saving}
          onPress={() => onSave(text.trim())}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
