/*
 * Supplies the small building blocks from which preview scenes draw app screens: a line of text,
 * leading icons and pictures, a warning badge and a whole result row. They share the font sizes
 * and leading size set here and take their colours from the current theme. The row is an `Actor`,
 * so a scene can fade it in by passing an opacity track.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, type TextProps, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { Icon, type IconName } from '#/ui/Icon';
import { type ColorRole, useColors } from '#/ui/theme';
import { radius, spacing, typography, weight } from '#/ui/tokens';
import { Actor } from './Stage';
import type { Track } from './track';

/** The previews show the app's own screens, reduced in size. */
export const previewFontScale = {
  label: 0.85 * typography.size.xs,
  sublabel: 0.7 * typography.size.xs,
} as const;

/**
 * Icon boxes and photos both use this size, so labels start at the same place whichever of them
 * leads the row.
 */
export const previewLeadingSize = 20;

interface MiniTextProps extends TextProps {
  size?: keyof typeof previewFontScale;
  color?: ColorRole;
  bold?: boolean;
}

/** One line of a reduced screen; it keeps its size whatever text size the device is set to. */
export function MiniText({ size = 'label', color, bold, style, ...text }: MiniTextProps) {
  const colors = useColors();
  const fontSize = previewFontScale[size];
  return (
    <Text
      numberOfLines={1}
      allowFontScaling={false}
      {...text}
      style={[
        {
          fontSize,
          lineHeight: Math.round(fontSize * 1.4),
          color: colors[color ?? 'textPrimary'],
          fontWeight: bold ? weight.bold : weight.regular,
        },
        style,
      ]}
    />
  );
}

export function MiniRowIcon({ name }: { name: IconName }) {
  const colors = useColors();
  return (
    <View style={[styles.leading, { backgroundColor: colors.background }]}>
      <Icon name={name} size={previewFontScale.label} color={colors.textSecondary} />
    </View>
  );
}

export function MiniRowPhoto({ source }: { source: number | string }) {
  return <CachedImage source={source} style={styles.leading} />;
}

/**
 * Sized like a sublabel so that it stays smaller than the label beside it.
 */
export function MiniWarningBadge() {
  const colors = useColors();
  return <Icon name="alert-circle" size={previewFontScale.sublabel} color={colors.danger} />;
}

export function MiniResultRow({
  leading,
  label,
  sublabel,
  badge,
  opacity,
}: {
  leading: ReactNode;
  label: string;
  sublabel?: string;
  badge?: ReactNode;
  /**
   * Moves only inside a `Stage`; without a track the row sets no opacity of its own.
   */
  opacity?: Track;
}) {
  const colors = useColors();
  return (
    <Actor opacity={opacity} style={[styles.row, { backgroundColor: colors.surface }]}>
      {leading}
      <View style={styles.words}>
        <View style={styles.title}>
          <MiniText style={styles.label}>{label}</MiniText>
          {badge}
        </View>
        {sublabel && (
          <MiniText size="sublabel" color="textSecondary">
            {sublabel}
          </MiniText>
        )}
      </View>
      <Icon name="chevron-forward" size={previewFontScale.label} color={colors.textSecondary} />
    </Actor>
  );
}

/**
 * `words` takes the free width and pushes the chevron to the edge, while `label` may shrink, so a
 * long label is cut short before it pushes the badge out.
 */
const styles = StyleSheet.create({
  leading: {
    width: previewLeadingSize,
    height: previewLeadingSize,
    borderRadius: radius.sm,
    alignItems: 'center',
    justifyContent: 'center',
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 36,
    paddingHorizontal: 6,
    borderRadius: radius.md,
  },
  words: { flex: 1 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  label: { flexShrink: 1, fontWeight: weight.semibold },
});
