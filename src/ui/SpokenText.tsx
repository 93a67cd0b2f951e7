import { StyleSheet } from 'react-native';
import { Txt } from './Txt';

/** What the eye sees by place or colour, in words for screen readers. */
export function SpokenText({ heading, children }: { heading?: 1; children: string }) {
  return (
    <Txt heading={heading} numberOfLines={1} style={styles.unseen}>
      {children}
    </Txt>
  );
}

const styles = StyleSheet.create({
  // Not by its opacity, which would silence it, too.
  unseen: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', color: 'transparent' },
});
