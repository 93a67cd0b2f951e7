import { useQuery } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { useIsFocused, useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { classifySupabaseError, FormError } from '#/core/errors';
import { ForActor } from '#/core/ForActor';
import { queryClient } from '#/core/query';
import { AppPreviewCarousel } from '#/features/landing/preview/AppPreviewCarousel';
import { animationDev002Slide } from '#/features/landing/preview/slides';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { showToast } from '#/ui/toast';
import { useAction } from '#/ui/use-action';
import { buyerOf } from '../buyer';
import { OrderSent } from './OrderSent';
import { OrderSummary } from './OrderSummary';
import { type OrderPreview, orderPreviewQuery, submitOrder } from './order';
import { PromoField } from './PromoField';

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
  const { t } = useTranslation('marketplace');
  const navigation = useNavigation();
  const [promoCode, setPromoCode] = useState<string | null>(null);
  const [isCheckingCode, setCheckingCode] = useState(false);
  const [sentTo, setSentTo] = useState<string | null>(null);
  // The order may have arrived and emptied the cart: keep what is shown, to send the same order again.
  const [isUnanswered, setUnanswered] = useState(false);
  const query = useQuery({
    ...orderPreviewQuery(buyer, shopId, promoCode),
    subscribed: useIsFocused() && sentTo === null && !isUnanswered,
    // While a change of the promo code is being read, show the total from before it.
    placeholderData: (last) => last,
  });
  if (sentTo !== null) return <OrderSent shopId={shopId} shopName={sentTo} slides={slides} />;
  return (
    <Loaded query={query}>
      {(order) =>
        order.lines.length === 0 ? (
          <EmptyState icon="cart-outline" title={t('cart.empty')} />
        ) : (
          <>
            <OrderSummary order={order} />
            <PromoField
              applied={promoCode}
              onApply={async (code) => {
                const asked = orderPreviewQuery(buyer, shopId, code);
                setCheckingCode(true);
                const discounted = await queryClient
                  .fetchQuery({ ...asked, staleTime: 0 })
                  .finally(() => setCheckingCode(false));
                if (!discounted.promo_code) throw new FormError(t('checkout.promoInvalid'));
                setPromoCode(code);
              }}
              onRemove={() => setPromoCode(null)}
            />
            <ContactForm
              buyer={buyer}
              shopId={shopId}
              order={order}
              promoCode={promoCode}
              sharesPhone={sharesPhone}
              outdated={isCheckingCode || query.isPlaceholderData}
              onFailed={(error) => {
                const isLost = classifySupabaseError(String(error)) === 'network';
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

function ContactForm({
  buyer,
  shopId,
  order,
  promoCode,
  sharesPhone,
  outdated,
  onFailed,
  onSent,
}: {
  buyer: ActiveActor;
  shopId: string;
  order: OrderPreview;
  promoCode: string | null;
  sharesPhone: boolean;
  /** The total shown is not yet that of the code. */
  outdated: boolean;
  onFailed: (error: unknown) => void;
  onSent: () => void;
}) {
  const { t } = useTranslation('marketplace');
  const [orderId] = useState(randomUUID);
  const [typedName, setName] = useState<string | null>(null);
  const [note, setNote] = useState('');
  const contactName = typedName ?? order.contact_name ?? '';
  const submit = useAction(async () => {
    if (!contactName.trim()) throw new FormError(t('checkout.contactRequired'));
    const contactPhone = sharesPhone ? (order.contact_phone ?? '') : null;
    const sent = { id: orderId, shopId, contactName, contactPhone, note, promoCode };
    try {
      await submitOrder(buyer, { ...sent, total: order.total });
    } catch (error) {
      onFailed(error);
      throw error;
    }
    onSent();
  });
  return (
    <>
      <Txt heading={2} weight="semibold">
        {t('checkout.contactSectionLabel')}
      </Txt>
      <TextField
        hideLabel
        label={t('checkout.contactNamePlaceholder')}
        placeholder={t('checkout.contactNamePlaceholder')}
        value={contactName}
        maxLength={100}
        onChangeText={setName}
        autoComplete="name"
      />
      {sharesPhone ? (
        <TextField
          hideLabel
          editable={false}
          label={t('checkout.contactPhoneLockedLabel')}
          placeholder={t('checkout.contactPhonePlaceholder')}
          value={order.contact_phone ?? ''}
        />
      ) : (
        <Txt size="sm" color="textSecondary">
          {t('checkout.phoneNotShared')}
        </Txt>
      )}
      <TextField
        hideLabel
        multiline
        label={t('checkout.notePlaceholder')}
        placeholder={t('checkout.notePlaceholder')}
        value={note}
        maxLength={500}
        onChangeText={setNote}
      />
      <ErrorTooltip message={submit.error} />
      <Button
        title={t('checkout.submitButton')}
        aria-label={t('checkout.submitButtonLabel')}
        busy={submit.busy}
        disabled={outdated}
        onPress={() => submit.run()}
      />
    </>
  );
}
