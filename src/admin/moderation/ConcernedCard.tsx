import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { ListRow, SectionHeader } from '../kit/dashboard-kit';
import { earlierDecisionsQuery, type ModerationCase } from './cases';

/** Whom a decision reaches, and what was decided about them before. */
export function ConcernedCard({ about }: { about: ModerationCase }) {
  const { t } = useTranslation(['admin', 'moderation']);
  const query = useQuery(earlierDecisionsQuery(about));
  const { account_id, page_id, account, page } = about;
  const name = page?.name ?? account?.profile?.display_name;
  const handle = page?.handle ?? account?.profile?.handle;
  const id = page_id ?? account_id;
  return (
    <Card>
      <SectionHeader title={t('moderationCase.concernedTitle')} />
      {id ? (
        <ListRow
          avatar={{ name: name ?? id, seed: id }}
          title={name ?? id}
          subtitle={handle && `@${handle}`}
          onPress={() =>
            router.push({
              pathname: page_id ? '/(admin)/pages/[id]' : '/(admin)/accounts/[id]',
              params: { id },
            })
          }
        />
      ) : (
        <Txt color="textSecondary">—</Txt>
      )}
      <Loaded query={query}>
        {(decisions) =>
          decisions.length > 0 ? (
            decisions.map(({ id: key, action, severity, duration_days: days, ...decision }) => (
              <View key={key}>
                <View style={styles.decision}>
                  <Txt size="sm" weight="bold">
                    {[
                      action,
                      severity && t(`entityDetail.severity.${severity}`),
                      days && t('moderation:decision.durationLabel', { days }),
                      decision.appeals.some(({ outcome }) => outcome === 'ACCEPTED') &&
                        t('moderationCase.overturned'),
                    ]
                      .filter(Boolean)
                      .join(' · ')}
                  </Txt>
                  <RelativeTime iso={decision.created_at} />
                </View>
                {decision.rationale && (
                  <Txt size="sm" color="textSecondary" numberOfLines={2}>
                    {decision.rationale}
                  </Txt>
                )}
              </View>
            ))
          ) : (
            <Txt size="sm" color="textSecondary">
              {t('moderationCase.noEarlierDecisions')}
            </Txt>
          )
        }
      </Loaded>
    </Card>
  );
}

const styles = StyleSheet.create({
  decision: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.sm },
});
