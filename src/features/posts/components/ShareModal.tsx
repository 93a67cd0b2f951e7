import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '#/ui/BottomSheet';
import { Button } from '#/ui/Button';
import { TextField } from '#/ui/TextField';
import { spacing } from '#/ui/tokens';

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
  /** Tells whether the post was shared. */
  onSubmit: (comment: string) => Promise<boolean>;
  onClose: () => void;
}) {
  const { t } = useTranslation(['interactions', 'common']);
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
      <View style={styles.buttons}>
        <Button compact kind="ghost" title={t('common:cancel')} onPress={onClose} />
        <Button
          compact
          title={t(submitting ? 'share.sharing' : 'share.submitButton')}
          aria-label={t('share.submitButton')}
          disabled={submitting}
          onPress={submit}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
