/*
 * Fills the shared post row with what concerns the post's owner: a delete button as its action,
 * and three counts with a statistics link as its note. It keeps no state and deletes nothing
 * itself. Pressing the button only calls onDelete, so confirming and removing are left to the
 * parent, while the link pushes the statistics route with the post's id.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import { PostRow } from '../components/PostRow';
import type { OwnPost } from './own-posts';

/** One's own post in a list, with its counts, a link to its statistics and a delete button. */
export function OwnPostRow({
  post,
  onDelete,
}: {
  post: OwnPost;
  /** None while the person acts as a Page. */
  onDelete?: () => void;
}) {
  // The first namespace is the default, so the link label needs no prefix, while the delete label
  // has to name 'pages:'.
  const { t } = useTranslation(['interactions', 'pages']);
  // The query behind OwnPost puts NO_ENGAGEMENT where a post has no numbers, so the counts are
  // read here without a check.
  const { id, engagement } = post;
  return (
    <PostRow
      post={post}
      action={
        onDelete && (
          <IconButton
            icon="trash-outline"
            label={t('pages:myProfile.postMenuLabel')}
            color="danger"
            size={iconSize.md}
            onPress={onDelete}
          />
        )
      }
      note={
        <>
          <Count icon="heart-outline" value={engagement.reaction_count} />
          <Count icon="chatbubble-outline" value={engagement.comment_count} />
          <Count icon="arrow-redo-outline" value={engagement.share_count} />
          <Tap
            role="link"
            onPress={() =>
              router.push({ pathname: '/(app)/(feed)/post/stats/[id]', params: { id } })
            }
            style={styles.stats}
          >
            <Txt size="sm" weight="semibold" color="primary">
              {`${t('postStats.linkLabel')}…`}
            </Txt>
          </Tap>
        </>
      }
    />
  );
}

/**
 * Prints the number as it is, so a post without reactions shows 0 and not a gap.
 */
function Count({ icon, value }: { icon: IconName; value: number }) {
  const colors = useColors();
  return (
    <View style={styles.count}>
      <Icon name={icon} size={iconSize.sm} color={colors.textSecondary} />
      <Txt size="xs" color="textSecondary">
        {value}
      </Txt>
    </View>
  );
}

/**
 * In a row, the automatic left margin takes up the free space and pushes the statistics link to
 * the far end.
 */
const styles = StyleSheet.create({
  count: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  stats: { minHeight: minTouchTarget, justifyContent: 'center', marginLeft: 'auto' },
});
