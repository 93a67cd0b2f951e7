import { StyleSheet, View } from 'react-native';
import { CachedImage } from './CachedImage';
import { Icon } from './Icon';
import { onDark } from './palette';
import { Tap } from './Tap';
import { useColors } from './theme';
import { iconSize, minTouchTarget, radius } from './tokens';

/** A photo of a form, with a cross that takes it out. */
export function RemovablePhoto({
  uri,
  size,
  label,
  removeLabel,
  disabled,
  onRemove,
}: {
  uri?: string;
  size: number;
  /** What the photo is, where its place does not say. */
  label?: string;
  removeLabel: string;
  disabled?: boolean;
  onRemove: () => void;
}) {
  const colors = useColors();
  return (
    <View>
      <CachedImage
        source={{ uri }}
        accessible={Boolean(label)}
        accessibilityLabel={label}
        style={{
          width: size,
          height: size,
          borderRadius: radius.md,
          backgroundColor: colors.border,
        }}
      />
      <Tap aria-label={removeLabel} disabled={disabled} onPress={onRemove} style={styles.remove}>
        <View style={[styles.cross, { backgroundColor: colors.overlay }]}>
          <Icon name="close" size={iconSize.sm} color={onDark} />
        </View>
      </Tap>
    </View>
  );
}

const styles = StyleSheet.create({
  // The touch area is larger than what is drawn.
  remove: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: minTouchTarget,
    height: minTouchTarget,
    padding: 6,
    alignItems: 'flex-end',
  },
  cross: {
    width: 26,
    height: 26,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
