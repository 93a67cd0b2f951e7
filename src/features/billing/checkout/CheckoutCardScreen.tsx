/*
 * Takes a payment by card as one step of the checkout. CheckoutScreen loads the purchase and its
 * offer and hands them to the form through a render function. What is typed in the number, expiry
 * and CVC fields goes through a formatter before it reaches state, so state holds the grouped
 * text. On submit the four texts are checked first, then pay is called with the method CARD, and
 * the pending screen opens last; an error in one step keeps the later ones from running.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { FormError } from '#/core/errors';
import { createSendingIds } from '#/core/sending-ids';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { subjectParams } from '../subject';
import { cardProblem, formatCardNumber, formatCvc, formatExpiry } from './card-rules';
import { CheckoutScreen, type CheckoutStep } from './components/CheckoutScreen';
import { payerQuery } from './payer';
import { pay } from './payments';
import { useOpenPending } from './use-open-pending';

export function CheckoutCardScreen() {
  const { t } = useTranslation('checkout');
  return (
    <CheckoutScreen title={t('card.title')}>{(step) => <CardForm {...step} />}</CheckoutScreen>
  );
}

/** There is no card gateway yet: what is typed here is checked, and never leaves the device. */
function CardForm({ subject, purchase, offer, replaces }: CheckoutStep) {
  const { t } = useTranslation('checkout');
  const { data: payer } = useQuery(payerQuery(subject));
  // Null means that the field was not touched yet. An emptied field is '' instead, which ?? keeps,
  // so the payer's name does not come back when the user clears it.
  const [typedHolder, setHolder] = useState<string | null>(null);
  const [number, setNumber] = useState('');
  const [expiry, setExpiry] = useState('');
  const [cvc, setCvc] = useState('');
  // The function itself is passed, so the ids are kept from the first render on and a second press
  // after an error hands pay the same object.
  const [ids] = useState(createSendingIds);
  const holder = typedHolder ?? payer?.name ?? '';

  const openPending = useOpenPending();
  const send = useAction(async () => {
    const problem = cardProblem({ holder, number, expiry, cvc });
    // cardProblem returns the end of a translation key: a CVC of "12" gives 'invalidCvc', shown as
    // card.invalidCvc. Throwing here keeps pay from being called.
    if (problem) throw new FormError(t(`card.${problem}`));
    await pay(ids, { subject, purchase, offer, replaces, method: 'CARD' });
    // No payment id and no real flag go along, unlike with Mobile Money; the pending screen reads
    // a missing flag as not real.
    openPending(subjectParams(subject));
  });

  // The number field takes 23 characters: 19 digits and the 4 spaces that formatCardNumber puts
  // between their groups.
  return (
    <>
      <Txt color="textSecondary">{t('card.subtitle')}</Txt>
      <TextField
        label={t('card.holderLabel')}
        placeholder={t('card.holderPlaceholder')}
        autoComplete="cc-name"
        maxLength={80}
        value={holder}
        onChangeText={setHolder}
      />
      <TextField
        label={t('card.numberLabel')}
        placeholder="1234 5678 9012 3456"
        inputMode="numeric"
        autoComplete="cc-number"
        maxLength={23}
        value={number}
        onChangeText={(text) => setNumber(formatCardNumber(text))}
      />
      <View style={styles.row}>
        <TextField
          label={t('card.expiryLabel')}
          placeholder="MM/AA"
          inputMode="numeric"
          autoComplete="cc-exp"
          maxLength={5}
          value={expiry}
          onChangeText={(text) => setExpiry(formatExpiry(text))}
          style={styles.half}
        />
        <TextField
          label={t('card.cvcLabel')}
          placeholder="CVC"
          inputMode="numeric"
          autoComplete="cc-csc"
          secureTextEntry
          maxLength={4}
          value={cvc}
          onChangeText={(text) => setCvc(formatCvc(text))}
          style={styles.half}
        />
      </View>
      <ErrorTooltip message={send.error} />
      <Button
        title={t(send.busy ? 'card.sending' : 'card.submitButton')}
        busy={send.busy}
        onPress={() => send.run()}
      />
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 12 },
  half: { flex: 1 },
});
