import { StyleSheet, View } from 'react-native';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';

/** Whether an analysis of the composition exists; never its verdict. */
export function ProductSafetyBadge({
  status,
  labels,
  describe,
}: {
  status: string | null;
  labels: { ANALYZED: string; UNANALYZABLE: string };
  /** What screen readers say of the shown label. */
  describe: (label: string) => string;
}) {
  const colors = useColors();
  const analysed = status !== 'UNANALYZABLE';
  const label = labels[analysed ? 'ANALYZED' : 'UNANALYZABLE'];
  return (
    <View
      accessible
      aria-label={describe(label)}
      style={[styles.badge, { backgroundColor: analysed ? colors.primary : colors.textSecondary }]}
    >
      {!analysed && (
        <Txt size="sm" weight="bold" color="background">
          ?
        </Txt>
      )}
      <Txt size="sm" weight="medium" color={analysed ? 'primaryContrast' : 'background'}>
        {label}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignSelf: 'flex-start',
    gap: spacing.xs,
    paddingHorizontal: 12,
    paddingVertical: spacing.xs,
    borderRadius: radius.full,
  },
});
