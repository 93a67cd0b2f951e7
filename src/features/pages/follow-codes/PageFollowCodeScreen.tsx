/*
 * Puts together the screen on which a Page's follow codes are managed. ManageScreen supplies the
 * page id, Codes runs the one query, and the summary, banner, cards, form and history all take
 * their numbers from its result. Creating a code invalidates that query, so these parts move to
 * the new numbers together.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Loaded } from '#/ui/Loaded';
import { StatTiles } from '#/ui/StatTiles';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { ManageScreen } from '../components/ManageScreen';
import { QuotaSummary, QuotaWarningBanner } from '../components/Quota';
import { openPagePlans } from '../plans';
import { CodeCard } from './CodeCard';
import { CodeUses } from './CodeUses';
import { CreateCodeCard } from './CreateCodeCard';
import { type FollowCodeStats, followCodesQuery } from './follow-codes';

/** The codes by which new members follow a Page from their first day. */
export function PageFollowCodeScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen title={t('followCode.title')}>
      {(pageId) => <Codes pageId={pageId} />}
    </ManageScreen>
  );
}

/**
 * An empty list of codes only adds a sentence. The form still follows, so a first code can be
 * made, and so does the history, because byCode also covers deleted codes that somebody used.
 */
function Codes({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery(followCodesQuery(pageId));
  return (
    <Loaded query={query}>
      {(stats) => (
        <>
          <Summary stats={stats} />
          <SuspendedBanner pageId={pageId} stats={stats} />
          {stats.codes.length === 0 && (
            <Txt color="textSecondary" center>
              {t('followCode.empty')}
            </Txt>
          )}
          {stats.codes.map((code) => (
            <CodeCard key={code.id} pageId={pageId} code={code} />
          ))}
          <CreateCodeCard pageId={pageId} stats={stats} />
          <CodeUses stats={stats} />
        </>
      )}
    </Loaded>
  );
}

function Summary({ stats }: { stats: FollowCodeStats }) {
  const { t } = useTranslation('pages');
  // The totals shown below are taken as the reply gives them. They are not summed from
  // stats.codes, whose statuses do not include deleted codes.
  const { tier, limit, usedSlots: used } = stats;
  return (
    <View style={styles.summary}>
      <Txt heading={2} weight="semibold">
        {t('followCode.summaryTitle')}
      </Txt>
      <Txt size="sm" color="textSecondary">
        {t('followCode.summaryHint')}
      </Txt>
      <QuotaSummary
        label={t('followCode.quota', { used, limit })}
        planLabel={t('catalogQuota.planLabel', { plan: t(`followCode.plans.${tier}`) })}
      />
      <StatTiles
        stats={[
          { value: stats.totalUses, label: t('followCode.totalUses') },
          { value: stats.currentFollowers, label: t('followCode.currentFollowers') },
        ]}
      />
    </View>
  );
}

function SuspendedBanner({ pageId, stats }: { pageId: string; stats: FollowCodeStats }) {
  const { t } = useTranslation('pages');
  const { codes, limit, tier } = stats;
  // Suspension is read from each code's status and not worked out from usedSlots and limit. Three
  // codes of which one is SUSPENDED give 1.
  const suspended = codes.filter(({ status }) => status === 'SUSPENDED').length;
  if (suspended === 0) return null;
  // i18next picks the plural form by `count`, so the title agrees with the number of suspended
  // codes and the body with the limit. BRAND gets no action label, as in the form's card, where it
  // is not offered the plans either.
  return (
    <QuotaWarningBanner
      title={t('followCode.suspendedBannerTitle', { count: suspended })}
      body={t('followCode.suspendedBannerBody', { count: limit, limit })}
      actionLabel={tier === 'BRAND' ? undefined : t('catalogQuota.seePlansButton')}
      onAction={() => openPagePlans(pageId, 'follow_code_limit')}
    />
  );
}

const styles = StyleSheet.create({ summary: { gap: spacing.sm } });
