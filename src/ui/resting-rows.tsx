import { createContext, type ReactNode, useContext, useState } from 'react';
import { View } from 'react-native';
import { useReady } from './use-ready';

/** Long enough for an impatient finger to see that another row has come under it. */
const REST_MS = 1200;

/** Whether the rows around a button stand still: `new` ones have just come up, `moved` ones were elsewhere. */
export const RowsRest = createContext<'still' | 'new' | 'moved'>('still');
const Shift = createContext(() => {});

/**
 * Around a list of which rows can be taken away. As one goes, the next comes under the finger: for a moment no
 * `Tap` with `removesRow` answers. `rows` are the keys of what is shown, in order; more of them at the end move nothing.
 */
export function RestingRows({ rows, children }: { rows: readonly unknown[]; children: ReactNode }) {
  const [moves, setMoves] = useState(1);
  const [last, setLast] = useState(rows);
  if (last.length !== rows.length || last.some((row, place) => row !== rows[place])) {
    setLast(rows);
    if (last.some((row, place) => row !== rows[place])) setMoves(moves + 1);
  }
  const isStill = useReady(moves, REST_MS);
  return (
    <Shift value={() => setMoves((count) => count + 1)}>
      <RowsRest value={isStill ? 'still' : moves === 1 ? 'new' : 'moved'}>{children}</RowsRest>
    </Shift>
  );
}

/** What stands above the rows, and moves them when it grows or shrinks. */
export function AboveRows({ children }: { children: ReactNode }) {
  const shift = useContext(Shift);
  const [height, setHeight] = useState<number | null>(null);
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => {
        if (height !== null && Math.abs(height - layout.height) > 1) shift();
        setHeight(layout.height);
      }}
    >
      {children}
    </View>
  );
}
