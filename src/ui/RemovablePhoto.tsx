import { StyleSheet, View } from 'react-native';
import { CachedImage } from './CachedImage';
import { Icon } from './Icon';
import { onDark, shade } from './palette';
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
  onPress,
  onRemove,
}: {
  uri?: string;
  size: number;
  /** What the photo is, where its place does not say. */
  label?: string;
  removeLabel: string;
  disabled?: boolean;
  /** Shows it large; `label` then says so. */
  onPress?: () => void;
  onRemove: () => void;
}) {
  const colors = useColors();
  const photo = (
    <CachedImage
      source={{ uri }}
      accessible={Boolean(label) && !onPress}
      accessibilityLabel={onPress ? undefined : label}
      style={{
        width: size,
        height: size,
        borderRadius: radius.md,
        backgroundColor: colors.border,
      }}
    />
  );
  return (
    <View>
      {onPress ? (
        <Tap aria-label={label} onPress={onPress}>
          {photo}
        </Tap>
      ) : (
        photo
      )}
      <Tap
        removesRow
        aria-label={removeLabel}
        disabled={disabled}
        onPress={onRemove}
        style={styles.remove}
      >
        <View style={styles.cross}>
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
    backgroundColor: shade,
  },
});
