/*
 * Nests a column of limited width in a full-width outer view that centres it, and scrolls the
 * children unless told otherwise.
 */
import type { ReactNode } from 'react';
import {
  ScrollView,
  type ScrollViewProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { webContentMaxWidth } from './tokens';

/** The content column: the whole width of a phone, a centred column in a wide window. */
export function CenteredContainer({
  children,
  style,
  contentContainerStyle,
  scrollable = true,
  wide = false,
  keyboardShouldPersistTaps,
  refreshControl,
}: {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  /**
   * Reaches the scroll view only, as do the keyboard and refresh props; with `scrollable` false
   * the children stand directly in the column.
   */
  contentContainerStyle?: StyleProp<ViewStyle>;
  scrollable?: boolean;
  /** Room for columns side by side. */
  wide?: boolean;
} & Pick<ScrollViewProps, 'keyboardShouldPersistTaps' | 'refreshControl'>) {
  return (
    <View style={[styles.outer, style]}>
      <View style={[styles.column, wide && styles.wide]}>
        {scrollable ? (
          <ScrollView
            style={styles.scroll}
            contentContainerStyle={[styles.content, contentContainerStyle]}
            keyboardShouldPersistTaps={keyboardShouldPersistTaps}
            refreshControl={refreshControl}
          >
            {children}
          </ScrollView>
        ) : (
          children
        )}
      </View>
    </View>
  );
}

/**
 * `column` takes the full width up to its maximum, and `wide` comes after it to raise that to
 * 1280. `flexGrow` on the content stretches a short page to the full height, so children can be
 * centred or pushed to the bottom.
 */
const styles = StyleSheet.create({
  outer: { flex: 1, width: '100%', alignItems: 'center' },
  column: { flex: 1, width: '100%', maxWidth: webContentMaxWidth },
  wide: { maxWidth: 1280 },
  scroll: { flex: 1 },
  content: { flexGrow: 1 },
});
