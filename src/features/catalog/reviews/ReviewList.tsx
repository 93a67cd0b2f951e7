import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { SectionList, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ActiveActor } from '#/core/actor';
import { authorsQuery } from '#/core/authors';
import { errorText } from '#/core/errors';
import { queryClient } from '#/core/query';
import { nextReaction, type Opinion, withOpinion } from '#/features/reactions/reaction-counts';
import { toggleReaction } from '#/features/reactions/reactions';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { showToast } from '#/ui/toast';
import { spacing } from '#/ui/tokens';
import { ReviewCard } from './ReviewCard';
import { isOwnReview, type Review, type ReviewTarget, reviewAuthor, reviewsQuery } from './reviews';

export interface ReviewSection {
  title?: string;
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
  sectionsOf: (reviews: Review[]) => ReviewSection[];
}) {
  const { accountId } = actor;
  const insets = useSafeAreaInsets();
  const options = reviewsQuery(target, accountId);
  const query = useQuery({ ...options, subscribed: useIsFocused() });
  const reviews = query.data ?? [];
  const canReply = reviews.some((review) => isOwnReview(actor, review));
  const { data: authors = {} } = useQuery(
    authorsQuery(reviews.flatMap((review) => [review, ...review.review_replies].map(reviewAuthor))),
  );

  const react = async ({ id, opinions: { myReaction } }: Review, kind: Opinion) => {
    // A response that is under way does not include this reaction.
    await queryClient.cancelQueries(options);
    queryClient.setQueryData(options.queryKey, (shown) =>
      shown?.map((review) =>
        review.id === id
          ? { ...review, opinions: withOpinion(review.opinions, nextReaction(myReaction, kind)) }
          : review,
      ),
    );
    try {
      await toggleReaction('review', id, { kind: 'ACCOUNT', accountId }, kind, myReaction);
    } catch (error) {
      showToast(errorText(error), 'danger');
      void query.refetch();
    }
  };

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

/** Whether the acting identity has reviewed this itself; undefined until it is known. */
export function useHasReviewed(target: ReviewTarget, actor: ActiveActor) {
  const { data } = useQuery(reviewsQuery(target, actor.accountId));
  return data?.some((review) => !review.productName && isOwnReview(actor, review));
}

const styles = StyleSheet.create({
  list: { padding: spacing.md },
  rule: { paddingBottom: spacing.md },
  title: { paddingTop: spacing.sm, paddingBottom: 12 },
  empty: { paddingVertical: spacing.lg },
});
