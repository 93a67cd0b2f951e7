import { StyleSheet } from 'react-native';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { minTouchTarget, spacing } from '#/ui/tokens';

/** A way on that stands back behind the screen's buttons. */
export function QuietButton({
  title,
  onPress,
  muted = false,
}: {
  title: string;
  onPress: () => void;
  muted?: boolean;
}) {
  return (
    <Tap aria-label={title} onPress={onPress} style={styles.press}>
      <Txt
        size="sm"
        weight={muted ? 'regular' : 'semibold'}
        color={muted ? 'textSecondary' : 'primary'}
        center
      >
        {title}
      </Txt>
    </Tap>
  );
}

const styles = StyleSheet.create({
  press: {
    alignSelf: 'center',
    justifyContent: 'center',
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.md,
  },
});
