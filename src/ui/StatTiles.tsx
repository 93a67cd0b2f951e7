import { StyleSheet, View } from 'react-native';
import { Txt } from './Txt';
import { useColors } from './theme';
import { radius, spacing } from './tokens';

export interface Stat {
  label: string;
  value: number | string;
}

/** A few figures side by side: three in a row, four in two rows of two. */
export function StatTiles({ stats }: { stats: readonly Stat[] }) {
  const colors = useColors();
  const flexBasis = stats.length === 4 ? '40%' : '26%';
  return (
    <View style={styles.tiles}>
      {stats.map(({ label, value }) => (
        <View
          key={label}
          style={[
            styles.tile,
            { flexBasis, backgroundColor: colors.surface, borderColor: colors.border },
          ]}
        >
          <Txt size="xl" weight="bold">
            {value}
          </Txt>
          <Txt size="xs" color="textSecondary" center>
            {label}
          </Txt>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  tile: {
    flexGrow: 1,
    minWidth: 90,
    alignItems: 'center',
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
