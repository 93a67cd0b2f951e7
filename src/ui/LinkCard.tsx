import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

/** One of a few ways on, each in a card of its own. */
export function LinkCard({
  leading,
  title,
  text,
  onPress,
}: {
  /** Its picture. */
  leading: ReactNode;
  title: string;
  text: string;
  onPress: () => void;
}) {
  const colors = useColors();
  return (
    <Tap
      aria-label={title}
      accessibilityHint={text}
      onPress={onPress}
      style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      {leading}
      <View style={styles.words}>
        <Txt weight="semibold">{title}</Txt>
        <Txt size="sm" color="textSecondary">
          {text}
        </Txt>
      </View>
      <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  words: { flex: 1, gap: 2 },
});
