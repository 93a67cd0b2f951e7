import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { BottomSheet } from '#/ui/BottomSheet';
import { FormButtons } from '#/ui/FormButtons';
import { LoadedForm } from '#/ui/Loaded';
import { EmptyState } from '#/ui/states';
import { TextField } from '#/ui/TextField';
import { changePost, removePost } from '../post-changes';
import { type FullPost, postQuery } from '../posts';

interface EditorProps {
  saving: boolean;
  error: string | null;
  maxLength: number;
  onSave: (body: string) => void;
  onCancel: () => void;
}

interface StoredTextProps extends EditorProps {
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
  const query = useQuery({ ...postQuery(postId, actor), staleTime: 0 });
  return (
    <LoadedForm query={query}>
      {(post) => <Editor postId={postId} post={post} {...editor} />}
    </LoadedForm>
  );
}

function Editor({
  postId,
  post,
  saving,
  error,
  maxLength,
  onSave,
  onCancel,
}: EditorProps & { postId: string; post: FullPost | null }) {
  const { t } = useTranslation('interactions');
  // As it was when the editor opened: what is typed stays, whatever becomes of the post.
  const [opened] = useState(post);
  const [text, setText] = useState(post?.body ?? '');
  // The lists may still show what stood there before: what was just read is newer, however the editor closes.
  const isGone = post === null;
  const body = post?.body ?? null;
  useEffect(() => {
    if (isGone) removePost(postId);
    else changePost(postId, (shown) => ({ ...shown, body }));
  }, [postId, isGone, body]);
  if (!opened) return <EmptyState icon="document-text-outline" title={t('postDetail.notFound')} />;
  const save = () => {
    const typed = text.trim();
    // Sent unchanged, it would undo what a colleague has corrected since. After a failure, though, it may take back
    // what has arrived all the same.
    if (!error && typed === (opened.body ?? '')) onCancel();
    else onSave(typed);
  };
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
      <FormButtons busy={saving} onCancel={onCancel} onSave={save} />
    </>
  );
}
