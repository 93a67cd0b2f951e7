import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Loaded } from '#/ui/Loaded';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { AdminTabBar } from '../kit/AdminTabBar';
import { textOr } from '../kit/text-or';
import { LimitEditor } from './LimitEditor';
import { SettingsScreen } from './SettingsScreen';
import { tierLimitsQuery } from './tier-limits';

/** What each plan allows. */
export function AdminTierLimitsScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  const limits = useQuery(tierLimitsQuery());
  const [picked, setPicked] = useState<string>();
  const sections = [...new Set(limits.data?.map(({ section }) => section))];
  const active = sections.find((section) => section === picked) ?? sections[0];
  return (
    <SettingsScreen
      activeKey="tierLimits"
      title={t('screens:SCREEN-229.title')}
      subtitle={t('screens:SCREEN-229.description')}
      tabs={
        active && (
          <AdminTabBar
            tabs={sections.map((key) => ({
              key,
              label: textOr(`tierLimits.sections.${key}`, key),
            }))}
            value={active}
            onChange={setPicked}
          />
        )
      }
    >
      <Txt size="sm" color="textSecondary">
        {t('tierLimits.scopeNote')}
      </Txt>
      <Loaded query={limits}>
        {(all) =>
          active ? (
            all
              .filter(({ section }) => section === active)
              .map((limit) => <LimitEditor key={limit.limit_key} limit={limit} />)
          ) : (
            <EmptyState icon="options-outline" title={t('tierLimits.empty')} />
          )
        }
      </Loaded>
    </SettingsScreen>
  );
}
