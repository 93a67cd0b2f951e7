import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, spacing } from '#/ui/tokens';
import type { Opinion, OpinionCounts } from './reaction-counts';

const OPINIONS = {
  LIKE: {
    icons: ['heart-outline', 'heart'],
    labels: ['reactions.likeLabel', 'reactions.likedLabel'],
    count: 'likeCount',
    color: 'primary',
  },
  DISLIKE: {
    icons: ['heart-dislike-outline', 'heart-dislike'],
    labels: ['reactions.dislikeLabel', 'reactions.dislikedLabel'],
    count: 'dislikeCount',
    color: 'textSecondary',
  },
} as const;

interface Props {
  opinions: OpinionCounts;
  onPress: (kind: Opinion) => void;
}

/** The like and the dislike of a comment or review, with how many there are. */
export const OpinionButtons = (props: Props) => (
  <>
    <OpinionButton kind="LIKE" {...props} />
    <OpinionButton kind="DISLIKE" {...props} />
  </>
);

function OpinionButton({ kind, opinions, onPress }: Props & { kind: Opinion }) {
  const colors = useColors();
  const { t } = useTranslation('interactions');
  const { icons, labels, count, color } = OPINIONS[kind];
  const chosen = opinions.myReaction === kind ? 1 : 0;
  const number = opinions[count];
  return (
    <Tap
      aria-label={t(labels[chosen])}
      accessibilityValue={{ text: String(number) }}
      onPress={() => onPress(kind)}
      style={styles.opinion}
    >
      <Icon name={icons[chosen]} size={18} color={colors[color]} />
      {number > 0 && (
        <Txt size="xs" weight="medium" color="textSecondary">
          {number}
        </Txt>
      )}
    </Tap>
  );
}

const styles = StyleSheet.create({
  opinion: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    minHeight: minTouchTarget,
    minWidth: minTouchTarget,
    paddingHorizontal: 6,
    marginHorizontal: -6,
  },
});
