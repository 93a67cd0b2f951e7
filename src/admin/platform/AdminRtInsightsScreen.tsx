import { useTranslation } from 'react-i18next';
import { EmptyState } from '#/ui/states';
import { Card } from '../kit/dashboard-kit';
import { PlatformPage } from './PlatformPage';

/** Keeps the place of the events of brands' Pages, which are still to come. */
export function AdminRtInsightsScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  return (
    <PlatformPage activeKey="rtInsights" title={t('screens:SCREEN-222.title')}>
      <Card>
        <EmptyState
          icon="analytics-outline"
          title={t('rtInsights.comingSoonTitle')}
          text={t('rtInsights.comingSoonBody')}
        />
      </Card>
    </PlatformPage>
  );
}
