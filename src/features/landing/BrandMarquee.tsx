import type { ReactNode } from 'react';
import { Easing, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '#/ui/motion';
import { landingMarqueeMaxWidth, landingMarqueeSpeed } from '#/ui/tokens';
import { Actor, Stage } from './preview/Stage';
import { move, track } from './preview/track';

/** One row of items that passes by for ever. It stands still for those who asked for that. */
export function BrandMarquee({
  setWidth,
  renderSet,
}: {
  /** How wide the items of one set are side by side. */
  setWidth: number;
  renderSet: () => ReactNode;
}) {
  if (useReducedMotion()) return <View style={styles.still}>{renderSet()}</View>;
  const copies = Math.ceil(landingMarqueeMaxWidth / Math.max(setWidth, 1)) + 1;
  const period = (setWidth / landingMarqueeSpeed) * 1000;
  return (
    <View style={styles.viewport}>
      <Stage key={setWidth} period={period} loop still={0}>
        <Actor
          translateX={track(0, move(0, period, -setWidth, Easing.linear))}
          style={[styles.row, { width: setWidth * copies }]}
        >
          {Array.from({ length: copies }, (_, copy) => (
            <View key={copy} aria-hidden={copy > 0} style={styles.row}>
              {renderSet()}
            </View>
          ))}
        </Actor>
      </Stage>
    </View>
  );
}

const styles = StyleSheet.create({
  still: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  viewport: { width: '100%', overflow: 'hidden' },
  row: { flexDirection: 'row' },
});
