import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';
import { alsoLongPress } from '#/platform/long-press';

export interface TapProps extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
}

/** Anything that can be pressed: a button to screen readers, and it dims under the finger. */
export function Tap({ style, ...press }: TapProps) {
  return (
    <Pressable
      role="button"
      {...press}
      {...alsoLongPress(press)}
      style={({ pressed }) => [style, pressed && { opacity: 0.6 }]}
    />
  );
}
