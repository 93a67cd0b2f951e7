import { type StyleProp, Text, type TextStyle } from 'react-native';
import { Txt, type TxtProps } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { splitAccent } from '../accent';

/** A text whose words *between asterisks* stand out. */
export function AccentText({
  text,
  accentStyle,
  ...props
}: Omit<TxtProps, 'children'> & { text: string; accentStyle?: StyleProp<TextStyle> }) {
  const { primary } = useColors();
  let at = 0;
  return (
    <Txt {...props}>
      {splitAccent(text).map((segment) => {
        at += segment.text.length;
        if (!segment.accent) return segment.text;
        return (
          <Text key={at} style={[{ color: primary }, accentStyle]}>
            {segment.text}
          </Text>
        );
      })}
    </Txt>
  );
}
