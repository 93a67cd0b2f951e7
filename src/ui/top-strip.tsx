import { useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useColors } from './theme';
import { minTouchTarget, spacing } from './tokens';

/**
 * For a screen that scrolls with the picture at its top, under `RoundButton`s that stay: once the
 * picture has gone, they stand on a strip, and no text runs through them.
 */
export function useTopStrip(pictureHeight: number) {
  const insets = useSafeAreaInsets();
  const [isPast, setPast] = useState(false);
  const top = insets.top + spacing.xs;
  const height = top + minTouchTarget + spacing.xs;
  return {
    /** Where the buttons stand. */
    top,
    strip: isPast && <TopStrip height={height} />,
    scrolling: {
      scrollEventThrottle: 32,
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
        setPast(nativeEvent.contentOffset.y > pictureHeight - height),
    },
  };
}

function TopStrip({ height }: { height: number }) {
  const colors = useColors();
  return (
    <View
      style={[
        styles.strip,
        { height, backgroundColor: colors.background, borderBottomColor: colors.border },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  strip: { position: 'absolute', top: 0, left: 0, right: 0, borderBottomWidth: 1 },
});
