import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { PostEngagement } from '#/features/reactions/reaction-counts';
import { emojiForReaction, type PostReaction } from '#/features/reactions/reaction-kinds';
import { Icon, type IconName } from '#/ui/Icon';
import { Tap, type TapProps } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';

/** The numbers under a post: reacting, commenting and sharing. */
export function PostActions({
  engagement,
  onReact,
  onPickReaction,
  onPressComments,
  onShare,
  children,
}: {
  engagement: PostEngagement;
  onReact: (kind: PostReaction) => void;
  onPickReaction: () => void;
  onPressComments: () => void;
  onShare: () => void;
  /** Stands at the end of the row. */
  children?: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('interactions');
  const { my_reaction: myReaction } = engagement;
  return (
    <View style={styles.row}>
      <Action
        count={engagement.like_count}
        label={t(myReaction ? 'reactions.removeReaction' : 'reactions.likeLabel')}
        accessibilityHint={t('reactions.pickerHint')}
        onPress={() => onReact(myReaction ?? 'LIKE')}
        onLongPress={onPickReaction}
      >
        {myReaction ? (
          <Txt allowFontScaling={false} color="primary" style={styles.emoji}>
            {emojiForReaction(myReaction)}
          </Txt>
        ) : (
          <Icon name="heart-outline" size={iconSize.lg} color={colors.primary} />
        )}
      </Action>
      <Action
        count={engagement.comment_count}
        label={t('postDetail.commentsTitle')}
        icon="chatbubble-outline"
        onPress={onPressComments}
      />
      <Action
        count={engagement.share_count}
        label={t('share.actionLabel')}
        icon={engagement.shared_by_me ? 'arrow-redo' : 'arrow-redo-outline'}
        onPress={onShare}
      />
      {children}
    </View>
  );
}

function Action({
  count,
  label,
  icon,
  children,
  ...press
}: TapProps & { count: number; label: string; icon?: IconName; children?: ReactNode }) {
  const colors = useColors();
  return (
    <Tap
      aria-label={label}
      accessibilityValue={{ text: String(count) }}
      {...press}
      style={styles.action}
    >
      {icon ? <Icon name={icon} size={22} color={colors.textSecondary} /> : children}
      <Txt size="sm" weight="medium" color="textSecondary">
        {count}
      </Txt>
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs + 2,
    minHeight: minTouchTarget,
    minWidth: minTouchTarget,
    paddingHorizontal: spacing.xs,
    borderRadius: radius.md,
  },
  emoji: { fontSize: 20, lineHeight: 26 },
});
