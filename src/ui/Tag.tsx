import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { Txt } from './Txt';
import { type ColorRole, useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

/** What a status or a fact means, by its colour. */
export type TagTone = 'primary' | 'success' | 'warning' | 'danger' | 'info' | 'neutral';

/** A short fact in a pill, to be read and not pressed. */
export function Tag({
  text,
  icon,
  tone = 'primary',
  outlined,
  small,
}: {
  text: string;
  icon?: IconName;
  /** Neutral for what should not draw the eye. */
  tone?: TagTone;
  /** With an edge, which sets a status off from the facts beside it. */
  outlined?: boolean;
  /** For beside a title. */
  small?: boolean;
}) {
  const colors = useColors();
  const color: ColorRole = tone === 'neutral' ? 'textSecondary' : tone;
  const look = {
    backgroundColor: tone === 'neutral' ? `${colors.border}80` : `${colors[color]}1A`,
    borderColor: outlined ? colors[color] : 'transparent',
  };
  return (
    <View style={[styles.tag, small && styles.small, look]}>
      {icon && <Icon name={icon} size={iconSize.sm} color={colors[color]} />}
      <Txt
        size={small ? 'xs' : 'sm'}
        weight={small ? 'semibold' : 'medium'}
        // The colour is for the pill: as text it would be hard to read, and look like a link.
        color={tone === 'neutral' ? 'textSecondary' : 'textPrimary'}
        style={styles.text}
      >
        {text}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.xs,
    maxWidth: '100%',
    paddingHorizontal: 12,
    paddingVertical: spacing.xs - 1,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  small: { paddingHorizontal: spacing.sm },
  text: { flexShrink: 1 },
});
