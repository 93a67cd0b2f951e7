/*
 * Lays out the sections of a scan's report: a card with an optional heading, and rows that put an
 * icon before their content. Both take a colour role and look it up in the current theme, so
 * callers pass no colour values.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { Icon, type IconName } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { type ColorRole, useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';

/** One section of a report: its sign, its title and what it tells. */
export function SectionCard({
  icon,
  color = 'primary',
  title,
  children,
}: {
  /**
   * Drawn inside the title's row, so it doesn't appear when there is no title.
   */
  icon?: IconName;
  color?: ColorRole;
  title?: string;
  children?: ReactNode;
}) {
  const colors = useColors();
  return (
    <Card style={styles.card}>
      {title && (
        <View style={styles.title}>
          {icon && <Icon name={icon} size={iconSize.md} color={colors[color]} />}
          <Txt heading={2} weight="semibold" style={styles.fill}>
            {title}
          </Txt>
        </View>
      )}
      {children}
    </Card>
  );
}

/** A line of a section behind its sign. */
export function SignedRow({
  icon,
  color,
  children,
}: {
  icon: IconName;
  color: ColorRole;
  children: ReactNode;
}) {
  const colors = useColors();
  return (
    <View style={styles.row}>
      <Icon name={icon} size={iconSize.md} color={colors[color]} style={styles.sign} />
      <View style={styles.fill}>{children}</View>
    </View>
  );
}

/**
 * `fill` gives the text what width the icon leaves, so that long text wraps beside it.
 */
const styles = StyleSheet.create({
  card: { gap: 12 },
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  row: { flexDirection: 'row', gap: spacing.sm },
  sign: { marginTop: 2 },
  fill: { flex: 1 },
});
