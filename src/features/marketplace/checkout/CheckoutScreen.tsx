import { useQuery } from '@tanstack/react-query';
import { useIsFocused, useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { isAnswerLost } from '#/core/errors';
import { ForActor } from '#/core/ForActor';
import { queryClient } from '#/core/query';
import { AppPreviewCarousel } from '#/features/landing/preview/AppPreviewCarousel';
import { animationDev002Slide } from '#/features/landing/preview/slides';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { showToast } from '#/ui/toast';
import { buyerOf } from '../buyer';
import { OrderForm } from './OrderForm';
import { OrderSent } from './OrderSent';
import { OrderSummary } from './OrderSummary';
import { orderPreviewQuery } from './order';

const slides = [animationDev002Slide];

/** Sends what the cart holds of one shop to that shop. It is paid on delivery, outside the app. */
export function CheckoutScreen() {
  const { t } = useTranslation('marketplace');
  const { pageId, sharePhone, buyerPageId } = useLocalSearchParams<{
    pageId: string;
    sharePhone?: string;
    buyerPageId?: string;
  }>();
  return (
    <Screen title={t('checkout.screenTitle')} onBack={() => goBackOr('/(app)/(marketplace)/cart')}>
      <ForActor key={pageId}>
        {(actor) => (
          <Checkout
            shopId={pageId}
            buyer={buyerOf(actor, buyerPageId)}
            sharesPhone={sharePhone !== '0'}
          />
        )}
      </ForActor>
    </Screen>
  );
}

function Checkout({
  shopId,
  buyer,
  sharesPhone,
}: {
  shopId: string;
  buyer: ActiveActor;
  sharesPhone: boolean;
}) {
  const { t } = useTranslation(['marketplace', 'common']);
  const navigation = useNavigation();
  const [promoCode, setPromoCode] = useState<string | null>(null);
  const [sentTo, setSentTo] = useState<string | null>(null);
  // The order may have arrived and emptied the cart: keep what is shown, to send the same order again.
  const [isUnanswered, setUnanswered] = useState(false);
  const preview = orderPreviewQuery(buyer, shopId, promoCode);
  const query = useQuery({
    ...preview,
    subscribed: useIsFocused() && sentTo === null && !isUnanswered,
    // While a change of the promo code is being read, show the total from before it.
    placeholderData: (last) => last,
  });
  if (sentTo !== null) return <OrderSent shopId={shopId} shopName={sentTo} slides={slides} />;
  return (
    <Loaded query={query}>
      {(order) =>
        order.lines.length === 0 ? (
          <EmptyState icon="cart-outline" title={t('common:error.cartEmpty')} />
        ) : (
          <>
            <OrderSummary order={order} />
            <OrderForm
              buyer={buyer}
              shopId={shopId}
              order={order}
              promoCode={promoCode}
              onPromoCode={setPromoCode}
              sharesPhone={sharesPhone}
              outdated={query.isPlaceholderData}
              unanswered={isUnanswered}
              onSending={() => {
                setUnanswered(true);
                // A read that is under way might find the cart empty already.
                void queryClient.cancelQueries(preview);
              }}
              onFailed={(error) => {
                const isLost = isAnswerLost(error);
                setUnanswered(isLost);
                // Prices may have changed, or something may be sold out: the summary shows it.
                if (!isLost) void query.refetch();
              }}
              onSent={() => {
                const shop = order.shop?.name ?? '';
                setSentTo(shop);
                // Whoever went back meanwhile finds the cart empty.
                if (!navigation.isFocused()) showToast(t('checkout.sentDescription', { shop }));
              }}
            />
            <Txt heading={2} weight="semibold" center>
              {t('checkout.scannerReminderTitle')}
            </Txt>
            <Txt size="sm" color="textSecondary" center>
              {t('checkout.scannerReminderSubtitle')}
            </Txt>
            <AppPreviewCarousel slides={slides} />
          </>
        )
      }
    </Loaded>
  );
}
