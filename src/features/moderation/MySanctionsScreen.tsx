import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { type Sanction, sanctionsQuery } from './sanctions';

export function MySanctionsScreen() {
  const { t } = useTranslation('pages');
  const accountId = useAccountId() ?? '';
  const query = useQuery({ ...sanctionsQuery(accountId), enabled: accountId !== '' });
  return (
    <Screen title={t('mySanctions.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Loaded query={query}>
        {(sanctions) =>
          sanctions.length > 0 ? (
            sanctions.map((sanction) => <SanctionCard key={sanction.id} sanction={sanction} />)
          ) : (
            <EmptyState icon="shield-checkmark-outline" title={t('mySanctions.empty')} />
          )
        }
      </Loaded>
    </Screen>
  );
}

function SanctionCard({ sanction }: { sanction: Sanction }) {
  const { t } = useTranslation('pages');
  const { type, page, lifted_at, ends_at, decision_id } = sanction;
  let state = t('mySanctions.active');
  if (lifted_at) state = t('mySanctions.lifted');
  else if (ends_at) state = t('mySanctions.until', { date: ends_at });
  return (
    <Card>
      <Txt weight="bold">{type}</Txt>
      {page?.name && <Txt size="sm">{t('mySanctions.pageLabel', { name: page.name })}</Txt>}
      <Txt size="sm" color={lifted_at ? 'success' : 'textSecondary'}>
        {state}
      </Txt>
      {decision_id && (
        <Button
          compact
          kind="secondary"
          title={t('mySanctions.viewDecision')}
          onPress={() =>
            router.push({
              pathname: '/(app)/(modals)/moderation/decision/[id]',
              params: { id: decision_id },
            })
          }
        />
      )}
    </Card>
  );
}
