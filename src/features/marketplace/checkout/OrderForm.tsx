import { randomUUID } from 'expo-crypto';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { FormError } from '#/core/errors';
import { queryClient } from '#/core/query';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { type OrderPreview, orderPreviewQuery, submitOrder } from './order';
import { PromoField } from './PromoField';

/** What the buyer adds to the order, a promo code first, and the button that sends it. */
export function OrderForm({
  buyer,
  shopId,
  order,
  promoCode,
  onPromoCode,
  sharesPhone,
  outdated,
  unanswered,
  onSending,
  onFailed,
  onSent,
}: {
  buyer: ActiveActor;
  shopId: string;
  order: OrderPreview;
  /** The code that holds. */
  promoCode: string | null;
  onPromoCode: (code: string | null) => void;
  sharesPhone: boolean;
  /** The total shown is not yet that of the code. */
  outdated: boolean;
  /** The order may have arrived: only the very same may be sent again. */
  unanswered: boolean;
  /** From now on the order may be there, and the cart empty. */
  onSending: () => void;
  onFailed: (error: unknown) => void;
  onSent: () => void;
}) {
  const { t } = useTranslation('marketplace');
  const [orderId] = useState(randomUUID);
  const [typedName, setName] = useState<string | null>(null);
  const [note, setNote] = useState('');
  const [typedCode, setTypedCode] = useState('');
  const contactName = typedName ?? order.contact_name ?? '';

  const applyTypedCode = async () => {
    const code = typedCode.trim();
    const asked = orderPreviewQuery(buyer, shopId, code);
    const discounted = await queryClient.fetchQuery({ ...asked, staleTime: 0 });
    if (!discounted.promo_code) throw new FormError(t('checkout.promoInvalid'));
    onPromoCode(code);
    setTypedCode('');
    return { promoCode: code, total: discounted.total };
  };
  const apply = useAction(applyTypedCode);
  const submit = useAction(async () => {
    if (!contactName.trim()) throw new FormError(t('checkout.contactRequired'));
    // Whoever typed a code means to use it, though they didn't press "Appliquer".
    const price = typedCode.trim() ? await applyTypedCode() : { promoCode, total: order.total };
    const contactPhone = sharesPhone ? (order.contact_phone ?? '') : null;
    const sent = { id: orderId, shopId, contactName, contactPhone, note, lines: order.lines };
    onSending();
    try {
      await submitOrder(buyer, { ...sent, ...price });
    } catch (error) {
      onFailed(error);
      throw error;
    }
    onSent();
  });
  // What is typed now would be lost if the order has arrived.
  const isLocked = submit.busy || unanswered;
  return (
    <>
      <PromoField
        applied={promoCode}
        typed={typedCode}
        onType={setTypedCode}
        apply={apply}
        onRemove={() => onPromoCode(null)}
        locked={isLocked}
      />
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
        editable={!isLocked}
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
        editable={!isLocked}
      />
      <ErrorTooltip message={submit.error} />
      <Button
        title={t('checkout.submitButton')}
        aria-label={t('checkout.submitButtonLabel')}
        busy={submit.busy}
        disabled={outdated || apply.busy}
        onPress={() => submit.run()}
      />
    </>
  );
}
