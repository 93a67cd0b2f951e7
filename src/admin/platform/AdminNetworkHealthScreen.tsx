import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Loaded } from '#/ui/Loaded';
import { SectionHeader } from '../kit/dashboard-kit';
import { NetworkReport } from './NetworkReport';
import { networkHealthQuery, REPORT_HOURS, type ReportHours } from './network-health';
import { PeriodTabs } from './PeriodTabs';
import { PlatformPage } from './PlatformPage';
import { PlatformPresenceSummary } from './PlatformPresenceSummary';

/** How the network treats people, as their devices report it. */
export function AdminNetworkHealthScreen() {
  const { t } = useTranslation('admin');
  const [hours, setHours] = useState<ReportHours>(24);
  const query = useQuery({ ...networkHealthQuery(hours), subscribed: useIsFocused() });
  return (
    <PlatformPage wide activeKey="networkHealth" permission={null} title={t('networkHealth.title')}>
      <SectionHeader
        title={t('networkHealth.title')}
        actionLabel={t('networkHealth.refresh')}
        onActionPress={() => query.refetch()}
      />
      <PeriodTabs
        periods={REPORT_HOURS}
        value={hours}
        onChange={setHours}
        labelOf={(period) => t(`networkHealth.period.${period}`)}
      />
      <Loaded query={query} failure={t('networkHealth.loadError')}>
        {(report) => <NetworkReport report={report} />}
      </Loaded>
      <PlatformPresenceSummary />
    </PlatformPage>
  );
}
