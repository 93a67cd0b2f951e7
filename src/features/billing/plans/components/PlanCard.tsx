/*
 * Draws one plan as a card with its name, price, feature lines and a single button. The parent
 * decides which plan is current or recommended and what the buttons do. The card finds its texts
 * by `group` and plan code, and asks `featureLabel` which text and number each line gets.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { CheckedLine } from '../../components/CheckedLine';
import {
  featureLabel,
  type PlanCatalog,
  type PlanCatalogEntry,
  type TierLimit,
} from '../plan-catalog';

interface Props {
  plan: PlanCatalogEntry;
  /** Where the plan's texts stand. */
  group: PlanCatalog['group'];
  /**
   * Already formatted, and without currency or period, which the card adds.
   */
  price: string;
  /**
   * May be empty; the lines that tell a limit are then left out and the rest remain.
   */
  limits: readonly TierLimit[];
  current: boolean;
  /**
   * Must not be true together with `current`, or two ribbons would lie on the same spot.
   */
  recommended: boolean;
  onChoose: () => void;
  /** For the free plan, which is not bought: leaves the screen. */
  onStay: () => void;
}

export function PlanCard({ plan, group, price, limits, ...card }: Props) {
  const { t } = useTranslation('billing');
  const { current, recommended } = card;
  const texts = `plans.${group}` as const;
  // A plan without a translated name goes by its code, on the button as well as in the heading.
  const name = t(`${texts}.tiers.${plan.code}.name`, { defaultValue: plan.code });
  return (
    <Card highlighted={current || recommended} style={styles.card}>
      {current && <Ribbon text={t('plans.currentRibbon')} quiet />}
      {recommended && <Ribbon text={t('plans.recommendedRibbon')} />}
      <View style={styles.header}>
        <Txt heading={3} size="lg" weight="bold" style={styles.name}>
          {name}
        </Txt>
        <Txt>
          <Txt size="xl" weight="bold">
            {price}
          </Txt>
          <Txt size="sm" color="textSecondary">{` ${t('plans.currencyPerMonth')}`}</Txt>
        </Txt>
      </View>
      <Txt size="sm" color="textSecondary">
        {t(`${texts}.tiers.${plan.code}.tagline`, { defaultValue: '' })}
      </Txt>
      <View style={styles.features}>
        {plan.features.map((feature) => {
          // With a PRO limit of 9, the line `teamAdmins` reads its text with a count of 9. A BRAND
          // limit of 99 that counts as unlimited turns the key into `teamAdminsUnlimited`, with no
          // count.
          const label = featureLabel(feature, plan.code, limits);
          if (!label) return null;
          const text = t(`${texts}.featureLabels.${label.key}`, {
            count: label.count,
            defaultValue: '',
          });
          // Keyed by the feature and not by the label, whose key changes when a limit turns out to
          // be unlimited.
          return <CheckedLine key={feature.key} text={text} locked={!feature.included} />;
        })}
      </View>
      {current ? (
        <Button kind="secondary" disabled title={t('plans.currentRibbon')} />
      ) : plan.code === 'FREE' ? (
        <Button kind="secondary" title={t('plans.ctaStayFree')} onPress={card.onStay} />
      ) : (
        <Button title={t('plans.ctaChoose', { plan: name })} onPress={card.onChoose} />
      )}
    </Card>
  );
}

/**
 * `quiet` is the grey look for the current plan; without it the ribbon takes the primary colour.
 */
function Ribbon({ text, quiet }: { text: string; quiet?: boolean }) {
  const colors = useColors();
  return (
    <View
      style={[styles.ribbon, { backgroundColor: quiet ? colors.textSecondary : colors.primary }]}
    >
      <Txt size="xs" weight="semibold" color={quiet ? 'background' : 'primaryContrast'}>
        {text}
      </Txt>
    </View>
  );
}

/**
 * The ribbon is out of the flow and its negative `top` lifts it over the card's upper edge. The
 * card's top margin and padding leave room for it, so change these together.
 */
const styles = StyleSheet.create({
  card: { marginTop: spacing.sm, paddingTop: spacing.lg },
  ribbon: {
    position: 'absolute',
    top: -11,
    left: spacing.md,
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: radius.full,
  },
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', gap: spacing.sm },
  name: { flexGrow: 1 },
  features: { gap: spacing.sm, paddingVertical: spacing.sm },
});
