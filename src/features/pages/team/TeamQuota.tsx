import { useTranslation } from 'react-i18next';
import { QuotaSummary, QuotaWarningBanner } from '../components/Quota';
import { isLimitReached } from '../limit-state';
import { openPagePlans } from '../plans';
import type { TeamQuota } from '../quota';

/** How many seats of a Page's team are taken. */
export function TeamQuotaSummary({ quota: { tier, state } }: { quota: TeamQuota }) {
  const { t } = useTranslation('pages');
  const plan = t(`followCode.plans.${tier}` as 'followCode.plans.FREE');
  return (
    <QuotaSummary
      label={t(state.unlimited ? 'teamQuota.summaryUnlimited' : 'teamQuota.summary', state)}
      planLabel={t('catalogQuota.planLabel', { plan })}
    />
  );
}

/** Says that nobody else can be invited, once it is so. */
export function TeamLimitBanner({ pageId, quota }: { pageId: string; quota: TeamQuota }) {
  const { t } = useTranslation('pages');
  if (!isLimitReached(quota.state)) return null;
  const { can_upgrade } = quota.state;
  return (
    <QuotaWarningBanner
      title={t('manage.inviteQuotaReachedTitle')}
      body={t(
        can_upgrade ? 'manage.inviteQuotaReachedBodyUpgrade' : 'manage.inviteQuotaReachedBodyMax',
      )}
      actionLabel={can_upgrade ? t('catalogQuota.seePlansButton') : undefined}
      onAction={() => openPagePlans(pageId, 'team_quota_limit')}
    />
  );
}
