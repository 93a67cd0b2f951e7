import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { foldText, POST_COLLAPSE_THRESHOLD } from './fold-text';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { minTouchTarget } from './tokens';

export { MESSAGE_COLLAPSE_THRESHOLD, SINGLE_LINE_THRESHOLD } from './fold-text';

/** A text of any length: a long one is folded, and unfolds at a press. */
export function ExpandableText({
  text,
  style,
  collapseThreshold = POST_COLLAPSE_THRESHOLD,
  toggleTextStyle,
}: {
  text: string;
  style?: StyleProp<TextStyle>;
  collapseThreshold?: number;
  toggleTextStyle?: StyleProp<TextStyle>;
}) {
  const { t } = useTranslation('common');
  // A recycled list reuses this element for another text, which starts folded.
  const [unfolded, setUnfolded] = useState<string>();
  const folded = foldText(text, collapseThreshold);
  if (folded === null) return <Txt style={style}>{text}</Txt>;

  const expanded = unfolded === text;
  return (
    <View>
      <Txt style={style}>{expanded ? text : folded}</Txt>
      <Tap
        aria-expanded={expanded}
        onPress={() => setUnfolded(expanded ? undefined : text)}
        style={styles.toggle}
      >
        <Txt size="sm" weight="semibold" color="primary" style={toggleTextStyle}>
          {t(expanded ? 'expandableText.showLess' : 'expandableText.showMore')}
        </Txt>
      </Tap>
    </View>
  );
}

const styles = StyleSheet.create({
  toggle: { alignSelf: 'flex-start', minHeight: minTouchTarget * 0.6, justifyContent: 'center' },
});
