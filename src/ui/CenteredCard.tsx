/*
 * Shows its title and children in a `Layer` placed in the centre, with everything else passed
 * through to that layer. The title doubles as the label unless one is given.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { Layer, type LayerProps } from './Layer';
import { Txt } from './Txt';
import { spacing } from './tokens';

/** A dialog with a short question or message. */
export function CenteredCard({
  title,
  label = title,
  children,
  ...layer
}: LayerProps & { title?: string }) {
  return (
    <Layer {...layer} label={label} placement="center" panelStyle={styles.card}>
      <ScrollView
        style={styles.scroll}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      >
        {title && (
          <Txt heading={2} size="lg" weight="semibold">
            {title}
          </Txt>
        )}
        {children}
      </ScrollView>
    </Layer>
  );
}

/**
 * The scroll view shrinks but doesn't grow: a short message gets a small card, and a long one
 * scrolls.
 */
const styles = StyleSheet.create({
  card: { maxWidth: 360 },
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { padding: spacing.lg, gap: spacing.md },
});
