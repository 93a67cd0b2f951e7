/*
 * Draws the icon of a target type on a tinted square, with icon and tone looked up in
 * `TARGET_TYPES`.
 */
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius } from '#/ui/tokens';
import type { ModerationTargetType } from '../entities/decisions';
import { TARGET_TYPES } from './target-types';

/** What kind of thing a case is about, in its colour unless it stands alone. */
export function TargetIcon({ type, large }: { type: ModerationTargetType; large?: boolean }) {
  const colors = useColors();
  const { icon, tone } = TARGET_TYPES[type];
  // The large icon and neutral types take the primary colour.
  const color = colors[large || tone === 'neutral' ? 'primary' : tone];
  const size = large ? 48 : minTouchTarget;
  // The appended `1A` is the alpha, 26 of 255 or about a tenth, which needs colours written as six
  // hex digits.
  return (
    <View style={[styles.tile, { width: size, height: size, backgroundColor: `${color}1A` }]}>
      <Icon name={icon} size={large ? iconSize.lg : iconSize.md} color={color} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.md },
});
