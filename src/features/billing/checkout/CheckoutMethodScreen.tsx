import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Txt } from '#/ui/Txt';
import { METHOD_ICONS, PAYMENT_METHODS } from '../components/subscription-cards';
import { type Subject, subjectParams } from '../subject';
import { CheckoutScreen } from './components/CheckoutScreen';
import { Choice } from './components/Choice';
import type { PaymentMethod } from './payments';
import type { Purchase } from './purchase';

const ROUTES = {
  MOBILE_MONEY: '/(app)/(billing)/checkout/mobile-money',
  CARD: '/(app)/(billing)/checkout/card',
} as const;

export function CheckoutMethodScreen() {
  const { t } = useTranslation('checkout');
  return (
    <CheckoutScreen title={t('method.title')}>
      {(subject, purchase) => <Methods subject={subject} purchase={purchase} />}
    </CheckoutScreen>
  );
}

function Methods({ subject, purchase }: { subject: Subject; purchase: Purchase }) {
  const { t } = useTranslation(['checkout', 'billing', 'common']);
  const [method, setMethod] = useState<PaymentMethod>('MOBILE_MONEY');
  const goOn = () => {
    const bought =
      purchase.kind === 'creditPack'
        ? { packCode: purchase.code }
        : { tier: purchase.kind === 'plan' ? purchase.tier : '' };
    router.push({ pathname: ROUTES[method], params: { ...subjectParams(subject), ...bought } });
  };
  return (
    <>
      <Txt weight="semibold">{t('method.chooseLabel')}</Txt>
      <View role="radiogroup" aria-label={t('method.chooseLabel')} style={styles.methods}>
        {PAYMENT_METHODS.map((known) => (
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
