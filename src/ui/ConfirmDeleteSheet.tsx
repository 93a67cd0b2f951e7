import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CenteredCard } from './CenteredCard';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { spacing } from './tokens';
import { centeredTouchTarget } from './touch';

/** The question before something is deleted for good. The caller deletes, and tells of failures. */
export function ConfirmDeleteSheet({
  visible,
  message,
  loading = false,
  onCancel,
  onConfirm,
}: {
  visible: boolean;
  message: string;
  loading?: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('common');
  return (
    <CenteredCard visible={visible} onClose={onCancel} label={message}>
      <Txt size="sm">{message}</Txt>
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
    </CenteredCard>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
