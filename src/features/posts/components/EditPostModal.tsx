import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BottomSheet } from '#/ui/BottomSheet';
import { FormButtons } from '#/ui/FormButtons';
import { TextField } from '#/ui/TextField';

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

// Mounted with the sheet, so that it always opens with the post's text.
function Editor({ initialBody, saving, error, maxLength, onSave, onCancel }: EditorProps) {
  const { t } = useTranslation('interactions');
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
        onChangeText={setText}
        error={error}
      />
      <FormButtons busy={saving} onCancel={onCancel} onSave={() => onSave(text.trim())} />
    </>
  );
}
