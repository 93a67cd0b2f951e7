/*
 * Stands in for content while a read is running, has found nothing or has failed. The components
 * keep no state of their own: the caller picks one and passes what differs, and wording left out
 * comes from the translated texts or, for a failure, from `errorText`. They share `styles.state`,
 * which centres them in the room they get. Waiting and failure carry a role that screen readers
 * announce; an empty result does not.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { errorText, isRefused } from '#/core/errors';
import { useFirstTexts } from '#/i18n/first-texts';
import { Button } from './Button';
import { Emblem } from './Emblem';
import type { IconName } from './Icon';
import { Txt } from './Txt';
import { useColors } from './theme';
import { spacing } from './tokens';

/**
 * Without `label` only the spinner is seen, and the general loading text still names it for screen
 * readers.
 */
export function LoadingState({ label }: { label?: string }) {
  const colors = useColors();
  const { t } = useFirstTexts('common');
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
  heading,
  text,
  children,
}: {
  icon?: IconName;
  title?: string;
  /** Makes the title the screen's, where it has no other. */
  heading?: 1;
  text?: string;
  /** What to do about it: usually one `Button`. */
  children?: ReactNode;
}) {
  const { t } = useFirstTexts('ui');
  return (
    <View style={styles.state}>
      <Emblem icon={icon} />
      <View style={styles.words}>
        <Txt heading={heading} weight="semibold" center>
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
  /**
   * Picks the emblem even when `message` replaces the text: a lock if refused, otherwise a cloud.
   */
  error?: unknown;
  /** In place of the text that belongs to `error`. */
  message?: string;
  /**
   * Without it there is no button, and `retrying` has no effect.
   */
  onRetry?: () => void;
  retrying?: boolean;
}) {
  const { t } = useFirstTexts('common');
  return (
    <View role="alert" aria-live="assertive" style={styles.state}>
      <Emblem
        icon={isRefused(String(error)) ? 'lock-closed-outline' : 'cloud-offline-outline'}
        color="textSecondary"
      />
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
  words: { maxWidth: 320, gap: spacing.xs },
});
