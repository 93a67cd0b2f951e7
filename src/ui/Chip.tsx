import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { getContrastingTextColor } from './contrast';
import { Icon, type IconName } from './Icon';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, minTouchTarget, radius, spacing } from './tokens';

/** One choice among several: filled once chosen. */
export function Chip({
  label,
  icon,
  count,
  selected,
  disabled,
  busy,
  quiet,
  fill,
  tab,
  radio,
  onPress,
}: {
  label: string;
  icon?: IconName;
  /** How many there are of it. */
  count?: number;
  selected: boolean;
  disabled?: boolean;
  /** Being chosen: a spinner stands in place of the icon. */
  busy?: boolean;
  /** Without the brand's colour, for rows of filters that should not draw the eye. */
  quiet?: boolean;
  /** In place of the theme's colour once chosen: that of a shop, "#RRGGBB". */
  fill?: string | null;
  /** One of a `tablist`: a part of the screen, and not a setting. */
  tab?: boolean;
  /** One of a `radiogroup`. */
  radio?: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  const accent = quiet ? 'textPrimary' : 'primary';
  const text = !selected ? accent : quiet ? 'background' : 'primaryContrast';
  const edge = quiet && !selected ? colors.border : colors[accent];
  const own = selected && fill ? { fill, text: getContrastingTextColor(fill) } : undefined;
  return (
    <Tap
      aria-label={label}
      accessibilityHint={count?.toString()}
      {...(tab
        ? { role: 'tab', 'aria-selected': selected }
        : radio
          ? { role: 'radio', 'aria-checked': selected }
          : { 'aria-pressed': selected })}
      accessibilityState={{ selected, disabled }}
      disabled={disabled}
      onPress={onPress}
      style={[styles.target, disabled && styles.disabled]}
    >
      <View
        style={[
          styles.chip,
          { borderColor: edge, backgroundColor: selected ? colors[accent] : undefined },
          own && { borderColor: own.fill, backgroundColor: own.fill },
        ]}
      >
        {busy && <ActivityIndicator aria-hidden size="small" color={colors[text]} />}
        {icon && !busy && <Icon name={icon} size={iconSize.sm} color={own?.text ?? colors[text]} />}
        <Txt size="sm" weight="medium" color={text} style={own && { color: own.text }}>
          {count === undefined ? label : `${label} · ${count}`}
        </Txt>
      </View>
    </Tap>
  );
}

const styles = StyleSheet.create({
  // The touch area is larger than what is drawn.
  target: { minHeight: minTouchTarget, justifyContent: 'center', borderRadius: radius.full },
  disabled: { opacity: 0.4 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: minTouchTarget - spacing.sm,
    paddingHorizontal: 14,
    paddingVertical: spacing.xs,
    borderWidth: 1,
    borderRadius: radius.full,
  },
});
