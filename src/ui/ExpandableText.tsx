import { createContext, type ReactNode, useContext, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { foldText, POST_COLLAPSE_THRESHOLD } from './fold-text';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { minTouchTarget } from './tokens';

export { MESSAGE_COLLAPSE_THRESHOLD, SINGLE_LINE_THRESHOLD } from './fold-text';

const useUnfolded = () => useState<readonly string[]>([]);

const Unfolded = createContext<ReturnType<typeof useUnfolded> | null>(null);

/** Around a list that recycles its rows: what was unfolded in it still is when its row comes back. */
export function KeepUnfolded({ children }: { children: ReactNode }) {
  return <Unfolded value={useUnfolded()}>{children}</Unfolded>;
}

/** A text of any length: a long one is folded, and unfolds at a press. */
export function ExpandableText({
  id = '',
  text,
  style,
  collapseThreshold = POST_COLLAPSE_THRESHOLD,
  toggleTextStyle,
}: {
  /** Whose text it is: in a list, two may have written the same. */
  id?: string;
  text: string;
  style?: StyleProp<TextStyle>;
  collapseThreshold?: number;
  toggleTextStyle?: StyleProp<TextStyle>;
}) {
  const { t } = useTranslation('common');
  // By text, since a recycled row gets another one.
  const own = useUnfolded();
  const [unfolded, setUnfolded] = useContext(Unfolded) ?? own;
  const folded = foldText(text, collapseThreshold);
  if (folded === null) return <Txt style={style}>{text}</Txt>;

  const key = id + text;
  const expanded = unfolded.includes(key);
  return (
    <View>
      <Txt style={style}>{expanded ? text : folded}</Txt>
      <Tap
        aria-expanded={expanded}
        onPress={() =>
          setUnfolded(expanded ? unfolded.filter((other) => other !== key) : [...unfolded, key])
        }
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
