/*
 * Draws one comment with its author, text, reply and opinion buttons, and a toggle for its
 * answers. It keeps no state: what is unfolded, edited or being messaged comes in as props, and
 * taps go out through the shared handlers. Answers are not drawn inside it; they are rows of their
 * own in the caller's flat list, which depth sets apart by indentation. A long press on the text
 * opens the same menu as the button above it.
 */
import { router } from 'expo-router';
import type { ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { authorRef } from '#/core/actor';
import { authorRoute } from '#/core/author-route';
import { type AuthorInfo, authorId } from '#/core/authors';
import { OpinionButtons } from '#/features/reactions/OpinionButtons';
import type { Opinion } from '#/features/reactions/reaction-counts';
import { Avatar } from '#/ui/Avatar';
import { PremiumBadge } from '#/ui/badges';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import { type CommentNode, splitMention } from '../comment-tree';
import type { DiscussedComment } from '../discussion';

/**
 * Each comment handler is given the comment it concerns, so one object can serve all rows.
 */
export interface CommentHandlers {
  reply: (comment: DiscussedComment) => void;
  openMenu: (comment: DiscussedComment) => void;
  /**
   * Folds or unfolds the direct answers of the comment.
   */
  toggleReplies: (comment: DiscussedComment) => void;
  react: (comment: DiscussedComment, kind: Opinion) => void;
  /** Writes to the author, who is a friend. */
  message: (accountId: string) => void;
}

export function CommentRow({
  comment,
  author,
  expanded,
  isFriend,
  messaging,
  handlers,
  editor,
  onLayout,
}: {
  comment: CommentNode<DiscussedComment>;
  /**
   * Missing while the names have not been read; the row then shows the text for an unknown author.
   */
  author?: AuthorInfo;
  /**
   * Affects just the toggle's icon and label here. The answers themselves are added or left out by
   * flattenVisibleTree.
   */
  expanded: boolean;
  /**
   * Needed, along with an author account, for the message button to appear.
   */
  isFriend: boolean;
  /** The account to whom a conversation is being opened. */
  messaging: string | null;
  handlers: CommentHandlers;
  /** Takes the place of the text while it is being changed. */
  editor?: ReactElement;
  /**
   * Lets the list learn when this row has its place, so that it can scroll to it.
   */
  onLayout?: ViewProps['onLayout'];
}) {
  const colors = useColors();
  const { t } = useTranslation(['interactions', 'feed']);
  const ref = authorRef(comment);
  const route = authorRoute(ref);
  // Without a route for the author, tapping the avatar or the name does nothing.
  const openAuthor = () => route && router.push(route);
  const name = author?.name ?? t('postDetail.unknownAuthor');
  // Replies are indented by depth - 1 steps, but by no more than two: depth 2 gets one step, depth
  // 3 two, and depth 6 still two. Deep threads thus keep enough width for their text.
  const isReply = comment.depth > 1;
  // What the avatar lacks to minTouchTarget is added as padding, half on each side. An equal
  // negative margin takes it back, so the layout still counts the drawn size.
  const avatarSize = isReply ? 28 : 36;
  // The touch area is larger than what is drawn.
  const room = (minTouchTarget - avatarSize) / 2;
  const { mention, text } = splitMention(comment.body);
  // Null when no account is the author, which hides the message button. While any conversation is
  // being opened, all message buttons are disabled, but just those of the account concerned change
  // their title.
  const accountId = comment.author_account_id;
  return (
    <View
      onLayout={onLayout}
      style={[
        styles.row,
        isReply && {
          marginLeft: spacing.md * Math.min(comment.depth - 1, 2),
          paddingLeft: spacing.sm,
          borderLeftWidth: 2,
          borderLeftColor: colors.border,
        },
      ]}
    >
      <Tap
        role="link"
        aria-label={name}
        onPress={openAuthor}
        style={[styles.avatar, { padding: room, margin: -room }]}
      >
        <Avatar uri={author?.avatarUrl} name={name} seed={authorId(ref)} size={avatarSize} />
      </Tap>
      <View style={styles.column}>
        <View style={styles.meta}>
          {isReply && <Icon name="return-down-forward" size={12} color={colors.textSecondary} />}
          <Txt
            size="sm"
            weight="semibold"
            numberOfLines={1}
            style={styles.name}
            onPress={openAuthor}
          >
            {name}
          </Txt>
          {author?.suspended && (
            <View role="img" aria-label={t('feed:main.suspendedAuthorWarning')}>
              <Icon name="warning" size={iconSize.sm} color={colors.danger} />
            </View>
          )}
          {author?.isPremium && <PremiumBadge size={iconSize.sm} />}
          <RelativeTime iso={comment.created_at} />
          <View style={styles.grow} />
          <IconButton
            icon="ellipsis-horizontal"
            label={t('postDetail.menuLabel')}
            color="textSecondary"
            size={iconSize.sm}
            onPress={() => handlers.openMenu(comment)}
            style={styles.menu}
          />
        </View>
        {editor ?? (
          // No button of its own: the keyboard and screen readers have the one above.
          <Tap
            role="none"
            accessible={false}
            tabIndex={-1}
            onLongPress={() => handlers.openMenu(comment)}
          >
            <Txt size="sm" style={styles.body}>
              {mention && (
                <Txt size="sm" weight="bold" color="primary">
                  {`@${mention} `}
                </Txt>
              )}
              {text}
            </Txt>
          </Tap>
        )}
        <View style={styles.footer}>
          <FooterButton
            title={t('postDetail.replyButton')}
            onPress={() => handlers.reply(comment)}
          />
          {accountId && isFriend && (
            <FooterButton
              title={t(messaging === accountId ? 'postDetail.sending' : 'postDetail.messageButton')}
              disabled={messaging !== null}
              onPress={() => handlers.message(accountId)}
            />
          )}
          <View style={styles.grow} />
          <OpinionButtons
            opinions={comment.opinions}
            onPress={(kind) => handlers.react(comment, kind)}
          />
        </View>
        {comment.children.length > 0 && (
          <Tap
            aria-expanded={expanded}
            onPress={() => handlers.toggleReplies(comment)}
            style={styles.replies}
          >
            <Icon
              name={expanded ? 'chevron-up' : 'chevron-down'}
              size={iconSize.sm}
              color={colors.primary}
            />
            <Txt size="sm" weight="semibold" color="primary">
              {expanded
                ? t('postDetail.hideReplies')
                : t('postDetail.showReplies', { count: comment.children.length })}
            </Txt>
          </Tap>
        )}
      </View>
    </View>
  );
}

/**
 * A small text button for the footer. Its label is tiny, so the style gives it the minimum touch
 * height.
 */
function FooterButton({
  title,
  disabled,
  onPress,
}: {
  title: string;
  disabled?: boolean;
  onPress: () => void;
}) {
  return (
    <Tap disabled={disabled} onPress={onPress} style={styles.action}>
      <Txt size="xs" weight="semibold" color="textSecondary">
        {title}
      </Txt>
    </Tap>
  );
}

/**
 * The negative margins let touch areas reach over their neighbours: the menu button adds no extra
 * height to the name line, and the replies toggle moves up towards the footer, whose buttons are
 * taller than their labels.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm, paddingTop: spacing.sm },
  avatar: { alignSelf: 'flex-start' },
  column: { flex: 1 },
  // Above the text, which the menu's touch area overlaps.
  meta: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, zIndex: 1 },
  name: { flexShrink: 1 },
  grow: { flex: 1 },
  menu: { margin: -8 },
  body: { paddingRight: spacing.sm },
  footer: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  action: { minHeight: minTouchTarget, justifyContent: 'center' },
  replies: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: minTouchTarget,
    marginTop: -12,
    alignSelf: 'flex-start',
  },
});
