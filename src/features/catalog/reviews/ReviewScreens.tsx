/*
 * Builds the screens that show and write reviews, for a shop or for a product. A wrapper takes the
 * id from the address and the actor from ForActor, and hands them with the target, the shop and
 * the parent route to a render function. That function spreads the result into the list of reviews
 * or into the form, so both get the same description of what is reviewed. The lists differ in
 * their texts, the address of their form and the way they cut the reviews into sections.
 */
import { useQuery } from '@tanstack/react-query';
import { type Href, router, useLocalSearchParams } from 'expo-router';
import type { ReactNode } from 'react';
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
import { ReviewList, type ReviewSection } from './ReviewList';
import { hasReviewedQuery, type Review, type ReviewTarget } from './reviews';
import { useManagesPage } from './use-manages-page';

/** What the address names, and who looks at it. */
interface Reviewed {
  actor: ActiveActor;
  target: ReviewTarget;
  /** The Page that is reviewed, or sells the product; undefined until it is known. */
  shopId: string | null | undefined;
  parent: Href;
}

/**
 * The id is passed next to the reviewed object because `target` is a union, and a caller would
 * have to narrow it to get the id back for its form route.
 */
type Content = { children: (reviewed: Reviewed, id: string) => ReactNode };

/**
 * The id of the shop serves as target and as `shopId`, so the shop is known from the first render.
 * The key remounts everything below when the address changes to another id, so no state of one
 * shop is carried over to the next.
 */
function ForShop({ children }: Content) {
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <ForActor key={id}>
      {(actor) =>
        children({ actor, target: { pageId: id }, shopId: id, parent: pageRoute(id) }, id)
      }
    </ForActor>
  );
}

function ForProduct({ children }: Content) {
  const { id } = useLocalSearchParams<{ id: string }>();
  // Undefined while it loads. The screen renders meanwhile, and `useManagesPage` answers undefined
  // for it, which keeps the write button away.
  const { data: shopId } = useQuery(productPageQuery(id));
  const parent: Href = { pathname: '/(app)/produit/[id]', params: { id } };
  return (
    <ForActor key={id}>
      {(actor) => children({ actor, target: { productId: id }, shopId, parent }, id)}
    </ForActor>
  );
}

/** The reviews of a shop and of its products. */
export function PageReviewsScreen() {
  const { t } = useTranslation('beauty');
  return (
    <ForShop>
      {(shop, id) => (
        <Reviews
          {...shop}
          title={t('pageReviews.title')}
          replyRule={t('pageReviews.replyRuleHint')}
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
    </ForShop>
  );
}

export function ProductReviewsScreen() {
  const { t } = useTranslation('beauty');
  return (
    <ForProduct>
      {(product, id) => (
        <Reviews
          {...product}
          title={t('productReviews.title')}
          replyRule={t('productReviews.replyRuleHint')}
          form={{ pathname: '/(app)/produit/[id]/review-new', params: { id } }}
          sectionsOf={(reviews) => [{ empty: t('productReviews.empty'), data: reviews }]}
        />
      )}
    </ForProduct>
  );
}

export function WritePageReviewScreen() {
  const { t } = useTranslation('beauty');
  return <ForShop>{(shop) => <ReviewForm {...shop} title={t('pageReviews.newTitle')} />}</ForShop>;
}

export function WriteReviewScreen() {
  const { t } = useTranslation('beauty');
  return (
    <ForProduct>{(product) => <ReviewForm {...product} title={t('newReview.title')} />}</ForProduct>
  );
}

/**
 * `list` gathers what is left of the props, `replyRule` and `sectionsOf`, and goes to ReviewList
 * untouched.
 */
function Reviews({
  actor,
  target,
  shopId,
  title,
  parent,
  form,
  ...list
}: Reviewed & {
  title: string;
  replyRule: string;
  form: Href;
  sectionsOf: (reviews: Review[]) => ReviewSection[];
}) {
  const { t } = useTranslation('beauty');
  // Compared with false because undefined means not known yet. The button needs two certain
  // answers, not of the team and not reviewed before, so it does not flash up and vanish while
  // either one loads.
  const isOutsider = useManagesPage(shopId, actor) === false;
  const { data: hasReviewed } = useQuery(hasReviewedQuery(target, actor));
  return (
    <Screen
      title={title}
      onBack={() => goBackOr(parent)}
      scrollable={false}
      trailing={
        isOutsider && hasReviewed === false ? (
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
