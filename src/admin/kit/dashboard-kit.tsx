import { Children, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Card as PlainCard } from '#/ui/Card';
import { Icon, type IconName } from '#/ui/Icon';
import { Tag, type TagTone } from '#/ui/Tag';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { hitSlop, iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useDashboardColumns } from './columns';

export { ListRow } from '#/ui/ListRow';
export { useDashboardColumns } from './columns';

/** The widest that the content of a dashboard grows. */
export const DASHBOARD_MAX_WIDTH = 1280;

/** For a `Card` that is one row of a list: as high as its content. */
export const listRowCardStyle: ViewStyle = {
  flexGrow: 0,
  flexShrink: 0,
  flexBasis: 'auto',
  padding: spacing.sm,
};

/** A card that shares the space of its row with others. */
export function Card({
  children,
  style,
  onPress,
  accessibilityLabel,
  accessibilityHint,
}: {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
  accessibilityLabel?: string;
  accessibilityHint?: string;
}) {
  return (
    <PlainCard
      style={[styles.card, style]}
      onPress={onPress}
      label={accessibilityLabel}
      hint={accessibilityHint}
    >
      {children}
    </PlainCard>
  );
}

export function SectionHeader({
  title,
  isApart,
  actionLabel,
  onActionPress,
}: {
  title: string;
  /** Below something else, and not at the top of a card. */
  isApart?: boolean;
  actionLabel?: string;
  onActionPress?: () => void;
}) {
  return (
    <View style={[styles.header, actionLabel && styles.tall, isApart && styles.apart]}>
      <Txt heading={2} weight="bold" style={styles.shrink}>
        {title}
      </Txt>
      {actionLabel && (
        <Tap hitSlop={hitSlop} onPress={onActionPress} style={styles.action}>
          <Txt size="sm" weight="semibold" color="primary">
            {actionLabel}
          </Txt>
        </Tap>
      )}
    </View>
  );
}

export type PillTone = TagTone;

/** A status, in the tone of its code. */
export const Pill = ({
  label,
  tone = 'neutral',
  icon,
}: {
  label: string;
  tone?: PillTone;
  icon?: IconName;
}) => <Tag small outlined text={label} tone={tone} icon={icon} />;

/** One figure, already formatted, with where it is going. */
export function KpiTile({
  label,
  value,
  icon,
  trendLabel,
  trendDirection = 'up',
  trendTone = 'success',
  accessibilityLabel,
}: {
  label: string;
  value: string;
  icon: IconName;
  trendLabel?: string;
  trendDirection?: 'up' | 'down';
  trendTone?: 'success' | 'danger';
  accessibilityLabel?: string;
}) {
  const colors = useColors();
  const isPhone = useDashboardColumns(2) === 1;
  const figure = (
    <View style={styles.shrink}>
      <Txt size={isPhone ? 'xl' : 'xxl'} weight="bold">
        {value}
      </Txt>
      <Txt size="sm" color="textSecondary">
        {label}
      </Txt>
    </View>
  );
  const trend = trendLabel && (
    <View style={styles.trend}>
      <Icon
        name={trendDirection === 'down' ? 'arrow-down' : 'arrow-up'}
        size={iconSize.sm}
        color={colors[trendTone]}
      />
      <Txt size="xs" weight="bold" color={trendTone} style={styles.shrink}>
        {trendLabel}
      </Txt>
    </View>
  );
  return (
    <Card accessibilityLabel={accessibilityLabel} style={isPhone && styles.lowTile}>
      <View style={[styles.tileHead, isPhone && styles.start]}>
        <View style={[styles.tileIcon, { backgroundColor: `${colors.primary}1A` }]}>
          <Icon name={icon} size={iconSize.md} color={colors.primary} />
        </View>
        {isPhone && figure}
        {!isPhone && trend}
      </View>
      {isPhone ? trend : figure}
    </Card>
  );
}

/** Names a colour of a chart. */
export const LegendDot = ({ color, label }: { color: string; label: string }) => (
  <View style={styles.legend}>
    <View style={[styles.dot, { backgroundColor: color }]} />
    <Txt size="sm" weight="semibold" color="textSecondary">
      {label}
    </Txt>
  </View>
);

/** Its children side by side in equal columns; one below the other on a phone, unless they are narrow. */
export function ResponsiveRow({
  children,
  desktopColumns,
  tabletColumns,
  phoneColumns,
}: {
  children: ReactNode;
  desktopColumns: number;
  tabletColumns?: number;
  phoneColumns?: number;
}) {
  const columns = useDashboardColumns(desktopColumns, tabletColumns, phoneColumns);
  return (
    <View style={styles.columns}>
      {Children.map(children, (child) =>
        child ? (
          <View style={[styles.cell, { flexBasis: `${100 / columns}%` }]}>{child}</View>
        ) : null,
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, padding: spacing.lg, borderRadius: radius.md, overflow: 'hidden' },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
    marginBottom: spacing.sm,
  },
  // Its button has room enough below the title.
  tall: { marginBottom: 0 },
  apart: { marginTop: spacing.md, marginBottom: 0 },
  action: { minHeight: minTouchTarget, justifyContent: 'center' },
  shrink: { flexShrink: 1 },
  tileHead: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  // Room for words as long as "Contestations" beside the icon of a narrow phone.
  lowTile: { padding: spacing.sm },
  start: { justifyContent: 'flex-start' },
  tileIcon: {
    width: minTouchTarget,
    height: minTouchTarget,
    borderRadius: radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  trend: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
  legend: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  dot: { width: 8, height: 8, borderRadius: radius.full },
  columns: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -spacing.sm },
  cell: { flexGrow: 1, minWidth: 0, padding: spacing.sm },
});
