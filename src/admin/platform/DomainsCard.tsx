import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { Switch } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import type { RowActions } from '#/ui/use-row-actions';
import { ListRow, SectionHeader } from '../kit/dashboard-kit';
import { AddForm, type useAddDraft } from './AddForm';
import { domainsQuery, setBlockedEmailDomain } from './access-gate';
import { GateCard, GateSection } from './GateCard';

/** Whose addresses nobody signs up with. */
export function DomainsCard({
  draft,
  switches,
}: {
  draft: ReturnType<typeof useAddDraft>;
  switches: RowActions;
}) {
  const { t } = useTranslation('admin');
  const query = useQuery(domainsQuery);
  return (
    <GateCard>
      <SectionHeader title={t('accessGate.domains.sectionTitle')} />
      <Txt size="sm" color="textSecondary">
        {t('accessGate.domains.sectionHint')}
      </Txt>
      <AddForm
        draft={draft}
        namePlaceholder={t('accessGate.domains.newDomainPlaceholder')}
        reasonPlaceholder={t('accessGate.domains.reasonPlaceholder')}
        button={t('accessGate.domains.addButton')}
        maxLength={253}
        autoCapitalize="none"
        inputMode="url"
        add={(domain, reason) => setBlockedEmailDomain(domain.toLowerCase(), true, reason)}
      />
      <GateSection query={query}>
        {(domains) =>
          domains.length === 0 ? (
            <Txt color="textSecondary">{t('accessGate.domains.empty')}</Txt>
          ) : (
            domains.map(({ domain, reason, is_active }) => (
              <ListRow
                key={domain}
                title={domain}
                subtitle={reason ?? undefined}
                trailing={
                  <Switch
                    label={t('accessGate.domains.activeSwitchLabel', { domain })}
                    value={is_active}
                    disabled={switches.isBusy(`domain:${domain}`)}
                    onChange={(value) =>
                      switches.run(`domain:${domain}`, () =>
                        setBlockedEmailDomain(domain, value, null),
                      )
                    }
                  />
                }
              />
            ))
          )
        }
      </GateSection>
    </GateCard>
  );
}
