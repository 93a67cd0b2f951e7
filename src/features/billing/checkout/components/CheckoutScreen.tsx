import { useLocalSearchParams } from 'expo-router';
import type { ReactNode } from 'react';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { ForSubject } from '../../components/ForSubject';
import { subscriptionRoute } from '../../navigation';
import { pageOf, type Subject } from '../../subject';
import { type CheckoutRouteParams, type Purchase, purchaseOf } from '../purchase';
import { PurchaseSummary } from './PurchaseSummary';

/** A step of the checkout, with what is bought at its top. */
export function CheckoutScreen({
  title,
  children,
}: {
  title: string;
  children: (subject: Subject, purchase: Purchase) => ReactNode;
}) {
  const params = useLocalSearchParams<CheckoutRouteParams>();
  const purchase = purchaseOf(params);
  return (
    <ForSubject pageId={pageOf(params)}>
      {(subject) => (
        <Screen title={title} onBack={() => goBackOr(subscriptionRoute(subject))}>
          <PurchaseSummary subject={subject} purchase={purchase} />
          {children(subject, purchase)}
        </Screen>
      )}
    </ForSubject>
  );
}
