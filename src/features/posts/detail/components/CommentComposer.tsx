/*
 * Writes a new comment or a reply, sends it, and clears the input once it is known to have
 * arrived. That can be learned in two ways: addComment returns, or the request fails but the id of
 * the attempt turns up in shownIds. Both ways end in finish, which empties the field and tells the
 * caller. The typed text and the reply target belong to the caller; the attempt under way is kept
 * here.
 */
import {
  type Dispatch,
  type Ref,
  type SetStateAction,
  useEffect,
  useEffectEvent,
  useState,
} from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, type TextInput, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { FormError } from '#/core/errors';
import { createSendingIds } from '#/core/sending-ids';
import { addComment, COMMENT_MAX_LENGTH, replyBody } from '#/features/posts/comments';
import { keepFocus } from '#/platform/keep-focus';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { GrowingInput } from '#/ui/GrowingInput';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { commentErrorText } from '../comment-error';

/** The comment that is replied to. */
export interface ReplyTarget {
  commentId: string;
  authorName: string;
  authorHandle?: string;
}

/**
 * One attempt to send. The text is what stood in the input, not the body made from it, because
 * finish compares it with the input.
 */
interface Sent {
  id: string;
  parentId: string | null;
  text: string;
}

/** Where comments are written. What was typed stays until it has been sent. */
export function CommentComposer({
  postId,
  actor,
  text,
  setText,
  replyTo,
  onCancelReply,
  onSent,
  shownIds,
  inputRef,
}: {
  postId: string;
  actor: ActiveActor;
  text: string;
  /**
   * Must accept an updater function, since finish decides by the newest text.
   */
  setText: Dispatch<SetStateAction<string>>;
  replyTo: ReplyTarget | null;
  onCancelReply: () => void;
  /**
   * Called after a normal or a late arrival; parentId is null for a comment on the post itself.
   */
  onSent: (commentId: string, parentId: string | null) => void;
  /** The comments that are there. */
  shownIds: string[];
  inputRef: Ref<TextInput>;
}) {
  const colors = useColors();
  const { t } = useTranslation('interactions');
  // The function itself is passed, so React calls it for the first render and the same object
  // serves later attempts.
  const [ids] = useState(createSendingIds);
  const [tried, setTried] = useState<Sent | null>(null);

  // Clearing tried also turns hasArrived false, so one arrival is not finished twice. If "Yes" was
  // sent and the input now holds "Yes, but", the longer text stays.
  const finish = (sent: Sent) => {
    ids.arrived();
    setTried(null);
    // Keeps what was typed while the comment was being sent.
    setText((now) => (now === sent.text ? '' : now));
    onSent(sent.id, sent.parentId);
  };
  const send = useAction(
    async () => {
      // Thrown before setTried, so blank input leaves no attempt to look for.
      if (!text.trim()) throw new FormError(t('postDetail.emptyCommentError'));
      const body = replyBody(text, replyTo?.authorHandle);
      const parentId = replyTo?.commentId ?? null;
      // The id is settled before the request, which is what lets a comment be recognised in the
      // list when no answer came back.
      const id = ids.idOf(actor, parentId, body);
      const sent = { id, parentId, text };
      setTried(sent);
      // If this throws, finish is skipped: the text stays in the input and tried stays set for the
      // late check.
      await addComment(actor, { id, postId, parentId, body });
      finish(sent);
    },
    { describe: commentErrorText },
  );

  // Only the answer was lost.
  const hasArrived = !send.busy && tried !== null && shownIds.includes(tried.id);
  // An effect event reads the current tried and callbacks, so the effect below can depend on
  // hasArrived alone. The action is reset because its failure no longer holds.
  const finishLate = useEffectEvent(() => {
    send.reset();
    if (tried) finish(tried);
  });
  // While the action is busy hasArrived is false, so a comment that is listed before addComment
  // returns is finished by send and not here as well.
  useEffect(() => {
    if (hasArrived) finishLate();
  }, [hasArrived]);

  return (
    <View style={styles.composer}>
      {replyTo && (
        <View style={[styles.banner, { backgroundColor: colors.primaryTint }]}>
          <Icon name="return-down-forward" size={iconSize.sm} color={colors.primary} />
          <Txt size="sm" numberOfLines={1} style={styles.fill}>
            {t('postDetail.replyingToPrefix', { name: replyTo.authorName })}
          </Txt>
          <IconButton
            icon="close"
            size={iconSize.md}
            label={t('postDetail.cancelReply')}
            onPress={onCancelReply}
          />
        </View>
      )}
      <View style={styles.row}>
        <GrowingInput
          ref={inputRef}
          aria-label={t('postDetail.commentAccessibilityLabel')}
          placeholder={t('postDetail.commentPlaceholder')}
          maxLength={COMMENT_MAX_LENGTH}
          value={text}
          onChangeText={setText}
          head={
            replyTo?.authorHandle && (
              <Txt size="sm" weight="semibold" color="primary" style={styles.mention}>
                {`@${replyTo.authorHandle}`}
              </Txt>
            )
          }
        />
        <Button
          {...keepFocus}
          compact
          title={t(send.busy ? 'postDetail.sending' : 'postDetail.sendButton')}
          disabled={send.busy}
          onPress={send.run}
          style={styles.send}
        />
      </View>
      <ErrorTooltip message={send.error} />
    </View>
  );
}

const styles = StyleSheet.create({
  composer: { gap: spacing.sm },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: 12,
    borderRadius: radius.md,
  },
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm },
  mention: { paddingTop: spacing.sm },
  send: { alignSelf: 'flex-end', paddingHorizontal: 12, borderRadius: radius.full },
});
