import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';

/** Something that a plan brings, or keeps locked. */
export function CheckedLine({ text, locked }: { text: string; locked?: boolean }) {
  const colors = useColors();
  return (
    <View style={styles.line}>
      <Icon
        name={locked ? 'lock-closed-outline' : 'checkmark'}
        size={iconSize.sm}
        color={locked ? colors.textSecondary : colors.success}
        style={styles.icon}
      />
      <Txt size="sm" color={locked ? 'textSecondary' : 'textPrimary'} style={styles.text}>
        {text}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: spacing.sm },
  icon: { marginTop: 2 },
  text: { flex: 1 },
});
