import { StyleSheet, View } from 'react-native';
import { Skeleton } from '#/ui/Skeleton';
import { radius, spacing } from '#/ui/tokens';
import { useTileGrid } from '../use-tile-grid';

/** Where the tiles of products will stand. */
export function TileSkeletons() {
  const { columns, tile } = useTileGrid();
  return (
    <View style={styles.grid}>
      {Array.from({ length: 2 * columns }, (_, i) => (
        <View key={i} style={[styles.tile, { width: tile }]}>
          <Skeleton height={tile - 2 * spacing.sm} round={radius.md} />
          <Skeleton width="80%" />
          <Skeleton width="50%" />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, paddingTop: spacing.sm },
  tile: { gap: spacing.sm, padding: spacing.sm },
});
