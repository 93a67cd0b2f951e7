/*
 * Draws one review with its stars, opinion buttons and replies, and a form for answering it. Names
 * and pictures are looked up in the author directory passed in, under a key made from each row's
 * author. The review and its replies share one author layout, and the only state kept here is that
 * of the reply form. Sending a reply stores it, waits for the parent to refresh, and then closes
 * the form.
 */
import { router } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { authorRoute } from '#/core/author-route';
import { type AuthorDirectory, authorId, authorKey } from '#/core/authors';
import { createSendingIds } from '#/core/sending-ids';
import { OpinionButtons } from '#/features/reactions/OpinionButtons';
import type { Opinion } from '#/features/reactions/reaction-counts';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FormButtons } from '#/ui/FormButtons';
import { Tap } from '#/ui/Tap';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import {
  REPLY_MAX_LENGTH,
  type Review,
  type ReviewReply,
  replyToReview,
  reviewAuthor,
} from './reviews';

/** A review with the replies to it. */
export function ReviewCard({
  review,
  authors,
  actor,
  canReply,
  onReact,
  onReplied,
}: {
  review: Review;
  authors: AuthorDirectory;
  actor: ActiveActor;
  canReply: boolean;
  /**
   * The card only reports which opinion was pressed; the counts it shows come back through review.
   */
  onReact: (kind: Opinion) => void;
  /** Called after a reply was stored; the reply's form stays busy until it resolves. */
  onReplied: () => Promise<unknown>;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  // The fallback name covers an author that the directory does not hold, which is also the case
  // while the list is still loading its authors.
  const nameOf = (row: Review | ReviewReply) =>
    authors[authorKey(reviewAuthor(row))]?.name ?? t('pageReviews.fallbackAuthor');
  // Compared with each reply's author below: a reply by the reviewer gets no "replying to" tag, as
  // it would name the person who is writing.
  const writer = authorKey(reviewAuthor(review));
  // The stars are plain text, five in all: a rating of 4 gives four filled and one hollow. The
  // rating must lie between 0 and 5, because repeat throws on a negative count. The image role and
  // label let a screen reader say the rating instead of reading out the characters.
  return (
    <Card style={styles.card}>
      {review.productName && (
        <Txt size="sm" weight="bold" color="primary">
          {review.productName}
        </Txt>
      )}
      <View style={styles.header}>
        <Author row={review} authors={authors} name={nameOf(review)} size={36}>
          <Txt weight="semibold" numberOfLines={2}>
            {nameOf(review)}
          </Txt>
          <Txt
            size="sm"
            color="warning"
            role="img"
            aria-label={t('newReview.starLabel', { value: review.rating })}
          >
            {'★'.repeat(review.rating) + '☆'.repeat(5 - review.rating)}
          </Txt>
        </Author>
        <OpinionButtons opinions={review.opinions} onPress={onReact} />
      </View>
      {review.body && <Txt>{review.body}</Txt>}
      {review.review_replies.length > 0 && (
        <View style={[styles.replies, { borderLeftColor: colors.border }]}>
          {review.review_replies.map((reply) => (
            <Author key={reply.id} row={reply} authors={authors} name={nameOf(reply)} size={24}>
              <Txt size="sm" weight="semibold">
                {nameOf(reply)}
              </Txt>
              {authorKey(reviewAuthor(reply)) !== writer && (
                <Txt size="xs" color="textSecondary">
                  {t('pageReviews.replyingToTag', { name: nameOf(review) })}
                </Txt>
              )}
              <Txt size="sm">{reply.body}</Txt>
            </Author>
          ))}
        </View>
      )}
      {canReply && <Reply reviewId={review.id} actor={actor} onReplied={onReplied} />}
    </Card>
  );
}

/** Whoever wrote something, with what they wrote; a press opens them. */
function Author({
  row,
  authors,
  name,
  size,
  children,
}: {
  row: Review | ReviewReply;
  authors: AuthorDirectory;
  name: string;
  size: number;
  children: ReactNode;
}) {
  const ref = reviewAuthor(row);
  // May be empty for an author who has nowhere to open; the press then does nothing.
  const route = authorRoute(ref);
  return (
    <Tap onPress={() => route && router.push(route)} style={styles.author}>
      <Avatar
        uri={authors[authorKey(ref)]?.avatarUrl}
        name={name}
        seed={authorId(ref)}
        size={size}
      />
      <View style={styles.words}>{children}</View>
    </Tap>
  );
}

/**
 * Switches between a button and a composer. The draft and the sending ids live above that switch,
 * so opening and closing does not remount them.
 */
function Reply({
  reviewId,
  actor,
  onReplied,
}: {
  reviewId: string;
  actor: ActiveActor;
  onReplied: () => Promise<unknown>;
}) {
  const { t } = useTranslation('beauty');
  const [isOpen, setOpen] = useState(false);
  const [text, setText] = useState('');
  // The function is passed, not called, so React runs it once on mount and the same object serves
  // each attempt to send.
  const [ids] = useState(createSendingIds);
  // Used both for cancelling and after a successful send, so the form opens empty next time. It
  // may name send before its declaration because it runs only later, from a press or from the
  // action itself.
  const close = () => {
    setOpen(false);
    setText('');
    send.reset();
  };
  // The order matters. The id is asked for with the actor, the review and the trimmed text, and
  // arrived() is reached only if storing did not throw, so a failed attempt leaves the ids, the
  // text and the open form as they were. Closing comes last, after the parent's refresh.
  const send = useAction(async () => {
    const body = text.trim();
    await replyToReview(actor, { id: ids.idOf(actor, reviewId, body), reviewId, body });
    ids.arrived();
    await onReplied();
    close();
  });
  if (!isOpen) {
    return (
      <Button
        compact
        kind="ghost"
        icon="chatbubble-outline"
        title={t('pageReviews.replyButton')}
        onPress={() => setOpen(true)}
      />
    );
  }
  // Text of nothing but spaces trims to an empty string and keeps the save button disabled, so an
  // empty reply cannot be sent from here.
  return (
    <View style={styles.composer}>
      <TextField
        autoFocus
        hideLabel
        multiline
        label={t('pageReviews.replyPlaceholder')}
        placeholder={t('pageReviews.replyPlaceholder')}
        maxLength={REPLY_MAX_LENGTH}
        value={text}
        onChangeText={setText}
      />
      <ErrorTooltip message={send.error} />
      <FormButtons
        busy={send.busy}
        disabled={!text.trim()}
        saveTitle={t('pageReviews.replySend')}
        onCancel={close}
        onSave={send.run}
      />
    </View>
  );
}

/**
 * The author row is at least one touch target high, since the small avatars of 24 and 36 would
 * otherwise make it hard to press.
 */
const styles = StyleSheet.create({
  card: { marginBottom: 12 },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  author: { flex: 1, flexDirection: 'row', gap: spacing.sm, minHeight: minTouchTarget },
  words: { flex: 1 },
  replies: { gap: spacing.sm, paddingLeft: spacing.md, borderLeftWidth: 2 },
  composer: { gap: spacing.sm },
});
