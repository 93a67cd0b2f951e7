import { createContext, useContext } from 'react';
import {
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type View,
  type ViewStyle,
} from 'react-native';
import { alsoLongPress } from '#/platform/long-press';
import { pressState } from '#/platform/press-state';

export interface TapProps extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
  ref?: (node: View | null) => void;
}

type LongPress = Pick<PressableProps, 'onLongPress' | 'delayLongPress'>;
const OuterLongPress = createContext<LongPress>({});

/**
 * Anything that can be pressed: a button to screen readers, and it dims under the finger. Where its
 * label hides what stands on it, `accessibilityHint` tells the rest. One that stands in another, such as
 * a photo in a message, answers a long press as that one does.
 */
export function Tap({ style, ...own }: TapProps) {
  const outer = useContext(OuterLongPress);
  const { onLongPress, delayLongPress } = own.onLongPress ? own : outer;
  const press = pressState({ ...own, onLongPress, delayLongPress });
  return (
    <OuterLongPress value={{ onLongPress, delayLongPress }}>
      <Pressable
        role="button"
        {...press}
        {...alsoLongPress(press)}
        style={({ pressed }) => [style, own.disabled ? styles.disabled : pressed && styles.pressed]}
      />
    </OuterLongPress>
  );
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.6 },
  disabled: { cursor: 'auto' },
});
