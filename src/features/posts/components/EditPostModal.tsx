import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { BottomSheet } from '#/ui/BottomSheet';
import { FormButtons } from '#/ui/FormButtons';
import { LoadedForm } from '#/ui/Loaded';
import { EmptyState } from '#/ui/states';
import { TextField } from '#/ui/TextField';
import { postQuery } from '../posts';

interface EditorProps {
  initialBody: string;
  saving: boolean;
  error: string | null;
  maxLength: number;
  onSave: (body: string) => void;
  onCancel: () => void;
}

interface StoredTextProps extends Omit<EditorProps, 'initialBody'> {
  postId: string;
  actor: ActiveActor;
}

/** Changes the text of a post. */
export function EditPostModal({ visible, ...text }: StoredTextProps & { visible: boolean }) {
  const { t } = useTranslation('interactions');
  return (
    <BottomSheet visible={visible} onClose={text.onCancel} title={t('postMenu.editTitle')}>
      <StoredText {...text} />
    </BottomSheet>
  );
}

// Mounted with the sheet, so that it always opens with the stored text: a colleague may have corrected what the list
// still shows.
function StoredText({ postId, actor, ...editor }: StoredTextProps) {
  const { t } = useTranslation('interactions');
  const query = useQuery({ ...postQuery(postId, actor), staleTime: 0 });
  return (
    <LoadedForm query={query}>
      {(post) =>
        post ? (
          <Editor initialBody={post.body ?? ''} {...editor} />
        ) : (
          <EmptyState icon="document-text-outline" title={t('postDetail.notFound')} />
        )
      }
    </LoadedForm>
  );
}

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
