/*
 * Takes a Mobile Money payment: a phone number, its country and, where the country has any, an
 * operator. The networks are loaded before the form is shown, and the country of the phone decides
 * which of them can be chosen. The number starts as the payer's stored one and belongs to the user
 * after the first edit. Submitting checks the phone, then the operator, then calls pay and passes
 * the payment's id to the pending screen under a name that depends on what was bought.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { createSendingIds } from '#/core/sending-ids';
import { PhoneInput } from '#/features/auth/components/PhoneInput';
import { SUPPORTED_COUNTRIES, type SupportedCountry } from '#/features/auth/countries';
import { splitE164Phone, toE164Phone } from '#/features/auth/phone';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { type Subject, subjectParams } from '../subject';
import { CheckoutScreen, type CheckoutStep } from './components/CheckoutScreen';
import { OperatorChoice } from './components/OperatorChoice';
import { checkoutNetworksQuery, type PaymentNetwork } from './operators';
import { payerQuery } from './payer';
import { pay } from './payments';
import { mayStaffGive } from './purchase';
import { useOpenPending } from './use-open-pending';

export function CheckoutMobileMoneyScreen() {
  const { t } = useTranslation('checkout');
  const networks = useQuery(checkoutNetworksQuery());
  return (
    <CheckoutScreen title={t('mobileMoney.title')}>
      {(step) => (
        // Without the operators nobody could be asked to pay.
        <Loaded query={networks}>
          {(known) => <MobileMoneyForm {...step} networks={known} />}
        </Loaded>
      )}
    </CheckoutScreen>
  );
}

interface PhoneParts {
  country: SupportedCountry;
  /** As typed. */
  text: string;
}

/**
 * The payer's number: the stored one until they change it or its country themselves. From then on both
 * stay as they are seen, or a correction would turn it into somebody's number in another country.
 */
function usePayerPhone(subject: Subject) {
  // With an endless staleTime the payer's data does not go stale by age, so it is not fetched
  // again on its own while the number is being looked at.
  const { data: payer } = useQuery({ ...payerQuery(subject), staleTime: Number.POSITIVE_INFINITY });
  const [edited, setEdited] = useState<PhoneParts | null>(null);
  // Null without a stored phone; the form then starts with the first supported country and an
  // empty text.
  const stored = payer?.phone ? splitE164Phone(payer.phone) : null;
  const shown: PhoneParts = edited ?? {
    country: stored?.country ?? SUPPORTED_COUNTRIES[0]!,
    text: stored?.nationalNumber ?? '',
  };
  // The first edit copies both parts as shown and then changes one, so editing only the text also
  // fixes the country. Building on `before` lets two edits made before the next render add up
  // instead of the second undoing the first.
  const edit = (part: Partial<PhoneParts>) =>
    setEdited((before) => ({ ...(before ?? shown), ...part }));
  return {
    ...shown,
    setText: (text: string) => {
      // The field also reports its text, unchanged, when it is left.
      if (text !== shown.text) edit({ text });
    },
    // The text is kept as it is: only the country it is read in changes.
    setCountry: (country: SupportedCountry) => edit({ country }),
  };
}

interface Props extends CheckoutStep {
  networks: PaymentNetwork[];
}

function MobileMoneyForm({ subject, purchase, offer, replaces, networks }: Props) {
  const { t } = useTranslation('checkout');
  const phone = usePayerPhone(subject);
  const [networkCode, setNetworkCode] = useState<string | null>(null);
  const [ids] = useState(createSendingIds);

  // Follows the country on each render, and is empty where no known network serves it.
  const operators = networks.filter(({ country_code }) => country_code === phone.country.iso2);
  // Looked up from the code each time, so a code that the current country does not have counts as
  // no choice.
  const network = operators.find(({ network_code }) => network_code === networkCode);
  // Without operators the purchase is blocked, unless staff may give it; then it is sent with a
  // null network.
  const isUnavailable = operators.length === 0 && !mayStaffGive(purchase);

  const openPending = useOpenPending();
  const send = useAction(async () => {
    const phoneE164 = toE164Phone(phone.text, phone.country.iso2);
    if (!phoneE164) throw new FormError(t('mobileMoney.invalidPhone'));
    // An operator is demanded only where there is one to choose. The phone comes first, so with
    // both wrong its message is the one shown.
    if (operators.length > 0 && !network) throw new FormError(t('mobileMoney.operatorRequired'));
    const request = { subject, purchase, offer, replaces, method: 'MOBILE_MONEY' } as const;
    const payer = { phone: phoneE164, network: network?.network_code ?? null };
    const { id, isReal } = await pay(ids, request, payer);
    // Spreading false adds nothing, so only the params of the purchase's own kind are set: a scan
    // pass sends scanPaymentId and scanAction, but no paymentId.
    openPending({
      ...subjectParams(subject),
      real: isReal ? '1' : '0',
      ...((purchase.kind === 'plan' || purchase.kind === 'creditPack') && { paymentId: id }),
      ...(purchase.kind === 'scanPass' && { scanPaymentId: id, scanAction: purchase.action }),
      ...(purchase.kind === 'questionPack' && { assistantPaymentId: id }),
    });
  });

  return (
    <>
      <Txt color="textSecondary">{t('mobileMoney.subtitle')}</Txt>
      <PhoneInput
        label={t('mobileMoney.phoneLabel')}
        hint={t('mobileMoney.phoneHint')}
        pickerTitle={t('mobileMoney.countryPickerTitle')}
        value={phone.text}
        onChangeValue={phone.setText}
        country={phone.country}
        onChangeCountry={(country) => {
          phone.setCountry(country);
          // Two countries may share a network code; left in place, it would appear chosen in the
          // new country without having been picked there.
          setNetworkCode(null);
        }}
      />
      {operators.length > 0 && (
        <OperatorChoice
          operators={operators}
          chosen={network}
          amount={offer?.amount ?? 0}
          onChoose={setNetworkCode}
        />
      )}
      {isUnavailable && (
        <Notice
          text={t(
            purchase.kind === 'creditPack'
              ? 'mobileMoney.countryUnavailable'
              : 'mobileMoney.scanCountryUnavailable',
          )}
        />
      )}
      <ErrorTooltip message={send.error} />
      <Button
        title={t(send.busy ? 'mobileMoney.sending' : 'mobileMoney.submitButton')}
        busy={send.busy}
        disabled={isUnavailable}
        onPress={() => send.run()}
      />
    </>
  );
}
