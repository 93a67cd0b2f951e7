import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget } from '#/ui/tokens';

/** A number of a profile with its name. Shows a dash until the number is known. */
export function ProfileCount({
  value,
  icon,
  label,
  opens,
  onPress,
}: {
  value?: number;
  /** In place of a number. */
  icon?: IconName;
  label: string;
  /** What pressing it opens, for screen readers. */
  opens?: string;
  onPress?: () => void;
}) {
  const colors = useColors();
  const content = (
    <>
      {icon ? (
        <View style={styles.icon}>
          <Icon name={icon} size={iconSize.md} color={colors.textPrimary} />
        </View>
      ) : (
        <Txt size="lg" weight="bold">
          {value ?? '–'}
        </Txt>
      )}
      <Txt size="sm" color="textSecondary">
        {label}
      </Txt>
    </>
  );
  return onPress ? (
    <Tap
      aria-label={icon ? (opens ?? label) : `${opens ?? label}, ${value ?? '–'}`}
      onPress={onPress}
      style={styles.count}
    >
      {content}
    </Tap>
  ) : (
    <View style={styles.count}>{content}</View>
  );
}

const styles = StyleSheet.create({
  count: { minWidth: minTouchTarget, minHeight: minTouchTarget },
  icon: { height: 28, justifyContent: 'center' },
});
