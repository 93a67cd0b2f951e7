/*
 * Draws one pressable row of the sidebar: an icon, a label and, on request, a dot. Its only state
 * is the hover value, which the pointer handlers fade between 0 and 1 and a tinted layer takes as
 * its opacity. An active row leaves that layer out and has a fixed tint instead, so neither hover
 * nor press changes its look.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Animated, Pressable, StyleSheet, View } from 'react-native';
import { pressState } from '#/platform/press-state';
import { Icon, type IconName } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';

const FADE_MS = 150;

export function NavItemButton({
  label,
  icon,
  active,
  showDot,
  onPress,
}: {
  label: string;
  icon: IconName;
  /** It leads to the screen that is shown. */
  active: boolean;
  /**
   * The dot carries no text, so the same flag also sets the accessibility hint.
   */
  showDot: boolean;
  onPress: () => void;
}) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  // The function makes the value once, on the first render; later renders get the same one, so a
  // running fade goes on.
  const [hover] = useState(() => new Animated.Value(0));
  // A new fade on the same value stops the running one and starts from where it stood, so a quick
  // pass of the pointer doesn't jump.
  const fade = (toValue: number) =>
    Animated.timing(hover, { toValue, duration: FADE_MS, useNativeDriver: false }).start();
  const color = active ? 'primary' : 'textSecondary';
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-current={active ? 'page' : undefined}
      accessibilityState={{ selected: active }}
      {...pressState({ onPress, accessibilityHint: showDot ? t('adminNav.news') : undefined })}
      onHoverIn={() => fade(1)}
      onHoverOut={() => fade(0)}
      style={({ pressed }) => [
        styles.item,
        active && { backgroundColor: `${colors.primary}1A` },
        pressed && !active && { backgroundColor: colors.border },
      ]}
    >
      {!active && (
        <Animated.View
          style={[styles.hover, { backgroundColor: `${colors.primary}14`, opacity: hover }]}
        />
      )}
      <View>
        <Icon name={icon} size={iconSize.md} color={colors[color]} />
        {showDot && <View style={[styles.dot, { backgroundColor: colors.danger }]} />}
      </View>
      <Txt size="sm" weight="semibold" color={color} numberOfLines={1} style={styles.label}>
        {label}
      </Txt>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    // As little beside the label as looks well: the longest just fit.
    gap: spacing.sm,
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.md,
    overflow: 'hidden',
  },
  hover: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  dot: {
    position: 'absolute',
    top: -2,
    right: -4,
    width: 8,
    height: 8,
    borderRadius: radius.full,
  },
  label: { flex: 1, paddingVertical: spacing.xs },
});
