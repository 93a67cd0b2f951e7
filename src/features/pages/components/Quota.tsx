import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Notice } from '#/ui/Notice';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { isLimitReached } from '../limit-state';
import { openPagePlans } from '../plans';
import type { CatalogQuota } from '../quota';

/** How much is used, and under which plan. */
export function QuotaSummary({ label, planLabel }: { label: string; planLabel: string }) {
  return (
    <View style={styles.summary}>
      <Txt size="sm" color="textSecondary" style={styles.label}>
        {label}
      </Txt>
      <Tag small text={planLabel} />
    </View>
  );
}

/** Says that a limit is reached, and leads on where a higher plan would help. */
export function QuotaWarningBanner({
  title,
  body,
  actionLabel,
  onAction,
}: {
  title: string;
  body: string;
  actionLabel?: string;
  onAction?: () => void;
}) {
  return (
    <View role="alert">
      <Notice tone="warning" title={title} text={body}>
        {actionLabel && onAction && (
          <Button compact kind="secondary" title={actionLabel} onPress={onAction} />
        )}
      </Notice>
    </View>
  );
}

/** Whether a Page may publish more products or ranges. Without a summary it shows only once it may not. */
export function CatalogQuotaBlock({
  kind,
  quota,
  pageId,
  showSummary = false,
}: {
  kind: 'products' | 'ranges';
  quota: CatalogQuota | undefined;
  pageId: string;
  showSummary?: boolean;
}) {
  const { t } = useTranslation('pages');
  if (!quota) return null;
  const { used, limit, unlimited, can_upgrade } = quota[kind];
  const isReached = isLimitReached(quota[kind]);
  if (!showSummary && !isReached) return null;
  const plan = t(`followCode.plans.${quota.tier}` as 'followCode.plans.FREE');
  return (
    <View style={styles.block}>
      {showSummary && (
        <QuotaSummary
          label={
            unlimited
              ? t(`catalogQuota.${kind}.summaryUnlimited`, { used })
              : t(`catalogQuota.${kind}.summary`, { used, limit })
          }
          planLabel={t('catalogQuota.planLabel', { plan })}
        />
      )}
      {isReached && (
        <QuotaWarningBanner
          title={t(`catalogQuota.${kind}.reachedTitle`)}
          body={t(`catalogQuota.${kind}.${can_upgrade ? 'reachedBodyUpgrade' : 'reachedBodyMax'}`)}
          actionLabel={can_upgrade ? t('catalogQuota.seePlansButton') : undefined}
          onAction={() => openPagePlans(pageId, 'catalog_limit')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  summary: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  label: { flex: 1 },
});
