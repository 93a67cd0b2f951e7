/*
 * Gives each checkout step its common frame: it works out the subject and the purchase from the
 * route params, loads the offer and the plan change, and shows both above the step's own content.
 * The content is a render function, called only after both queries have answered, so a form never
 * has to deal with data that is still loading.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import type { ReactNode } from 'react';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { ForSubject } from '../../components/ForSubject';
import { subscriptionRoute } from '../../navigation';
import { pageOf, type Subject } from '../../subject';
import { type Offer, offerQuery } from '../offer';
import { type PlanChange, planChangeQuery } from '../plan-change';
import { type CheckoutRouteParams, type Purchase, purchaseOf } from '../purchase';
import { PlanChangeNotice } from './PlanChangeNotice';
import { PurchaseSummary } from './PurchaseSummary';

export interface CheckoutStep {
  subject: Subject;
  purchase: Purchase;
  /** Null for what is not sold: the backend says why. */
  offer: Offer | null;
  /** The plan that makes room for the one that is bought, which its buyer was told. */
  replaces: PlanChange | null;
}

/** A step of the checkout, with what is bought at its top. */
export function CheckoutScreen({
  title,
  children,
}: {
  title: string;
  children: (step: CheckoutStep) => ReactNode;
}) {
  // The purchase is read from the address on every step, so each step must pass it on in its own
  // params.
  const params = useLocalSearchParams<CheckoutRouteParams>();
  return (
    <ForSubject pageId={pageOf(params)}>
      {(subject) => (
        <Screen title={title} onBack={() => goBackOr(subscriptionRoute(subject))}>
          <WithOffer subject={subject} purchase={purchaseOf(params)}>
            {children}
          </WithOffer>
        </Screen>
      )}
    </ForSubject>
  );
}

function WithOffer({
  subject,
  purchase,
  children,
}: Pick<CheckoutStep, 'subject' | 'purchase'> & { children: (step: CheckoutStep) => ReactNode }) {
  // A null offer is an answer too: the summary is left out, but the step is still shown and gets
  // the null.
  const query = useQuery(offerQuery(subject, purchase));
  const changeQuery = useQuery(planChangeQuery(subject, purchase));
  // A subject without a page id is not a page; this only affects how plans are named.
  const isPage = subject.pageId !== null;
  return (
    <Loaded query={query}>
      {(offer) => (
        <>
          {offer && <PurchaseSummary isPage={isPage} purchase={purchase} offer={offer} />}
          <Loaded query={changeQuery}>
            {(change) => (
              <>
                {change && purchase.kind === 'plan' && (
                  <PlanChangeNotice change={change} next={purchase.tier} isPage={isPage} />
                )}
                {children({ subject, purchase, offer, replaces: change })}
              </>
            )}
          </Loaded>
        </>
      )}
    </Loaded>
  );
}
