/*
 * Stacks a second-level heading above the samples it is given, with the same gap between them all,
 * for the sections of the showcase.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt } from '../Txt';
import { spacing } from '../tokens';

export function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.group}>
      <Txt size="lg" weight="semibold" heading={2}>
        {title}
      </Txt>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ group: { gap: spacing.md, paddingVertical: spacing.sm } });
