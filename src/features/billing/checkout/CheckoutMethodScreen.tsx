/*
 * Lets the buyer choose how to pay and opens the screen of that method. The choice lives in local
 * state only; going on turns the purchase back into route params, because the next screen reads
 * what is bought from its own address and not from this one.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Txt } from '#/ui/Txt';
import { METHOD_ICONS, PAYMENT_METHODS } from '../components/subscription-cards';
import { subjectParams } from '../subject';
import { CheckoutScreen, type CheckoutStep } from './components/CheckoutScreen';
import { Choice } from './components/Choice';
import type { PaymentMethod } from './payments';
import { mayStaffGive } from './purchase';

/**
 * Indexed by the chosen method when going on, so a method without a path here shows up as a type
 * error.
 */
const ROUTES = {
  MOBILE_MONEY: '/(app)/(billing)/checkout/mobile-money',
  CARD: '/(app)/(billing)/checkout/card',
} as const;

export function CheckoutMethodScreen() {
  const { t } = useTranslation('checkout');
  return (
    <CheckoutScreen title={t('method.title')}>{(step) => <Methods {...step} />}</CheckoutScreen>
  );
}

function Methods({ subject, purchase }: CheckoutStep) {
  const { t } = useTranslation(['checkout', 'billing', 'common']);
  // The filter below can drop only CARD, so it cannot hide this first choice.
  const [method, setMethod] = useState<PaymentMethod>('MOBILE_MONEY');
  // No card can be charged yet: staff see to those payments.
  const methods = PAYMENT_METHODS.filter((known) => known !== 'CARD' || mayStaffGive(purchase));
  const goOn = () => {
    // A credit pack travels as its code and a plan as its tier, so the next step can build the
    // same purchase from its params.
    const bought =
      purchase.kind === 'creditPack'
        ? { packCode: purchase.code }
        : { tier: purchase.kind === 'plan' ? purchase.tier : '' };
    // Pushed, not replaced: "back" on the next screen can return here to choose another method.
    router.push({ pathname: ROUTES[method], params: { ...subjectParams(subject), ...bought } });
  };
  return (
    <>
      <Txt weight="semibold">{t('method.chooseLabel')}</Txt>
      <View role="radiogroup" aria-label={t('method.chooseLabel')} style={styles.methods}>
        {methods.map((known) => (
          <Choice
            key={known}
            icon={METHOD_ICONS[known]}
            title={t(`billing:subscription.paymentMethodValues.${known}`)}
            checked={known === method}
            onPress={() => setMethod(known)}
          />
        ))}
      </View>
      <Button title={t('common:continue')} onPress={goOn} />
    </>
  );
}

const styles = StyleSheet.create({ methods: { gap: 12 } });
