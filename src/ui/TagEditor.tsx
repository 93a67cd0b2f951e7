import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { addTag, MAX_TAG_LENGTH, typeTags } from './parts/tags';
import { RestingRows } from './resting-rows';
import { Tap } from './Tap';
import { TextField } from './TextField';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, minTouchTarget, radius, spacing } from './tokens';

/** The text in the field, and the tag that it stands for: none for a blank or a repeat. */
const NOTHING_TYPED: { text: string; tag?: string } = { text: '' };

/**
 * A list of short tags that are typed. A comma or the return key ends one. What stands in the field counts as
 * a tag from the first letter on, so that leaving the field moves nothing under a finger that goes to save.
 */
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
  const [typed, setTyped] = useState(NOTHING_TYPED);
  const ended = values.filter((tag) => tag !== typed.tag);

  const type = (text: string) => {
    const { tags, pending } = typeTags(ended, text);
    const all = addTag(tags, pending);
    setTyped({ text: pending, tag: all === tags ? undefined : all.at(-1) });
    if (all.join() !== values.join()) onChange([...all]);
  };
  return (
    <View style={styles.editor}>
      {ended.length > 0 && (
        <View style={styles.tags}>
          <RestingRows rows={ended}>
            {ended.map((tag) => (
              <View key={tag} style={[styles.tag, { backgroundColor: colors.primaryTint }]}>
                <Txt size="sm" weight="medium" style={styles.text}>
                  {tag}
                </Txt>
                <Tap
                  removesRow
                  aria-label={tag}
                  onPress={() => onChange(values.filter((value) => value !== tag))}
                  style={styles.remove}
                >
                  <Icon name="close" size={iconSize.sm} color={colors.textSecondary} />
                </Tap>
              </View>
            ))}
          </RestingRows>
        </View>
      )}
      <TextField
        hideLabel
        label={accessibilityLabel}
        placeholder={placeholder}
        maxLength={MAX_TAG_LENGTH}
        returnKeyType="done"
        submitBehavior="submit"
        // The same for browsers, which don't know the newer name.
        blurOnSubmit={false}
        value={typed.text}
        onChangeText={type}
        onSubmitEditing={() => setTyped(NOTHING_TYPED)}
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
