/*
 * Lays out a picture, a title with its text and a chevron in a row, and makes the whole card one
 * pressable control.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Icon } from './Icon';
import { RowWords } from './parts/row';
import { Tap } from './Tap';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

/** One of a few ways on, each in a card of its own. */
export function LinkCard({
  leading,
  title,
  text,
  onPress,
}: {
  /** Its picture. */
  leading: ReactNode;
  title: string;
  /**
   * Used twice: shown as the subtitle, and given to screen readers as the hint, since the card's
   * `aria-label` holds the title alone.
   */
  text: string;
  onPress: () => void;
}) {
  const colors = useColors();
  return (
    <Tap
      aria-label={title}
      accessibilityHint={text}
      onPress={onPress}
      style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      {leading}
      <RowWords title={title} subtitle={text} weight="semibold" />
      <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
});
