import { useFocusEffect } from 'expo-router';
import { type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';

const STEP = 96;
const REPEAT_MS = 120;
const EDGE = 4;

/** Each screen has its own menu, which stands where the one before was left; null for the first one. */
const left: { offset: number | null } = { offset: null };

/** A list that is higher than its place, with arrows that scroll it for as long as they are held. */
export function ScrollableNav({ place: here, children }: { place?: number; children: ReactNode }) {
  const list = useRef<ScrollView>(null);
  const place = useRef({ offset: 0, content: 0, visible: 0 });
  const holding = useRef<ReturnType<typeof setInterval>>(undefined);
  const [ends, setEnds] = useState({ up: false, down: false });
  useEffect(() => () => clearInterval(holding.current), []);
  const goOn = useCallback(() => {
    if (left.offset !== null) list.current?.scrollTo({ y: left.offset, animated: false });
  }, []);
  // At once where it is new, and again when its screen is come back to.
  useLayoutEffect(goOn, [goOn]);
  useFocusEffect(goOn);

  /** The first menu opens at the place that its screen has in it. */
  const [height, setHeight] = useState(0);
  useEffect(() => {
    if (left.offset !== null || here === undefined || height === 0) return;
    left.offset = here > height * 0.8 ? here - height / 2 : 0;
    list.current?.scrollTo({ y: left.offset, animated: false });
  }, [here, height]);

  const release = () => clearInterval(holding.current);
  const measure = (change: Partial<typeof place.current>) => {
    const { offset, content, visible } = Object.assign(place.current, change);
    const next = { up: offset > EDGE, down: offset < content - visible - EDGE };
    // An arrow that goes while it is held never hears of the release.
    if ((ends.up && !next.up) || (ends.down && !next.down)) release();
    setEnds((shown) => (shown.up === next.up && shown.down === next.down ? shown : next));
  };
  const hold = (step: number) => {
    const scroll = () =>
      list.current?.scrollTo({ y: Math.max(0, place.current.offset + step), animated: true });
    release();
    scroll();
    holding.current = setInterval(scroll, REPEAT_MS);
  };

  return (
    <View style={styles.fill}>
      <ScrollView
        ref={list}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => {
          left.offset = nativeEvent.contentOffset.y;
          measure({ offset: left.offset });
        }}
        onContentSizeChange={(_, content) => measure({ content })}
        onLayout={({ nativeEvent }) => {
          measure({ visible: nativeEvent.layout.height });
          setHeight(nativeEvent.layout.height);
        }}
        contentContainerStyle={styles.content}
      >
        {children}
      </ScrollView>
      {ends.up && <Arrow direction="up" onHold={() => hold(-STEP)} onRelease={release} />}
      {ends.down && <Arrow direction="down" onHold={() => hold(STEP)} onRelease={release} />}
    </View>
  );
}

function Arrow({
  direction,
  onHold,
  onRelease,
}: {
  direction: 'up' | 'down';
  onHold: () => void;
  onRelease: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('common');
  return (
    <Pressable
      role="button"
      aria-label={t(direction === 'up' ? 'scrollUp' : 'scrollDown')}
      // The keyboard moves through the list itself, which scrolls along.
      tabIndex={-1}
      onPressIn={onHold}
      onPressOut={onRelease}
      onHoverOut={onRelease}
      style={[
        styles.arrow,
        { backgroundColor: colors.surface, borderColor: colors.border },
        direction === 'up' ? styles.up : styles.down,
      ]}
    >
      <Icon
        name={direction === 'up' ? 'chevron-up' : 'chevron-down'}
        size={iconSize.sm}
        color={colors.textSecondary}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingVertical: spacing.md, paddingHorizontal: spacing.sm, gap: spacing.md },
  arrow: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: spacing.xl,
    alignItems: 'center',
    justifyContent: 'center',
  },
  up: { top: 0, borderBottomWidth: 1 },
  down: { bottom: 0, borderTopWidth: 1 },
});
