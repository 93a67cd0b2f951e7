/*
 * Shows staff the open cases, with the highest priority among them and chips to narrow the list by
 * type. All of it is derived from one cached query, so choosing a type filters what is already
 * loaded and sends no request. Realtime changes in `moderation_cases` invalidate that query.
 * Showing the loaded list on a focused screen also records how far this person has seen the queue.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { useAccountId } from '#/core/session';
import { ChipRow } from '#/ui/ChipRow';
import { Icon } from '#/ui/Icon';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import type { ModerationTargetType } from '../entities/decisions';
import { Card, ListRow, listRowCardStyle, Pill } from '../kit/dashboard-kit';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { casesChanged, markQueueSeen, type OpenCase, openCasesQuery } from './cases';
import { TargetIcon } from './TargetIcon';

export function ModerationQueueScreen() {
  const { t } = useTranslation('admin');
  // Used twice: to pause the query's subscription, and to keep a queue that is mounted behind
  // another screen from counting as seen.
  const isFocused = useIsFocused();
  const query = useQuery({ ...openCasesQuery, subscribed: isFocused });
  useRealtimeRefresh('admin-moderation-queue', [{ table: 'moderation_cases' }], casesChanged);
  useQueueSeen(isFocused ? query.data : undefined);

  const cases = query.data ?? [];
  // Null stands for all types; the chips call that `ALL`.
  const [chosen, setChosen] = useState<ModerationTargetType | null>(null);
  // A Set keeps the order of first appearance, so the chips follow the order of the queue: post,
  // comment, post gives post, comment.
  const types = [...new Set(cases.map((each) => each.target_type))];
  const ofType = (type: ModerationTargetType) => cases.filter((each) => each.target_type === type);
  // The chips stay while a type is chosen, even if just one type or none is left; otherwise nobody
  // could leave a filter whose last case was closed. Pressing the active chip again also clears
  // it. The empty text tells a filter without matches from a queue without cases.
  return (
    <AdminSidebarShell activeKey="moderationQueue" title={t('moderationQueue.title')}>
      <PagedList
        query={query}
        items={chosen ? ofType(chosen) : cases}
        keyOf={({ id }) => id}
        header={
          query.data && (
            <View style={styles.header}>
              <Summary cases={cases} />
              {(types.length > 1 || chosen) && (
                <ChipRow<ModerationTargetType | 'ALL'>
                  inset={spacing.md}
                  active={chosen ?? 'ALL'}
                  onChange={(key) => setChosen(key === 'ALL' || key === chosen ? null : key)}
                  choices={[
                    { key: 'ALL', label: t('moderationQueue.filterAll'), count: cases.length },
                    ...types.map((key) => ({
                      key,
                      label: t(`targetTypes.${key}`),
                      count: ofType(key).length,
                    })),
                  ]}
                />
              )}
            </View>
          )
        }
        empty={
          <EmptyState
            icon="shield-checkmark-outline"
            title={t(cases.length ? 'moderationQueue.emptyFiltered' : 'moderationQueue.empty')}
          />
        }
        renderItem={(each) => <CaseRow about={each} />}
      />
    </AdminSidebarShell>
  );
}

/** Takes the dot off the queue's place in the navigation, once its cases were really shown. */
function useQueueSeen(cases: OpenCase[] | undefined) {
  const accountId = useAccountId();
  // Tells "not loaded or not focused" from "loaded but empty": in both, `lastChange` is undefined,
  // but an empty queue that was shown counts as seen.
  const isShown = !!cases;
  // `map` makes a new array, so `sort` leaves the cached cases alone. Timestamps in one format
  // sort correctly as text: 09:15 and 10:05 of the same day give 10:05.
  const lastChange = cases
    ?.map((each) => each.updated_at)
    .sort()
    .at(-1);
  // Depends on plain values, not on the array, so a refetch that brings no later change writes
  // nothing. Losing focus turns `isShown` false, and coming back turns it true, which writes
  // again.
  useEffect(() => {
    // Without it the dot stays until the next visit.
    if (accountId && isShown) markQueueSeen(accountId, lastChange).catch(() => undefined);
  }, [accountId, isShown, lastChange]);
}

/**
 * Gets the unfiltered cases, so the total and the priority do not change with the chosen chip.
 */
function Summary({ cases }: { cases: OpenCase[] }) {
  const { t } = useTranslation('admin');
  // The leading 0 keeps an empty queue from yielding -Infinity.
  const highest = Math.max(0, ...cases.map(({ priority }) => priority));
  // Priorities 1, 2 and 1 give 2 and a warning; 3 or more gives danger, anything below 2 info. An
  // empty queue has no pill.
  return (
    <Card style={styles.summary}>
      <View>
        <Txt size="xxl" weight="bold">
          {cases.length}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {t('moderationQueue.title')}
        </Txt>
      </View>
      {cases.length > 0 && (
        <Pill
          label={t('moderationQueue.priority', { priority: highest })}
          tone={highest >= 3 ? 'danger' : highest === 2 ? 'warning' : 'info'}
        />
      )}
    </Card>
  );
}

function CaseRow({ about }: { about: OpenCase }) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  const type = t(`targetTypes.${about.target_type}`);
  // `count` also lets i18next choose the plural form.
  const title = t('moderationQueue.caseTitle', { type, count: about.report_count });
  const priority = t('moderationQueue.priority', { priority: about.priority });
  // The label names just the type of the target; the hint adds the number of reports and the
  // priority that the row shows.
  return (
    <Card
      style={[listRowCardStyle, styles.row]}
      accessibilityLabel={t('moderationQueue.caseAccessibilityLabel', { type })}
      accessibilityHint={`${title}, ${priority}`}
      onPress={() =>
        router.push({ pathname: '/(admin)/moderation/case/[id]', params: { id: about.id } })
      }
    >
      <ListRow
        leading={<TargetIcon type={about.target_type} />}
        title={title}
        titleLines={2}
        subtitle={priority}
        style={styles.bare}
        trailing={
          <View style={styles.end}>
            <RelativeTime iso={about.created_at} />
            <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
          </View>
        }
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.md, paddingVertical: spacing.md },
  summary: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: spacing.md,
  },
  row: { marginBottom: spacing.sm },
  bare: { minHeight: 0, paddingVertical: 0 },
  end: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
