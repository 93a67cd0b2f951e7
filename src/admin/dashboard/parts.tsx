/*
 * Small pieces the dashboard's cards have in common: turning counts, shares and minutes into what
 * is displayed, a labelled line for a share, and a banner that leads elsewhere. The functions hold
 * no state, and the components take their texts ready-made from the caller and add only colours
 * from the theme.
 */
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { type ColorRole, useColors, useInk } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { Card } from '../kit/dashboard-kit';

/** A live figure, or a dash while it isn't known. */
export const countText = (count: number | null | undefined, language: string) =>
  count?.toLocaleString(language) ?? '—';

/**
 * Takes a fraction and gives a whole number without the sign: 32 / 48 becomes 67.
 */
export const percentOf = (share: number) => Math.round(share * 100);

/** How long ago a sample happened, as a moment. */
export const minutesAgo = (minutes: number) =>
  new Date(Date.now() - minutes * 60_000).toISOString();

/** A share of something, as a line that is filled so far. */
export function ShareLine({
  label,
  value,
  share,
  color = 'primary',
}: {
  label: string;
  value: string;
  /**
   * A fraction from 0 to 1 that becomes the width directly, 0.25 filling a quarter. It isn't
   * limited here, so the caller has to keep it in range.
   */
  share: number;
  /**
   * Colours the line. The value takes the same colour, except with `primary`, where it stays in
   * the quieter secondary text colour.
   */
  color?: ColorRole;
}) {
  const colors = useColors();
  return (
    <View style={styles.share}>
      <View style={styles.between}>
        <Txt size="sm" weight="semibold" style={styles.shrink}>
          {label}
        </Txt>
        <Txt size="sm" weight="semibold" color={color === 'primary' ? 'textSecondary' : color}>
          {value}
        </Txt>
      </View>
      <View style={[styles.line, { backgroundColor: colors.border }]}>
        <View style={[styles.line, { width: `${share * 100}%`, backgroundColor: colors[color] }]} />
      </View>
    </View>
  );
}

/** A way to another part of the console, with what waits there. */
export function QuickLinkBanner({
  tone,
  icon,
  title,
  subtitle,
  cta,
  onPress,
}: {
  tone: 'info' | 'warning';
  icon: IconName;
  title: string;
  subtitle: string;
  cta: string;
  /**
   * Pressing anywhere on the banner calls this; the `cta` only looks like a button and has no
   * handler of its own.
   */
  onPress: () => void;
}) {
  const colors = useColors();
  // The background adds two hex digits of opacity to this colour, `14` being 20 of 255 or about 8
  // %, so the theme has to give it as `#rrggbb`.
  const color = colors[tone];
  const ink = useInk();
  return (
    <Card
      onPress={onPress}
      accessibilityLabel={`${title} — ${cta}`}
      accessibilityHint={subtitle}
      style={[styles.banner, { backgroundColor: `${color}14` }]}
    >
      <View style={[styles.tile, { backgroundColor: colors.background }]}>
        <Icon name={icon} size={iconSize.lg} color={color} />
      </View>
      <View style={styles.words}>
        <Txt weight="bold">{title}</Txt>
        <Txt size="sm" color="textSecondary">
          {subtitle}
        </Txt>
      </View>
      <View style={[styles.cta, { backgroundColor: ink[tone] }]}>
        <Txt size="sm" weight="bold" color="background">
          {cta}
        </Txt>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  share: { gap: spacing.xs },
  between: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.sm },
  shrink: { flexShrink: 1 },
  line: { height: spacing.xs, borderRadius: radius.full },
  banner: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  tile: {
    width: minTouchTarget,
    height: minTouchTarget,
    borderRadius: radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1 },
  cta: { paddingHorizontal: 12, paddingVertical: spacing.xs, borderRadius: radius.full },
});
