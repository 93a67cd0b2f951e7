import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { priceText } from '../plans/prices';

/** How the plans of Pages, or of people, are called. */
export function usePlanName(isPage: boolean) {
  const { t } = useTranslation('billing');
  return (tier: string) =>
    t(`plans.${isPage ? 'page' : 'profile'}.tiers.${tier}.name` as 'plans.page.tiers.PRO.name', {
      defaultValue: tier,
    });
}

/** The name of a plan, and what it costs a month. */
export function PlanName({
  isPage,
  tier,
  price,
}: {
  isPage: boolean;
  tier: string;
  price: number | null;
}) {
  const { t } = useTranslation('billing');
  const nameOf = usePlanName(isPage);
  return (
    <View style={styles.row}>
      <Txt heading={2} size="xl" weight="bold">
        {nameOf(tier)}
      </Txt>
      {tier !== 'FREE' && price !== null && (
        <Txt weight="semibold" color="primary">
          {`${priceText(price)} ${t('plans.currencyPerMonth')}`}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', gap: spacing.sm },
});
