import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CenteredCard } from './CenteredCard';
import { ErrorTooltip } from './ErrorTooltip';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { spacing } from './tokens';
import { centeredTouchTarget } from './touch';

interface DeleteQuestionProps {
  message: string;
  loading?: boolean;
  /** Why the deletion failed. */
  error?: string | null;
  onCancel: () => void;
  onConfirm: () => void;
}

/** The question before something is deleted for good. The caller deletes, and closes it. */
export function ConfirmDeleteSheet({
  visible,
  ...question
}: DeleteQuestionProps & { visible: boolean }) {
  return (
    <CenteredCard visible={visible} onClose={question.onCancel} label={question.message}>
      <DeleteQuestion {...question} />
    </CenteredCard>
  );
}

/** The same question inside a menu or sheet that is open already. */
export function DeleteQuestion({
  message,
  loading = false,
  error,
  onCancel,
  onConfirm,
}: DeleteQuestionProps) {
  const colors = useColors();
  const { t } = useTranslation('common');
  return (
    <>
      <Txt size="sm">{message}</Txt>
      <ErrorTooltip message={error} />
      <View style={styles.buttons}>
        <Tap
          aria-label={t('cancel')}
          disabled={loading}
          onPress={onCancel}
          style={centeredTouchTarget}
        >
          <Txt size="sm" weight="semibold" color="textSecondary">
            {t('cancel')}
          </Txt>
        </Tap>
        <Tap
          aria-label={t('delete')}
          aria-busy={loading}
          disabled={loading}
          onPress={onConfirm}
          style={centeredTouchTarget}
        >
          {loading ? (
            <ActivityIndicator aria-hidden size="small" color={colors.danger} />
          ) : (
            <Txt size="sm" weight="bold" color="danger">
              {t('delete')}
            </Txt>
          )}
        </Tap>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
