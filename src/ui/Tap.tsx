import { createContext, use, useContext } from 'react';
import {
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type View,
  type ViewStyle,
} from 'react-native';
import { alsoLongPress } from '#/platform/long-press';
import { pressState } from '#/platform/press-state';
import { Pressable } from '#/platform/pressable';
import { RowsRest, STILL } from './resting-rows';

export interface TapProps extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
  ref?: (node: View | null) => void;
  /** Takes a row of a `RestingRows` away: the next one comes under the finger. */
  removesRow?: boolean;
}

type LongPress = Pick<PressableProps, 'onLongPress' | 'delayLongPress'>;
const OuterLongPress = createContext<LongPress>({});

/**
 * Anything that can be pressed: a button to screen readers, and it dims under the finger. Where its
 * label hides what stands on it, `accessibilityHint` tells the rest. One that stands in another, such as
 * a photo in a message, answers a long press as that one does.
 */
export function Tap({ style, removesRow, ...own }: TapProps) {
  const rows = removesRow ? use(RowsRest) : STILL;
  const isEarly = rows.state !== 'still';
  const disabled = own.disabled || isEarly;
  const outer = useContext(OuterLongPress);
  const { onLongPress, delayLongPress } = own.onLongPress ? own : outer;
  const press = pressState(
    { ...own, disabled, onLongPress, delayLongPress },
    isEarly ? rows.onEarlyPress : undefined,
  );
  return (
    <OuterLongPress value={{ onLongPress, delayLongPress }}>
      <Pressable
        role="button"
        {...press}
        {...alsoLongPress(press)}
        style={({ pressed }) => [
          style,
          disabled ? styles.disabled : pressed && styles.pressed,
          rows.state === 'moved' && styles.moved,
        ]}
      />
    </OuterLongPress>
  );
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.6 },
  disabled: { cursor: 'auto' },
  moved: { opacity: 0.45 },
});
