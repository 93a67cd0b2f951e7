import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';

/** One kind or category of Page to choose. */
export function ChoiceRow({
  icon,
  title,
  text,
  onPress,
}: {
  icon: IconName;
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
      style={[styles.row, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      <View style={[styles.icon, { backgroundColor: colors.primaryTint }]}>
        <Icon name={icon} size={iconSize.lg} color={colors.primary} />
      </View>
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
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  icon: {
    width: 48,
    height: 48,
    borderRadius: radius.lg,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, gap: 2 },
});
