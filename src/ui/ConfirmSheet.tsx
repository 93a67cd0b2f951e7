import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CenteredCard } from './CenteredCard';
import { ErrorTooltip } from './ErrorTooltip';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { spacing } from './tokens';
import { centeredTouchTarget } from './touch';
import { useReady } from './use-ready';

export interface QuestionProps {
  message: string;
  /** What happens, in a word or two: "Suspendre", not "OK". */
  confirmLabel: string;
  /** For what can't be undone, or hurts somebody. */
  danger?: boolean;
  loading?: boolean;
  /** Why it failed. */
  error?: string | null;
  /** Below the message: what has to be said along with it, such as a reason. */
  children?: ReactNode;
  onCancel: () => void;
  onConfirm: () => void;
}

/** The question before something that matters is done. The caller does it, and closes the question. */
export function ConfirmSheet({ visible, ...question }: QuestionProps & { visible: boolean }) {
  return (
    <CenteredCard visible={visible} onClose={question.onCancel} label={question.message}>
      <ConfirmQuestion {...question} />
    </CenteredCard>
  );
}

/** The same question inside a menu or sheet that is open already. */
export function ConfirmQuestion({
  message,
  confirmLabel,
  danger = false,
  loading = false,
  error,
  children,
  onCancel,
  onConfirm,
}: QuestionProps) {
  const colors = useColors();
  const { t } = useTranslation('common');
  const color = danger ? 'danger' : 'primary';
  const isReady = useReady();
  return (
    <>
      <Txt size="sm">{message}</Txt>
      {children}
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
          aria-label={confirmLabel}
          aria-busy={loading}
          disabled={loading || !isReady}
          onPress={onConfirm}
          style={centeredTouchTarget}
        >
          {loading ? (
            <ActivityIndicator aria-hidden size="small" color={colors[color]} />
          ) : (
            <Txt size="sm" weight="bold" color={color}>
              {confirmLabel}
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
