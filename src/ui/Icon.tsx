import type glyphmap from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Ionicons.json';
import { Text, type TextStyle } from 'react-native';
import { ICON_FONT } from '#/platform/icon-font';
import { glyphs } from './icons.gen';

export type IconName = keyof typeof glyphmap;

/** One glyph of the icon font. Decorative: name the control around it for screen readers. */
export function Icon({
  name,
  size = 20,
  color,
  style,
}: {
  name: IconName;
  size?: number;
  color: string;
  style?: TextStyle;
}) {
  const glyph = glyphs[name];
  return (
    <Text
      aria-hidden
      allowFontScaling={false}
      selectable={false}
      style={[{ fontFamily: ICON_FONT, fontSize: size, lineHeight: size, color }, style]}
    >
      {glyph ? String.fromCodePoint(glyph) : ''}
    </Text>
  );
}
