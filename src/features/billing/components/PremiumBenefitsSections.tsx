/*
 * Turns the translated benefit lists of one audience and tier into icon cards. The lists live in
 * the `billing` translations; the code here fixes the sections' icons and order, and leaves out a
 * section for which the plan has no lines.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import type { IconName } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import type { SubscriptionTier } from '../plans/plan-catalog';
import { CheckedLine } from './CheckedLine';
import { IconCard } from './IconCard';

export type PremiumBenefitAudience = 'profile' | 'pageShop' | 'pageNoShop';

/**
 * The order of these keys is the order of the cards. Each key also has to match the one used in
 * the translations, both in a tier's lists and below `premiumBenefits.sections`.
 */
const PREMIUM_BENEFIT_SECTIONS = {
  badge: 'shield-checkmark-outline',
  visibility: 'compass-outline',
  shop: 'storefront-outline',
  team: 'people-outline',
  stats: 'bar-chart-outline',
  automation: 'flash-outline',
  aiAssistant: 'sparkles-outline',
  ads: 'megaphone-outline',
  scanner: 'scan-outline',
  support: 'headset-outline',
} as const satisfies Record<string, IconName>;
const SECTIONS = Object.keys(PREMIUM_BENEFIT_SECTIONS) as (keyof typeof PREMIUM_BENEFIT_SECTIONS)[];

/** What a plan brings, section by section. Nothing for a plan that brings nothing. */
export function PremiumBenefitsSections({
  title,
  audience,
  tier,
}: {
  title?: string;
  audience: PremiumBenefitAudience;
  tier: SubscriptionTier;
}) {
  const { t } = useTranslation('billing');
  // `returnObjects` makes `t` hand back the whole object of lists instead of a string. With the
  // empty default, a tier without an entry gives neither heading nor cards.
  const benefits = t(`premiumBenefits.tierBenefits.${audience}.${tier}`, {
    returnObjects: true,
    defaultValue: {},
  }) as Record<string, string[]>;
  const heading = title && Object.keys(benefits).length > 0 && (
    <Txt key="title" heading={2} size="lg" weight="bold">
      {title}
    </Txt>
  );
  const sections = SECTIONS.map((section) => {
    const lines = benefits[section];
    // React skips a null child, so a section without lines leaves no gap.
    if (!lines) return null;
    return (
      <IconCard
        key={section}
        icon={PREMIUM_BENEFIT_SECTIONS[section]}
        title={t(`premiumBenefits.sections.${section}.title`)}
        text={t(`premiumBenefits.sections.${section}.description`)}
      >
        <View style={{ gap: spacing.sm }}>
          {lines.map((line) => (
            <CheckedLine key={line} text={line} />
          ))}
        </View>
      </IconCard>
    );
  });
  // An array rather than a wrapper, so the cards are laid out as children of whatever holds this
  // component. That is why the heading needs a key too.
  return [heading, ...sections];
}
