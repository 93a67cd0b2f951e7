/*
 * The frame shared by the buyer's and the manager's bar. The outer View carries the border and
 * background over the full width, while the inner row keeps its buttons within the width of the
 * content.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useColors } from '#/ui/theme';
import { spacing, webContentMaxWidth } from '#/ui/tokens';

/** Stays at the bottom of the screen, below what scrolls. */
export function BottomBar({ children }: { children: ReactNode }) {
  const colors = useColors();
  // Added to the padding, so the buttons clear the system's own strip: an inset of 34 gives 34
  // plus the small spacing, an inset of 0 the spacing alone.
  const { bottom } = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.bar,
        { borderTopColor: colors.border, backgroundColor: colors.background },
        { paddingBottom: bottom + spacing.sm },
      ]}
    >
      <View style={styles.row}>{children}</View>
    </View>
  );
}

/**
 * Buttons grow from the width of their own text and share what is left, so a longer title keeps
 * more room.
 */
export const barStyles = StyleSheet.create({
  wide: { flexGrow: 1, paddingHorizontal: spacing.sm },
});

const styles = StyleSheet.create({
  bar: { borderTopWidth: 1, paddingTop: spacing.sm, alignItems: 'center' },
  // Large words need a second line.
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.sm,
    width: '100%',
    maxWidth: webContentMaxWidth,
    paddingHorizontal: spacing.md,
  },
});
