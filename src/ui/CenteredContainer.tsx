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
  keyboardShouldPersistTaps,
  refreshControl,
}: {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  contentContainerStyle?: StyleProp<ViewStyle>;
  scrollable?: boolean;
} & Pick<ScrollViewProps, 'keyboardShouldPersistTaps' | 'refreshControl'>) {
  return (
    <View style={[styles.outer, style]}>
      <View style={styles.column}>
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

const styles = StyleSheet.create({
  outer: { flex: 1, width: '100%', alignItems: 'center' },
  column: { flex: 1, width: '100%', maxWidth: webContentMaxWidth },
  scroll: { flex: 1 },
  content: { flexGrow: 1 },
});
