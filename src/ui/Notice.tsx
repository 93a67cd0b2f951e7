/*
 * Shows an icon beside a text, with an optional title and actions; `tone` chooses the icon, its
 * colour and the tint behind it. Only `danger` is marked as an alert that interrupts a screen
 * reader.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from './Icon';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';
import { type Tone, toneIcon } from './tones';

/** A message that stays on the screen. */
export function Notice({
  tone = 'info',
  title,
  text,
  children,
  style,
}: {
  tone?: Tone;
  title?: string;
  text: string;
  /** What can be done about it: a compact `Button`. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}) {
  const colors = useColors();
  // The `14` added to the colour is its alpha in hex: 20 of 255, or about 8%. That works only with
  // colours written as `#rrggbb`.
  return (
    <View
      role={tone === 'danger' ? 'alert' : undefined}
      aria-live={tone === 'danger' ? 'assertive' : undefined}
      style={[styles.notice, { backgroundColor: `${colors[tone]}14` }, style]}
    >
      <Icon name={toneIcon[tone]} size={iconSize.md} color={colors[tone]} />
      <View style={styles.words}>
        {title && (
          <Txt size="sm" weight="semibold">
            {title}
          </Txt>
        )}
        <Txt size="sm">{text}</Txt>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { flexDirection: 'row', gap: 12, padding: spacing.md, borderRadius: radius.lg },
  words: { flex: 1, gap: spacing.xs },
});
