import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { View } from 'react-native';

/** Long enough for an impatient finger to see that another row has come under it. */
const REST_MS = 1200;
/** A finger that goes on tapping faster than this has not seen it yet. */
const TAPS_MS = 600;

interface Rows {
  /** Whether the rows around a button stand still: `new` ones have just come up, `moved` ones were elsewhere. */
  state: 'still' | 'new' | 'moved';
  /** Somebody presses what doesn't answer yet. */
  onEarlyPress: () => void;
}

export const STILL: Rows = { state: 'still', onEarlyPress: () => {} };
export const RowsRest = createContext(STILL);
const Shift = createContext(() => {});

/**
 * Around a list of which rows can be taken away. As one goes, the next comes under the finger: for a moment no
 * `Tap` with `removesRow` answers, nor while a finger goes on tapping. `rows` are the keys of what is shown, in order;
 * more of them at the end move nothing.
 */
export function RestingRows({ rows, children }: { rows: readonly unknown[]; children: ReactNode }) {
  const [moves, setMoves] = useState(1);
  const [last, setLast] = useState(rows);
  if (last.length !== rows.length || last.some((row, place) => row !== rows[place])) {
    setLast(rows);
    if (last.some((row, place) => row !== rows[place])) setMoves(moves + 1);
  }
  /** The move after which the rows have rested. */
  const [rested, setRested] = useState(0);
  const rest = useRef<{ end: number; timer?: ReturnType<typeof setTimeout> }>({ end: 0 });
  const wait = useCallback(
    (duration: number) => {
      const now = performance.now();
      clearTimeout(rest.current.timer);
      rest.current.end = Math.max(rest.current.end, now + duration);
      rest.current.timer = setTimeout(() => setRested(moves), rest.current.end - now);
    },
    [moves],
  );
  // From when they are drawn, which on a slow phone is well after the tap.
  useEffect(() => {
    const { current } = rest;
    wait(REST_MS);
    return () => clearTimeout(current.timer);
  }, [wait]);
  const state = rested === moves ? 'still' : moves === 1 ? 'new' : 'moved';
  const value = useMemo(
    () => ({ state, onEarlyPress: () => wait(TAPS_MS) }) as const,
    [state, wait],
  );
  return (
    <Shift value={() => setMoves((count) => count + 1)}>
      <RowsRest value={value}>{children}</RowsRest>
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
