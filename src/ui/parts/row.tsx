import { StyleSheet, View } from 'react-native';
import { Txt, type TxtProps } from '../Txt';
import { radius, spacing } from '../tokens';

/** A row that is pressed as a whole. */
export const rowStyle = {
  flexDirection: 'row',
  alignItems: 'center',
  gap: spacing.md,
  minHeight: 56,
  borderRadius: radius.md,
  paddingVertical: spacing.sm,
} as const;

/** What a row is called, and a sentence on it. */
export function RowWords({
  title,
  subtitle,
  ...look
}: { title: string; subtitle?: string } & Pick<TxtProps, 'weight' | 'color' | 'style'>) {
  return (
    <View style={styles.words}>
      <Txt {...look}>{title}</Txt>
      {subtitle && (
        <Txt size="sm" color="textSecondary">
          {subtitle}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ words: { flex: 1, gap: 2 } });
