import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { addTag, MAX_TAG_LENGTH, typeTags } from './parts/tags';
import { Tap } from './Tap';
import { TextField } from './TextField';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, minTouchTarget, radius, spacing } from './tokens';

/** A list of short tags that are typed; a comma, the return key or leaving the field adds one. */
export function TagEditor({
  values,
  onChange,
  placeholder,
  accessibilityLabel,
}: {
  values: readonly string[];
  onChange: (values: string[]) => void;
  placeholder?: string;
  accessibilityLabel: string;
}) {
  const colors = useColors();
  const [pending, setPending] = useState('');

  const keep = (tags: readonly string[]) => {
    if (tags !== values) onChange([...tags]);
  };
  const finish = () => {
    keep(addTag(values, pending));
    setPending('');
  };
  return (
    <View style={styles.editor}>
      {values.length > 0 && (
        <View style={styles.tags}>
          {values.map((tag) => (
            <View key={tag} style={[styles.tag, { backgroundColor: colors.primaryTint }]}>
              <Txt size="sm" weight="medium" style={styles.text}>
                {tag}
              </Txt>
              <Tap
                aria-label={tag}
                onPress={() => onChange(values.filter((value) => value !== tag))}
                style={styles.remove}
              >
                <Icon name="close" size={iconSize.sm} color={colors.textSecondary} />
              </Tap>
            </View>
          ))}
        </View>
      )}
      <TextField
        hideLabel
        label={accessibilityLabel}
        placeholder={placeholder}
        maxLength={MAX_TAG_LENGTH}
        returnKeyType="done"
        submitBehavior="submit"
        value={pending}
        onChangeText={(text) => {
          const typed = typeTags(values, text);
          keep(typed.tags);
          setPending(typed.pending);
        }}
        onSubmitEditing={finish}
        onBlur={finish}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: spacing.sm },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: '100%',
    minHeight: minTouchTarget - spacing.sm,
    paddingLeft: 14,
    borderRadius: radius.full,
  },
  text: { flexShrink: 1 },
  remove: {
    width: minTouchTarget,
    height: minTouchTarget,
    // The touch area is larger than what is drawn.
    marginVertical: -spacing.xs,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
