/*
 * Draws an option that looks locked and carries a small badge, yet reacts to being pressed. The
 * parent decides in onPress what the press explains.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, radius, spacing } from '#/ui/tokens';

/** An option that the Page may not use. Pressing it shows why. */
export function LockedChip({ label, onPress }: { label: string; onPress: () => void }) {
  const colors = useColors();
  const { t } = useTranslation('content');
  const premium = t('compose.ctaPremium');
  // aria-disabled announces the state, while `disabled` is not set, because the press must still
  // reach onPress. The label joins the option and the badge text, so both are read as one.
  return (
    <Tap aria-label={`${label} – ${premium}`} aria-disabled onPress={onPress} style={styles.target}>
      <View style={[styles.chip, { borderColor: colors.border }]}>
        <Icon name="lock-closed-outline" size={14} color={colors.textSecondary} />
        <Txt size="sm" weight="medium" color="textSecondary">
          {label}
        </Txt>
      </View>
      <View style={[styles.badge, { backgroundColor: colors.primary }]}>
        <Txt size="xs" weight="semibold" color="primaryContrast" style={styles.small}>
          {premium}
        </Txt>
      </View>
    </Tap>
  );
}

/**
 * The badge is positioned absolutely over the upper right corner, so it adds nothing to the chip's
 * width or to how the row wraps.
 */
const styles = StyleSheet.create({
  target: { minHeight: minTouchTarget, justifyContent: 'center' },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: minTouchTarget - spacing.sm,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.full,
  },
  badge: {
    position: 'absolute',
    top: -4,
    right: 6,
    paddingHorizontal: 6,
    borderRadius: radius.full,
  },
  small: { fontSize: 10, lineHeight: 15 },
});
