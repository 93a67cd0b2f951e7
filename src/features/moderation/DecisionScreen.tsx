import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { AppealEntry } from './AppealEntry';
import { decisionQuery } from './decisions';

export function ModerationDecisionScreen() {
  const { t } = useTranslation('moderation');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(decisionQuery(id));
  return (
    <Screen title={t('decision.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Loaded query={query}>
        {(decision) =>
          decision ? (
            <>
              <Card>
                <Txt size="lg" weight="bold">
                  {decision.action ?? t('decision.fallbackAction')}
                </Txt>
                <Txt size="sm" color="textSecondary">
                  {t('decision.policyLabel', { code: decision.policy_code ?? '—' })}
                </Txt>
                {decision.duration_days && (
                  <Txt size="sm" color="textSecondary">
                    {t('decision.durationLabel', { days: decision.duration_days })}
                  </Txt>
                )}
                {decision.rationale && <Txt>{decision.rationale}</Txt>}
              </Card>
              <AppealEntry decisionId={decision.id} />
            </>
          ) : (
            <EmptyState icon="document-text-outline" title={t('decision.notFound')} />
          )
        }
      </Loaded>
    </Screen>
  );
}
