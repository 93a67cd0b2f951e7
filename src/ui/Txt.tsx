import { Text, type TextProps } from 'react-native';
import { keepMarks } from './fold-text';
import { type ColorRole, useInk } from './theme';
import { typography, weight } from './tokens';

const lineHeight = { xs: 16, sm: 20, md: 24, lg: 28, xl: 32, xxl: 40 } as const;

export interface TxtProps extends TextProps {
  size?: keyof typeof typography.size;
  weight?: keyof typeof weight;
  color?: ColorRole;
  center?: boolean;
  /** Makes the text a heading for screen readers: 1 for a screen's title, 2 below it. */
  heading?: 1 | 2 | 3;
}

/** Text in the sizes, weights and colours of the design. */
export function Txt({
  size = 'md',
  weight: fontWeight = 'regular',
  color = 'textPrimary',
  center,
  heading,
  style,
  children,
  ...text
}: TxtProps) {
  const ink = useInk();
  return (
    <Text
      {...(heading && { role: 'heading', 'aria-level': heading })}
      {...text}
      style={[
        {
          color: ink[color],
          fontSize: typography.size[size],
          lineHeight: lineHeight[size],
          fontWeight: weight[fontWeight],
          // As on phones: a long word, as an address is, breaks where its row is too narrow.
          minWidth: 0,
        },
        center && { textAlign: 'center' },
        style,
      ]}
    >
      {typeof children === 'string' ? keepMarks(children) : children}
    </Text>
  );
}
