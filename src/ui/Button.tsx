/*
 * Draws a pressable title with an optional icon. `look` maps the kind to a text colour role, a
 * fill and an edge, and `Button` lays these under the size, disabled and caller styles before
 * handing the press props on to `Tap`.
 */
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from './Icon';
import { Tap, type TapProps } from './Tap';
import { Txt } from './Txt';
import { type ColorPalette, useColors } from './theme';
import { iconSize, minTouchTarget, radius, spacing } from './tokens';

type Kind = 'primary' | 'secondary' | 'ghost' | 'success' | 'danger' | 'quietDanger';

/**
 * `disabled` is taken out of the props of `Tap` and declared anew, because what `Tap` receives is
 * combined with `busy`.
 */
export interface ButtonProps extends Omit<TapProps, 'children' | 'disabled'> {
  title: string;
  kind?: Kind;
  icon?: IconName;
  /** Shows a spinner in place of the title, and ignores presses. */
  busy?: boolean;
  disabled?: boolean;
  /** As wide as its title, and a little lower: for a button inside a row or a card. */
  compact?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * `text` is the name of a colour role, which `Txt` takes as it is and the icon looks up in the
 * palette; `fill` and `edge` are finished colours.
 */
function look(kind: Kind, colors: ColorPalette) {
  if (kind === 'primary') return { text: 'primaryContrast', fill: colors.primary } as const;
  if (kind === 'danger' || kind === 'success') {
    return { text: 'primaryContrast', fill: colors[kind] } as const;
  }
  // The two digits appended are an alpha channel, 0x47 = 71 of 255 or about 28%, so
  // `colors.danger` has to be in the form "#RRGGBB".
  if (kind === 'quietDanger') {
    return { text: 'danger', fill: colors.background, edge: `${colors.danger}47` } as const;
  }
  if (kind === 'ghost') return { text: 'primary' } as const;
  return { text: 'primary', fill: colors.background, edge: colors.primaryTintBorder } as const;
}

export function Button({
  title,
  kind = 'primary',
  icon,
  busy = false,
  disabled = false,
  compact = false,
  style,
  ...press
}: ButtonProps) {
  const colors = useColors();
  // Not every kind has a fill or an edge; the defaults give each result the same keys, and `look`
  // overrides them where it has a value.
  const { text, fill, edge } = { edge: undefined, fill: undefined, ...look(kind, colors) };
  // `press` comes after the labels, so a caller can replace them, but before `disabled`, so that
  // `busy` always blocks presses. Only `disabled` dims the button. While busy, the title turns
  // transparent instead of being removed, which keeps the button's width under the spinner.
  return (
    <Tap
      aria-label={title}
      aria-busy={busy}
      {...press}
      disabled={disabled || busy}
      style={[
        styles.button,
        compact && styles.compact,
        compact && kind === 'ghost' && styles.bare,
        { backgroundColor: fill, borderColor: edge ?? 'transparent' },
        disabled && styles.disabled,
        style,
      ]}
    >
      <View style={[styles.content, busy && styles.hidden]}>
        {icon && <Icon name={icon} size={iconSize.md} color={colors[text]} />}
        <Txt size={compact ? 'sm' : 'md'} weight="semibold" color={text} center>
          {title}
        </Txt>
      </View>
      {busy && (
        <View aria-hidden style={styles.spinner}>
          <ActivityIndicator size="small" color={colors[text]} />
        </View>
      )}
    </Tap>
  );
}

/**
 * The border is there for every kind, transparent without an edge, so that all kinds measure the
 * same.
 */
const styles = StyleSheet.create({
  button: {
    minHeight: 48,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
    borderRadius: radius.md,
    borderWidth: 1,
    justifyContent: 'center',
  },
  compact: {
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.md,
    alignSelf: 'flex-start',
  },
  // Its title is in line with what stands above, and wider to the finger.
  bare: { paddingHorizontal: spacing.sm, marginHorizontal: -spacing.sm },
  disabled: { opacity: 0.45 },
  content: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
  },
  hidden: { opacity: 0 },
  spinner: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
