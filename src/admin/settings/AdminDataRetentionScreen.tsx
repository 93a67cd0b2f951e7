import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { Loaded } from '#/ui/Loaded';
import { PlatformSettingsEditor } from './PlatformSettingsEditor';
import { platformSettingsQuery, settingsOf } from './platform-settings';
import { SettingsScreen } from './SettingsScreen';

/** How long the events that shops see are kept. */
export function AdminDataRetentionScreen() {
  const { t } = useTranslation('screens');
  const settings = useQuery(platformSettingsQuery);
  return (
    <SettingsScreen
      activeKey="dataRetention"
      title={t('SCREEN-231.title')}
      subtitle={t('SCREEN-231.description')}
    >
      <Loaded query={settings}>
        {(all) => <PlatformSettingsEditor settings={settingsOf(all, 'DATA_RETENTION')} />}
      </Loaded>
    </SettingsScreen>
  );
}
