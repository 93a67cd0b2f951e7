/*
 * Makes the case for a paid plan above the list of plans, with a button that calls `onBuy`. What
 * it shows depends on the subject. A Page gets a preview with its own name and picture, and its
 * view count when that can be read. A profile gets the scanner card and a list of benefits
 * instead. The texts for both come from below `plans`, in the branch named by `group`.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { AppPreviewCarousel } from '#/features/landing/preview/AppPreviewCarousel';
import { animationDev001Slide } from '#/features/landing/preview/slides';
import { pageStatsQuery } from '#/features/pages/stats';
import { Button } from '#/ui/Button';
import { PremiumBadge } from '#/ui/badges';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { IconCard } from '../../components/IconCard';
import type { PlanCatalog } from '../plan-catalog';

interface Props {
  /**
   * Null for a profile. It decides on the preview and the view count, while `group` decides on the
   * texts and the parts for profiles, so the two have to agree.
   */
  pageId: string | null;
  /**
   * Can be empty, as when no record was found.
   */
  name: string;
  avatarUrl: string | null;
  group: PlanCatalog['group'];
  onBuy: () => void;
}

/** Why to have a paid plan, and the button for the recommended one. */
export function PlansPitch({ pageId, name, avatarUrl, group, onBuy }: Props) {
  const colors = useColors();
  const { t } = useTranslation('billing');
  const texts = `plans.${group}` as const;
  // `||` and not `??`, because a missing name arrives as an empty string, which `??` would let
  // through.
  const shownName = name || t(`${texts}.kickerFallback`);
  return (
    <>
      {pageId && <Preview name={name} shownName={shownName} avatarUrl={avatarUrl} />}
      <View style={[styles.kicker, { backgroundColor: colors.primaryTint }]}>
        <Txt size="xs" weight="semibold" color="primary" style={styles.capitals}>
          {`${shownName} · ${t(`${texts}.kickerSuffix`)}`}
        </Txt>
      </View>
      <Txt heading={2} size="xl" weight="bold">
        {t(`${texts}.headline`)}
      </Txt>
      {pageId && <Views pageId={pageId} />}
      <Txt color="textSecondary">
        {t(`${texts}.bodyBefore`)}
        <Txt weight="bold">{t(`${texts}.bodyStrong`)}</Txt>
        {group === 'profile' && t('plans.profile.bodyAfter')}
      </Txt>
      {group === 'profile' && (
        <IconCard
          icon="shield-checkmark-outline"
          title={t('plans.profile.scannerTitle')}
          text={t('plans.profile.scannerLine')}
        />
      )}
      <Button title={t(`${texts}.heroCta`)} onPress={onBuy} />
      <View style={styles.trust}>
        <Txt size="xs" color="textSecondary" center>
          {t(`${texts}.trustNote`)}
        </Txt>
        <View style={styles.visa}>
          <Txt size="xs" color="textSecondary">{`· ${t('plans.visaLabel')}`}</Txt>
          <View style={[styles.soon, { borderColor: colors.border }]}>
            <Txt size="xs" color="textSecondary" style={styles.capitals}>
              {t('plans.comingSoonBadge')}
            </Txt>
          </View>
        </View>
      </View>
      {group === 'profile' && <Benefits />}
    </>
  );
}

/**
 * Takes both names: `name` goes into the scene, and `shownName`, which has the fallback, into the
 * caption.
 */
function Preview({
  name,
  shownName,
  avatarUrl,
}: {
  name: string;
  shownName: string;
  avatarUrl: string | null;
}) {
  const { t } = useTranslation('billing');
  // A copy, so the slide shared with the landing feature stays as it is. `sceneProps` is replaced
  // whole and not merged, so any props set on the shared slide would have to be repeated here. An
  // empty name is passed as undefined, as if none were given.
  const slide = {
    ...animationDev001Slide,
    id: 'PlansPreview',
    sceneProps: { pageName: name || undefined, pageAvatarUrl: avatarUrl },
  };
  return (
    <View style={styles.preview}>
      <Txt size="sm" weight="semibold">
        {t('plans.previewLabel')}
      </Txt>
      <AppPreviewCarousel slides={[slide]} />
      <Txt size="xs" color="textSecondary" center>
        {t('plans.previewCaption', { name: shownName })}
      </Txt>
    </View>
  );
}

/** The Page's own figures, for those who may see them. */
function Views({ pageId }: { pageId: string }) {
  const { t } = useTranslation('billing');
  // `select` narrows what this component gets to one number. The cache still holds the full stats
  // under the query's own key, for whoever else reads them.
  const { data: views } = useQuery({
    ...pageStatsQuery(pageId),
    select: ({ totalViews }) => totalViews,
  });
  // A check of the type and not of truth, so a Page with 0 views still gets its card. While
  // loading, or when the figures can't be read, `views` is no number and the card is left out
  // without an error.
  if (typeof views !== 'number') return null;
  return (
    <IconCard
      icon="bar-chart-outline"
      title={t('plans.page.proofValue', { count: views })}
      text={t('plans.page.proofLine')}
    />
  );
}

/**
 * The keys name the texts below `plans.profile.benefits` and set the order of the cards. A value
 * is either an icon's name or a ready element, as `IconCard` accepts both; the badge is the one
 * drawn by its own component.
 */
const BENEFITS = {
  scannerProduct: 'shield-checkmark-outline',
  scannerSkin: 'happy-outline',
  badge: <PremiumBadge />,
  prioritySupport: 'flash-outline',
} as const;

/**
 * Its texts exist for profiles, which is why `PlansPitch` shows it for that group alone.
 */
function Benefits() {
  const colors = useColors();
  const { t } = useTranslation('billing');
  return (
    <View style={[styles.benefits, { borderTopColor: colors.border }]}>
      <Txt heading={2} size="lg" weight="bold">
        {t('plans.profile.benefitsTitle')}
      </Txt>
      {(Object.keys(BENEFITS) as (keyof typeof BENEFITS)[]).map((key) => (
        <IconCard
          key={key}
          icon={BENEFITS[key]}
          title={t(`plans.profile.benefits.${key}.title`)}
          text={t(`plans.profile.benefits.${key}.body`)}
        />
      ))}
    </View>
  );
}

/**
 * `trust` wraps, so on a narrow screen the label and its badge move to the next line together,
 * held by `visa`.
 */
const styles = StyleSheet.create({
  preview: { gap: spacing.sm },
  kicker: {
    alignSelf: 'flex-start',
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: radius.full,
  },
  capitals: { textTransform: 'uppercase', letterSpacing: 0.5 },
  trust: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
  },
  visa: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  soon: { paddingHorizontal: 6, borderWidth: 1, borderRadius: radius.sm },
  benefits: { gap: 12, marginTop: spacing.sm, paddingTop: spacing.lg, borderTopWidth: 1 },
});
