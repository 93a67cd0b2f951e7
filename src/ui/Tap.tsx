import { createContext, useContext } from 'react';
import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';
import { alsoLongPress } from '#/platform/long-press';

export interface TapProps extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
}

type LongPress = Pick<PressableProps, 'onLongPress' | 'delayLongPress'>;
const OuterLongPress = createContext<LongPress>({});

/**
 * Anything that can be pressed: a button to screen readers, and it dims under the finger. One that stands in
 * another, such as a photo in a message, answers a long press as that one does.
 */
export function Tap({ style, ...own }: TapProps) {
  const outer = useContext(OuterLongPress);
  const { onLongPress, delayLongPress } = own.onLongPress ? own : outer;
  const press = { ...own, onLongPress, delayLongPress };
  return (
    <OuterLongPress value={{ onLongPress, delayLongPress }}>
      <Pressable
        role="button"
        {...press}
        {...alsoLongPress(press)}
        style={({ pressed }) => [style, pressed && { opacity: 0.6 }]}
      />
    </OuterLongPress>
  );
}
