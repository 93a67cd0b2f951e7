import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { Button } from './Button';
import { Icon, type IconName } from './Icon';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

export function LoadingState({ label }: { label?: string }) {
  const colors = useColors();
  const { t } = useTranslation('common');
  return (
    <View role="status" aria-label={label ?? t('loading')} style={styles.state}>
      <ActivityIndicator aria-hidden color={colors.primary} />
      {label && (
        <Txt size="sm" color="textSecondary" center>
          {label}
        </Txt>
      )}
    </View>
  );
}

/** Only after a read that succeeded and found nothing. */
export function EmptyState({
  icon = 'sparkles-outline',
  title,
  text,
  children,
}: {
  icon?: IconName;
  title?: string;
  text?: string;
  /** What to do about it: usually one `Button`. */
  children?: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('ui');
  return (
    <View style={styles.state}>
      <View style={[styles.badge, { backgroundColor: colors.primaryTint }]}>
        <Icon name={icon} size={iconSize.xl} color={colors.primary} />
      </View>
      <View style={styles.words}>
        <Txt weight="semibold" center>
          {title ?? t('emptyTitle')}
        </Txt>
        {text && (
          <Txt size="sm" color="textSecondary" center>
            {text}
          </Txt>
        )}
      </View>
      {children}
    </View>
  );
}

/** A read that failed: what went wrong, and another try. */
export function ErrorState({
  error,
  message,
  onRetry,
  retrying,
}: {
  error?: unknown;
  /** In place of the text that belongs to `error`. */
  message?: string;
  onRetry?: () => void;
  retrying?: boolean;
}) {
  const colors = useColors();
  const { t } = useTranslation('common');
  return (
    <View role="alert" aria-live="assertive" style={styles.state}>
      <View style={[styles.badge, { backgroundColor: `${colors.border}80` }]}>
        <Icon name="cloud-offline-outline" size={iconSize.xl} color={colors.textSecondary} />
      </View>
      <Txt size="sm" color="textSecondary" center style={styles.words}>
        {message ?? errorText(error)}
      </Txt>
      {onRetry && <Button kind="secondary" title={t('retry')} onPress={onRetry} busy={retrying} />}
    </View>
  );
}

const styles = StyleSheet.create({
  state: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.lg,
  },
  badge: {
    width: 64,
    height: 64,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { maxWidth: 320, gap: spacing.xs },
});
