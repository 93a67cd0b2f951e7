import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BottomSheet } from '#/ui/BottomSheet';
import { FormButtons } from '#/ui/FormButtons';
import { TextField } from '#/ui/TextField';

const COMMENT_MAX_LENGTH = 1000;

/** Shares a post with a few words, or without. What was typed stays until it has been shared. */
export function ShareModal({
  visible,
  submitting,
  error,
  onSubmit,
  onClose,
}: {
  visible: boolean;
  submitting: boolean;
  error: string | null;
  /** Resolves to whether the post was shared. */
  onSubmit: (comment: string) => Promise<boolean>;
  onClose: () => void;
}) {
  const { t } = useTranslation('interactions');
  const [comment, setComment] = useState('');
  const submit = async () => {
    if (await onSubmit(comment.trim())) setComment('');
  };
  return (
    <BottomSheet visible={visible} onClose={onClose} title={t('share.title')}>
      <TextField
        label={t('share.commentAccessibilityLabel')}
        hideLabel
        placeholder={t('share.commentPlaceholder')}
        multiline
        maxLength={COMMENT_MAX_LENGTH}
        value={comment}
        onChangeText={setComment}
        error={error}
      />
      <FormButtons
        saveTitle={t('share.submitButton')}
        busy={submitting}
        onCancel={onClose}
        onSave={submit}
      />
    </BottomSheet>
  );
}
