/*
 * Offers a profile or a Page its plans and leads to the checkout. The route's params become a
 * subject, for which `Plans` loads the offer, with name, current tier, catalog and prices, and the
 * tier limits. `PlansPitch` sells the recommended plan and each `PlanCard` its own, both through
 * the same `buy`. The back button and the free card both leave by `leaveBilling`.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { IconName } from '#/ui/Icon';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { leaveBilling } from '../navigation';
import { pageOf, type Subject, subjectParams, useSubject } from '../subject';
import { PlanCard } from './components/PlanCard';
import { PlansPitch } from './components/PlansPitch';
import type { SubscriptionTier } from './plan-catalog';
import { planOfferQuery, tierLimitsQuery } from './plans';
import { planPrice, priceText } from './prices';

/** Why a person is sent to the plans, with the icon and text that tell them so. */
const REASONS = {
  scanner: ['scan-outline', 'reasonScanner'],
  page_limit: ['albums-outline', 'reasonPageLimit'],
  premium_expired: ['star-outline', 'reasonPremiumExpired'],
  follow_code_limit: ['person-add-outline', 'reasonFollowCodeLimit'],
  promo_code_limit: ['pricetag-outline', 'reasonPromoCodeLimit'],
  catalog_limit: ['albums-outline', 'reasonCatalogLimit'],
  team_quota_limit: ['people-outline', 'reasonTeamQuotaLimit'],
  search_advanced: ['options-outline', 'reasonSearchAdvanced'],
} as const satisfies Record<string, [IconName, string]>;

/**
 * Taken from the keys of `REASONS`, so a reason can't be named in code without having an icon and
 * a text here.
 */
export type PlanUpgradeReason = keyof typeof REASONS;

/**
 * The type does not check what a link carries at run time. `reason` therefore stays a plain string
 * until it has been found in `REASONS`.
 */
type Params = { for?: string; pageId?: string; reason?: string };

export function PlansScreen() {
  const { t } = useTranslation('billing');
  const params = useLocalSearchParams<Params>();
  const subject = useSubject(pageOf(params));
  // `hasOwn` looks at the table's own keys and not at inherited ones, so a reason of "toString"
  // gives false, as an unknown or absent one does, and the screen opens without the line.
  const reason =
    Object.hasOwn(REASONS, params.reason ?? '') && (params.reason as PlanUpgradeReason);
  // Stands after all the hooks, which have to run in the same order on each render. `Plans` is a
  // component of its own so that its queries start with a subject at hand.
  if (!subject) return null;
  // The key remounts `Plans` when the screen changes to another Page.
  return (
    <Screen title={t('plans.topBarTitle')} onBack={() => leaveBilling(subject)}>
      {reason && <Reason reason={reason} />}
      <Plans key={subject.pageId} subject={subject} />
    </Screen>
  );
}

function Reason({ reason }: { reason: PlanUpgradeReason }) {
  const colors = useColors();
  const { t } = useTranslation('billing');
  // The second item is a key below `plans`: "scanner" reads `plans.reasonScanner`.
  const [icon, text] = REASONS[reason];
  return (
    <View style={styles.reason}>
      <Icon name={icon} size={iconSize.md} color={colors.textSecondary} />
      <Txt size="sm" color="textSecondary" style={styles.fill}>
        {t(`plans.${text}`)}
      </Txt>
    </View>
  );
}

function Plans({ subject }: { subject: Subject }) {
  const colors = useColors();
  const { t } = useTranslation('billing');
  // Coming back, as from the checkout, reads it again.
  const subscribed = useIsFocused();
  const offer = useQuery({ ...planOfferQuery(subject), subscribed });
  // Not waited for: `Loaded` watches the offer alone. Until the limits are there the cards get an
  // empty list, and `featureLabel` leaves out the lines that depend on one.
  const limits = useQuery(tierLimitsQuery());
  // Passes on the subject and the tier but no price.
  const buy = (tier: SubscriptionTier) =>
    router.push({
      pathname: '/(app)/(billing)/checkout/method',
      params: { ...subjectParams(subject), tier },
    });

  // For a Page, `planPrice` looks for a code such as "PAGE_PRO"; for a profile, "PROFILE_PREMIUM".
  // An amount of 4950 then reads "4 950". A plan is marked as recommended just when it isn't the
  // current one: somebody on PRO, where PRO is recommended, sees it as current and no card as
  // recommended.
  return (
    <Loaded query={offer}>
      {({ name, avatarUrl, tier, catalog, prices }) => (
        <>
          <PlansPitch
            pageId={subject.pageId}
            name={name}
            avatarUrl={avatarUrl}
            group={catalog.group}
            onBuy={() => buy(catalog.recommended)}
          />
          <View style={[styles.choose, { borderTopColor: colors.border }]}>
            <Txt heading={2} size="lg" weight="bold">
              {t('plans.chooseSectionTitle')}
            </Txt>
            <Txt size="sm" color="textSecondary">
              {t('plans.chooseSectionSubtitle')}
            </Txt>
          </View>
          {catalog.plans.map((plan) => (
            <PlanCard
              key={plan.code}
              plan={plan}
              group={catalog.group}
              price={priceText(planPrice(prices, plan.code, subject.pageId !== null) ?? 0)}
              limits={limits.data ?? []}
              current={plan.code === tier}
              recommended={plan.code !== tier && plan.code === catalog.recommended}
              onChoose={() => buy(plan.code)}
              onStay={() => leaveBilling(subject)}
            />
          ))}
          <Txt size="xs" color="textSecondary" center>
            {t('plans.footnote')}
          </Txt>
        </>
      )}
    </Loaded>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  reason: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  choose: {
    gap: spacing.xs,
    marginTop: spacing.sm,
    marginBottom: spacing.sm,
    paddingTop: spacing.lg,
    borderTopWidth: 1,
  },
});
