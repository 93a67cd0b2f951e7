/*
 * Warns that buying a plan affects the running one, in one of two forms: without an end date the
 * waiting text, otherwise the date and what happens to the remaining days.
 */
import { useTranslation } from 'react-i18next';
import { formatNumericDate } from '#/ui/dates';
import { Notice } from '#/ui/Notice';
import { usePlanName } from '../../components/PlanName';
import type { PlanChange } from '../plan-change';

/** Says before it is paid what a new plan does to the one that runs. */
export function PlanChangeNotice({
  change,
  next,
  isPage,
}: {
  change: PlanChange;
  next: string;
  isPage: boolean;
}) {
  const { t, i18n } = useTranslation('checkout');
  const nameOf = usePlanName(isPage);
  const { tier, ends_at, days_kept } = change;
  // No days and an unknown number are treated alike: both give change.lost, while 12 gives
  // change.kept with a count of 12.
  const count = days_kept ?? 0;
  const names = { plan: nameOf(tier), next: nameOf(next) };
  if (!ends_at) {
    return (
      <Notice
        tone="warning"
        title={t('change.waitsTitle', names)}
        text={t('change.waits', names)}
      />
    );
  }
  const date = formatNumericDate(ends_at, i18n.language);
  return (
    <Notice
      tone="warning"
      title={t('change.endsTitle', names)}
      text={`${t('change.ends', { date })} ${t(count > 0 ? 'change.kept' : 'change.lost', { ...names, count })}`}
    />
  );
}
