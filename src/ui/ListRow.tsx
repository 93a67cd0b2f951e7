import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Avatar, type AvatarProps } from './Avatar';
import { Icon, type IconName } from './Icon';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

export interface ListRowProps {
  title: string;
  /** How many lines the title may take. */
  titleLines?: number;
  subtitle?: string;
  /** How many lines the subtitle may take. */
  subtitleLines?: number;
  /** A person or a Page, at the start of the row. */
  avatar?: AvatarProps;
  icon?: IconName;
  /** Something else at the start of the row. */
  leading?: ReactNode;
  /** Right after the title: a `VerifiedBadge` or `PremiumBadge`. */
  badge?: ReactNode;
  /** At the end of the row: a time, a count, a button. A row that opens something has a chevron. */
  trailing?: ReactNode;
  /** A button of its own beside the row, which is pressed apart from it. */
  action?: ReactNode;
  onPress?: () => void;
  /** What screen readers say of a row that is pressed, in place of its texts. */
  accessibilityLabel?: string;
  /** What that leaves out. */
  accessibilityHint?: string;
  disabled?: boolean;
  /** The one of its list that is open beside it. */
  current?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function ListRow(row: ListRowProps) {
  const colors = useColors();
  const { title, subtitle, avatar, icon, badge, onPress, disabled, current } = row;
  const chevron = onPress && !row.action && (
    <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
  );
  const content = (
    <>
      {row.leading}
      {avatar && (
        // Its name is the row's title, which is read out anyway.
        <View aria-hidden>
          <Avatar size={44} {...avatar} />
        </View>
      )}
      {icon && (
        <View style={[styles.icon, { backgroundColor: colors.primaryTint }]}>
          <Icon name={icon} size={iconSize.md} color={colors.primary} />
        </View>
      )}
      <View style={styles.words}>
        <View style={styles.title}>
          <Txt weight="semibold" numberOfLines={row.titleLines ?? 1} style={styles.shrink}>
            {title}
          </Txt>
          {badge}
        </View>
        {subtitle && (
          <Txt size="sm" color="textSecondary" numberOfLines={row.subtitleLines ?? 2}>
            {subtitle}
          </Txt>
        )}
      </View>
      {row.trailing ?? chevron}
    </>
  );
  const style = [styles.row, disabled && styles.disabled, row.style];
  const main = onPress ? (
    <Tap
      aria-label={row.accessibilityLabel}
      accessibilityHint={row.accessibilityHint}
      aria-current={current}
      accessibilityState={{ selected: current, disabled }}
      onPress={onPress}
      disabled={disabled}
      style={[
        style,
        !!row.action && styles.beside,
        current && { backgroundColor: colors.primaryTint },
      ]}
    >
      {content}
    </Tap>
  ) : (
    <View style={[style, !!row.action && styles.beside]}>{content}</View>
  );
  if (!row.action) return main;
  return (
    <View style={styles.withAction}>
      {main}
      {row.action}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 64,
    borderRadius: radius.md,
    paddingVertical: spacing.sm,
  },
  beside: { flex: 1 },
  withAction: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  disabled: { opacity: 0.45 },
  icon: {
    width: 44,
    height: 44,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, gap: 2 },
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  shrink: { flexShrink: 1 },
});
