import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ForSubject } from '#/features/billing/components/ForSubject';
import { subscriptionRoute } from '#/features/billing/navigation';
import {
  pageOf,
  type Subject,
  type SubjectParams,
  subjectParams,
} from '#/features/billing/subject';
import { subscriptionQuery } from '#/features/billing/subscription';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { scannerCreditPacksQuery, scannerWalletQuery } from './credits';

/** The scanner credits of a Page or of the person, and the packs that add to them. */
export function ScannerCreditsScreen() {
  const pageId = pageOf(useLocalSearchParams<SubjectParams>());
  return <ForSubject pageId={pageId}>{(subject) => <Credits subject={subject} />}</ForSubject>;
}

function Credits({ subject }: { subject: Subject }) {
  const { t } = useTranslation('billing');
  const subscribed = useIsFocused();
  const packs = useQuery({ ...scannerCreditPacksQuery(), subscribed });
  const subscription = useQuery({ ...subscriptionQuery(subject), subscribed });
  const buy = (packCode: string) =>
    router.push({
      pathname: '/(app)/(billing)/checkout/method',
      params: { ...subjectParams(subject), packCode },
    });
  return (
    <Screen title={t('credits.screenTitle')} onBack={() => goBackOr(subscriptionRoute(subject))}>
      <Balance subject={subject} />
      {subscription.data?.tier === 'FREE' && (
        <Notice
          tone="warning"
          title={t('credits.freeWarningTitle')}
          text={t('credits.freeWarningText')}
        />
      )}
      <View style={styles.heading}>
        <Txt heading={2} size="lg" weight="bold">
          {t('credits.packsTitle')}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {t('credits.packsHint')}
        </Txt>
      </View>
      <Loaded query={packs}>
        {(all) => {
          const forSale = all.filter(({ active }) => active);
          if (forSale.length === 0) return <EmptyState title={t('credits.noPacks')} />;
          return forSale.map(({ code, credits, price_amount }) => (
            <Card key={code}>
              <View style={styles.pack}>
                <Txt size="lg" weight="bold">
                  {t('credits.packCredits', { count: credits })}
                </Txt>
                <Txt weight="semibold" color="primary">
                  {t('credits.packPrice', { amount: price_amount })}
                </Txt>
              </View>
              <Button
                kind="secondary"
                title={t('credits.buyButton', { count: credits })}
                onPress={() => buy(code)}
              />
            </Card>
          ));
        }}
      </Loaded>
    </Screen>
  );
}

function Balance({ subject }: { subject: Subject }) {
  const colors = useColors();
  const { t } = useTranslation('billing');
  const subscribed = useIsFocused();
  const { data: wallet } = useQuery({ ...scannerWalletQuery(subject), subscribed });
  return (
    <Card highlighted style={styles.balance}>
      <Icon name="flash-outline" size={iconSize.lg} color={colors.primary} />
      <Txt size="lg" weight="bold">
        {wallet
          ? t('subscription.creditsBalance', { count: wallet.balance })
          : t('subscription.creditsLoading')}
      </Txt>
    </Card>
  );
}

const styles = StyleSheet.create({
  balance: { flexDirection: 'row', alignItems: 'center' },
  heading: { gap: spacing.xs, marginTop: spacing.sm },
  pack: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline' },
});
