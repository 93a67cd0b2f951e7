/*
 * Shows one moderation case: what it is about, whom it concerns, the reports and the decision. The
 * id in the route selects the case, and once it has loaded the whole record goes down as `about`.
 * The cards for the picture and the reports then run their own queries, found by the case's
 * target. Their keys share the prefix that `casesChanged` invalidates, so one realtime change to
 * the case refreshes them along with it.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { Card } from '#/ui/Card';
import { InSteps } from '#/ui/InSteps';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RelativeTime } from '#/ui/RelativeTime';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Pill, type PillTone, SectionHeader, useDashboardColumns } from '../kit/dashboard-kit';
import { DetailScreen } from '../kit/WithRight';
import { ConcernedCard } from './ConcernedCard';
import { ContentCard } from './ContentCard';
import { caseQuery, casesChanged, isContent, type ModerationCase, reportsQuery } from './cases';
import { DecisionCard } from './DecisionCard';
import { ScanCard } from './ScanCard';
import { TargetIcon } from './TargetIcon';

/**
 * Typed as a full record, so a new status does not compile until it has a tone.
 */
const STATUS_TONES: Record<ModerationCase['status'], PillTone> = {
  OPEN: 'warning',
  RESOLVED: 'success',
  DISMISSED: 'neutral',
};

export function ModerationCaseScreen() {
  const { t } = useTranslation('admin');
  // The type argument checks nothing at run time. `caseQuery` tests the id itself and answers null
  // for a malformed one, which ends in the "not found" state below.
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(caseQuery(id));
  const type = query.data?.target_type;
  // Stays undefined until the case is there, as the title depends on its type.
  const title = type && t('moderationCase.title', { type: t(`targetTypes.${type}`) });
  // Listens to this one row, and not before the case has loaded. An id that is malformed or
  // matches no case therefore does not get into the filter.
  useRealtimeRefresh(
    'admin-moderation-case',
    query.data ? [{ table: 'moderation_cases', filter: `id=eq.${id}` }] : [],
    casesChanged,
  );
  // The key on `Case` mounts it afresh when the route moves to another case, so state held further
  // down does not carry over from one case to the next.
  return (
    <DetailScreen
      permission="PERM-MODERATION"
      wide
      title={title}
      onBack={() => goBackOr('/(admin)/moderation/queue')}
    >
      <Loaded query={query}>
        {(about) =>
          about ? (
            <Case key={about.id} about={about} />
          ) : (
            <EmptyState icon="shield-checkmark-outline" title={t('moderationCase.notFound')} />
          )
        }
      </Loaded>
    </DetailScreen>
  );
}

/** At a desk, what is judged stands beside the decision. */
function Case({ about }: { about: ModerationCase }) {
  // On a narrow screen the same two groups are stacked, the judged content first and the decision
  // last. The scan card and the content card exclude each other, since `isContent` does not accept
  // `image_scan`; a target that is neither gets just the card on whom it concerns.
  const isWide = useDashboardColumns(2, 1) > 1;
  return (
    <>
      <Hero about={about} />
      <View style={isWide ? styles.columns : styles.column}>
        <View style={[styles.column, isWide && styles.half]}>
          {about.target_type === 'image_scan' && <ScanCard id={about.target_id} />}
          {isContent(about.target_type) && (
            <ContentCard type={about.target_type} id={about.target_id} />
          )}
          <ConcernedCard about={about} />
        </View>
        <View style={[styles.column, isWide && styles.half]}>
          <Reports about={about} />
          <DecisionCard about={about} isWide={isWide} />
        </View>
      </View>
    </>
  );
}

/**
 * A dismissed post with 0 reports shows the count alone, without a status pill. A dismissed
 * `image_scan` with 0 reports keeps its pill, because such a case exists without anybody reporting
 * it, so its status does say something.
 */
function Hero({ about }: { about: ModerationCase }) {
  const { t } = useTranslation('admin');
  // Found by search: nobody has closed what nobody reported.
  const isNew =
    about.status === 'DISMISSED' && about.report_count === 0 && about.target_type !== 'image_scan';
  return (
    <View style={styles.hero}>
      <TargetIcon large type={about.target_type} />
      <View style={styles.pills}>
        <Pill label={t('moderationCase.reportCount', { count: about.report_count })} />
        {!isNew && <Pill label={about.status} tone={STATUS_TONES[about.status]} />}
      </View>
    </View>
  );
}

function Reports({ about }: { about: ModerationCase }) {
  const { t } = useTranslation('admin');
  // Looked up by the target's type and id, not by the case's id.
  const query = useQuery(reportsQuery(about));
  // An empty list has two meanings. If the case counts 3 reports but none could be listed, the
  // text names the 3 instead of claiming that there were none.
  return (
    <Card>
      <SectionHeader title={t('moderationCase.reportsSectionTitle')} />
      <Loaded query={query}>
        {(reports) =>
          reports.length > 0 ? (
            <InSteps items={reports} step={10}>
              {(report) => (
                <View key={report.id}>
                  <View style={styles.report}>
                    <Txt size="sm" weight="bold">
                      {report.reason_code ?? t('moderationCase.fallbackReason')}
                    </Txt>
                    <RelativeTime iso={report.created_at} />
                  </View>
                  {report.comment && <Txt size="sm">{report.comment}</Txt>}
                </View>
              )}
            </InSteps>
          ) : (
            <Txt size="sm" color="textSecondary">
              {about.report_count > 0
                ? t('moderationCase.reportsMismatch', { count: about.report_count })
                : t('moderationCase.emptyReports')}
            </Txt>
          )
        }
      </Loaded>
    </Card>
  );
}

/**
 * `minWidth: 0` lets a half shrink below the width of its content on the web; without it a long
 * word could push the two columns out of balance.
 */
const styles = StyleSheet.create({
  hero: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  pills: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
  columns: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.md },
  column: { gap: spacing.md },
  half: { flex: 1, minWidth: 0 },
  report: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.sm },
});
