/*
 * Draws list entries as a row of two parts: a marker in theme colours, then the content in the
 * remaining width. Both kinds share the row and content styles and differ only in the marker; the
 * caller supplies each number, as nothing is counted here.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt } from './Txt';
import { useColors } from './theme';
import { radius, spacing } from './tokens';

/** One item of a text's list, behind its dot. */
export function BulletItem({ children }: { children: ReactNode }) {
  const colors = useColors();
  return (
    <View style={styles.item}>
      <View style={[styles.dot, { backgroundColor: colors.primary }]} />
      <View style={styles.fill}>{children}</View>
    </View>
  );
}

/** One step of several, behind its number. */
export function NumberedItem({ number, children }: { number: number; children: ReactNode }) {
  const colors = useColors();
  return (
    <View style={styles.item}>
      <View style={[styles.number, { backgroundColor: colors.primaryTint }]}>
        <Txt size="sm" weight="bold" color="primary">
          {number}
        </Txt>
      </View>
      <View style={styles.fill}>{children}</View>
    </View>
  );
}

/**
 * `fill` makes long content wrap beside the marker instead of under it. The number's circle has a
 * minimum width, so longer numbers can widen it, while the dot's top margin lowers it towards the
 * first line of text.
 */
const styles = StyleSheet.create({
  item: { flexDirection: 'row', gap: spacing.sm },
  dot: { width: 6, height: 6, marginTop: 8, borderRadius: radius.full },
  number: {
    minWidth: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  fill: { flex: 1 },
});
