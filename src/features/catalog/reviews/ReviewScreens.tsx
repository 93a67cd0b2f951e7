import { useQuery } from '@tanstack/react-query';
import { type Href, router, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { pageRoute } from '#/core/author-route';
import { ForActor } from '#/core/ForActor';
import { Button } from '#/ui/Button';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { spacing } from '#/ui/tokens';
import { productPageQuery } from '../products';
import { ReviewForm } from './ReviewForm';
import { ReviewList, type ReviewSection, useHasReviewed } from './ReviewList';
import type { Review, ReviewTarget } from './reviews';
import { useManagesPage } from './use-manages-page';

/** The reviews of a shop and of its products. */
export function PageReviewsScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation('beauty');
  return (
    <ForActor key={id}>
      {(actor) => (
        <Reviews
          actor={actor}
          target={{ pageId: id }}
          shopId={id}
          title={t('pageReviews.title')}
          replyRule={t('pageReviews.replyRuleHint')}
          parent={pageRoute(id)}
          form={{ pathname: '/(app)/page/[id]/review-new', params: { id } }}
          sectionsOf={(reviews) => [
            {
              title: t('pageReviews.shopSectionTitle'),
              empty: t('pageReviews.empty'),
              data: reviews.filter(({ productName }) => productName === null),
            },
            {
              title: t('pageReviews.productsSectionTitle'),
              empty: t('pageReviews.productsEmpty'),
              data: reviews.filter(({ productName }) => productName !== null),
            },
          ]}
        />
      )}
    </ForActor>
  );
}

export function ProductReviewsScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation('beauty');
  const { data: shopId } = useQuery(productPageQuery(id));
  return (
    <ForActor key={id}>
      {(actor) => (
        <Reviews
          actor={actor}
          target={{ productId: id }}
          shopId={shopId}
          title={t('productReviews.title')}
          replyRule={t('productReviews.replyRuleHint')}
          parent={{ pathname: '/(app)/produit/[id]', params: { id } }}
          form={{ pathname: '/(app)/produit/[id]/review-new', params: { id } }}
          sectionsOf={(reviews) => [{ empty: t('productReviews.empty'), data: reviews }]}
        />
      )}
    </ForActor>
  );
}

function Reviews({
  actor,
  target,
  shopId,
  title,
  parent,
  form,
  ...list
}: {
  actor: ActiveActor;
  target: ReviewTarget;
  /** The Page that is reviewed, or sells the product; undefined until it is known. */
  shopId: string | null | undefined;
  title: string;
  replyRule: string;
  parent: Href;
  form: Href;
  sectionsOf: (reviews: Review[]) => ReviewSection[];
}) {
  const { t } = useTranslation('beauty');
  const isOutsider = useManagesPage(shopId, actor) === false;
  const isNew = useHasReviewed(target, actor) === false;
  return (
    <Screen
      title={title}
      onBack={() => goBackOr(parent)}
      scrollable={false}
      trailing={
        isOutsider && isNew ? (
          <Button
            compact
            kind="ghost"
            title={t('pageReviews.writeButton')}
            onPress={() => router.push(form)}
            style={{ marginRight: spacing.sm }}
          />
        ) : undefined
      }
    >
      <ReviewList target={target} actor={actor} {...list} />
    </Screen>
  );
}

export function WritePageReviewScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation('beauty');
  return (
    <ForActor key={id}>
      {(actor) => (
        <ReviewForm
          actor={actor}
          target={{ pageId: id }}
          shopId={id}
          title={t('pageReviews.newTitle')}
          parent={pageRoute(id)}
        />
      )}
    </ForActor>
  );
}

export function WriteReviewScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation('beauty');
  const { data: shopId } = useQuery(productPageQuery(id));
  return (
    <ForActor key={id}>
      {(actor) => (
        <ReviewForm
          actor={actor}
          target={{ productId: id }}
          shopId={shopId}
          title={t('newReview.title')}
          parent={{ pathname: '/(app)/produit/[id]', params: { id } }}
        />
      )}
    </ForActor>
  );
}
