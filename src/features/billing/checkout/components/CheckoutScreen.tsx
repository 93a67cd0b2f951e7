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
import { type CheckoutRouteParams, type Purchase, purchaseOf } from '../purchase';
import { PurchaseSummary } from './PurchaseSummary';

export interface CheckoutStep {
  subject: Subject;
  purchase: Purchase;
  /** Null for what is not sold: the backend says why. */
  offer: Offer | null;
}

/** A step of the checkout, with what is bought at its top. */
export function CheckoutScreen({
  title,
  children,
}: {
  title: string;
  children: (step: CheckoutStep) => ReactNode;
}) {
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
}: Omit<CheckoutStep, 'offer'> & { children: (step: CheckoutStep) => ReactNode }) {
  const query = useQuery(offerQuery(subject, purchase));
  return (
    <Loaded query={query}>
      {(offer) => (
        <>
          {offer && (
            <PurchaseSummary isPage={subject.pageId !== null} purchase={purchase} offer={offer} />
          )}
          {children({ subject, purchase, offer })}
        </>
      )}
    </Loaded>
  );
}
