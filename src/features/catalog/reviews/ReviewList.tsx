/*
 * Loads the reviews of one target and shows them in the sections that the caller cuts them into.
 * The loaded list also decides whether the actor may reply and whose names and pictures to fetch.
 * Each card reports back here: an opinion goes out with the same query options that loaded the
 * list, and a stored reply makes the list load again.
 */
import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { SectionList, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ActiveActor } from '#/core/actor';
import { authorsQuery } from '#/core/authors';
import { giveOpinion } from '#/features/reactions/give-opinion';
import type { Opinion } from '#/features/reactions/reaction-counts';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { ReviewCard } from './ReviewCard';
import { isOwnReview, type Review, type ReviewTarget, reviewAuthor, reviewsQuery } from './reviews';

export interface ReviewSection {
  title?: string;
  /**
   * Shown beneath the section's heading when data is empty.
   */
  empty: string;
  data: Review[];
}

/** Reviews with their replies. Whoever wrote one of them may reply to all of them. */
export function ReviewList({
  target,
  actor,
  replyRule,
  sectionsOf,
}: {
  target: ReviewTarget;
  actor: ActiveActor;
  /** Shown to those who may not reply. */
  replyRule: string;
  /**
   * Gets the full list and may group or filter it; the right to reply is worked out before that
   * and does not depend on the sections.
   */
  sectionsOf: (reviews: Review[]) => ReviewSection[];
}) {
  const { accountId } = actor;
  const insets = useSafeAreaInsets();
  // Kept in a variable because the query and giveOpinion must refer to the same cache entry.
  const options = reviewsQuery(target, accountId);
  // While another screen is in front, this one is unsubscribed and does not rerender on changes to
  // the cache.
  const query = useQuery({ ...options, subscribed: useIsFocused() });
  const reviews = query.data ?? [];
  const canReply = reviews.some((review) => isOwnReview(actor, review));
  // Asks for reviewers and repliers together: a review with two replies adds three authors. Until
  // they arrive the directory is empty and the cards use their fallback name.
  const { data: authors = {} } = useQuery(
    authorsQuery(reviews.flatMap((review) => [review, ...review.review_replies].map(reviewAuthor))),
  );

  // The account's own opinion, also while it acts as a Page.
  const react = (review: Review, kind: Opinion) =>
    giveOpinion(options, 'review', review, { kind: 'ACCOUNT', accountId }, kind);

  // The empty text sits in the section footer so that one section can be empty while another has
  // reviews. Passing refetch as onReplied keeps a reply form busy until the new list has come in.
  return (
    <Loaded query={query}>
      {(shown) => (
        <SectionList
          sections={sectionsOf(shown)}
          keyExtractor={({ id }) => id}
          keyboardShouldPersistTaps="handled"
          stickySectionHeadersEnabled={false}
          contentContainerStyle={[styles.list, { paddingBottom: insets.bottom + spacing.lg }]}
          ListHeaderComponent={
            canReply ? null : (
              <Txt size="sm" color="textSecondary" style={styles.rule}>
                {replyRule}
              </Txt>
            )
          }
          renderSectionHeader={({ section: { title } }) =>
            title ? (
              <Txt heading={2} size="lg" weight="semibold" style={styles.title}>
                {title}
              </Txt>
            ) : null
          }
          renderSectionFooter={({ section: { data, empty } }) =>
            data.length === 0 ? (
              <Txt color="textSecondary" center style={styles.empty}>
                {empty}
              </Txt>
            ) : null
          }
          renderItem={({ item }) => (
            <ReviewCard
              review={item}
              authors={authors}
              actor={actor}
              canReply={canReply}
              onReact={(kind) => react(item, kind)}
              onReplied={query.refetch}
            />
          )}
        />
      )}
    </Loaded>
  );
}

const styles = StyleSheet.create({
  list: { padding: spacing.md },
  rule: { paddingBottom: spacing.md },
  title: { paddingTop: spacing.sm, paddingBottom: 12 },
  empty: { paddingVertical: spacing.lg },
});
