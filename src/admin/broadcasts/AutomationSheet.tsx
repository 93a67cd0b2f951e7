/*
 * Turns an automation record into readable text, in short for its list row and in full for a
 * bottom sheet. One hook builds the sentences that both places share, so they cannot differ. The
 * sheet passes its automation to a details view, which picks the parts that apply by content type,
 * target scope, status and deletion, and leaves out facts that have no value.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { BottomSheet } from '#/ui/BottomSheet';
import { formatDateTime } from '#/ui/dates';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useLast } from '#/ui/use-last';
import { Pill } from '../kit/dashboard-kit';
import type { NotificationAutomation } from './automations';
import { filterKey, type ReminderCriterion } from './broadcasts';
import { cycleIn } from './cycles';
import { FactList } from './FactList';

/** What its row and its sheet both say of an automation. */
export function useAutomationTexts(automation: NotificationAutomation) {
  const { t, i18n } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  // The unit of time lies in the translation key and the number in count, so both have to go to t
  // together.
  const { key, count } = cycleIn(automation.cycle_minutes);
  // The cycle and the last run are always texts, while pause and progress may be null and callers
  // must test them. A pause needs both the PAUSED status and a reason, so a leftover reason on an
  // active automation is not shown. Progress depends on the run cursor and not on the number sent,
  // so a run that has begun with 0 sent still counts as in progress. A last run without a
  // recipient count is told as 0.
  return {
    cycle: t(key, { count }),
    pause:
      automation.status === 'PAUSED' && automation.pause_reason
        ? t(`automationPauseReasons.${automation.pause_reason}`)
        : null,
    progress: automation.run_cursor_created_at
      ? t('automationRunInProgress', { count: automation.run_sent_count })
      : null,
    lastRun: automation.last_run_at
      ? t('automationLastRun', {
          date: formatDateTime(automation.last_run_at, i18n.language),
          count: automation.last_recipient_count ?? 0,
        })
      : t('automationNeverRun'),
  };
}

/**
 * Gives the tones that Pill takes, which are not the theme's colour roles that the row's dot uses.
 * A status needs an entry in both places.
 */
const statusTone = { ACTIVE: 'success', PAUSED: 'warning', DISABLED: 'neutral' } as const;

/** All that an automation does, to be read. */
export function AutomationSheet({
  automation,
  onClose,
}: {
  automation: NotificationAutomation | null;
  onClose: () => void;
}) {
  // Whether the sheet is visible follows automation, but its title and content follow the value
  // from useLast. That way the words can stay in place while the sheet closes, although automation
  // is already null.
  const shown = useLast(automation);
  return (
    <BottomSheet visible={automation !== null} onClose={onClose} title={shown?.name}>
      {shown && <Details automation={shown} />}
    </BottomSheet>
  );
}

/**
 * Shows either the content part or the notification part, never both: a prospection type selects
 * the first, its absence the second. The subscription filter is listed when all who match are
 * meant, and the target's name when it is a single one. The next run is left out unless the
 * automation is ACTIVE and not deleted, as its stored date would otherwise announce a run that is
 * not due.
 */
function Details({ automation }: { automation: NotificationAutomation }) {
  const { t, i18n } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  const { cycle, pause, progress, lastRun } = useAutomationTexts(automation);
  const date = (at: string | null) => formatDateTime(at, i18n.language);
  const { prospection_type: type, reminder_criterion: criterion } = automation;
  // Gives a list of one fact or of none, so that spreading it drops whatever is missing. A source
  // page of null adds [] and no line, and an empty string does the same. A single target without a
  // label gets a dash first, which keeps its line in the list.
  const fact = (label: string, value: string | null) => (value ? [{ label, value }] : []);
  return (
    <>
      <Pill
        label={t(`automationStatus.${automation.status}`)}
        tone={statusTone[automation.status]}
      />
      {pause && <Txt color="warning">{pause}</Txt>}
      {progress && <Txt color="info">{progress}</Txt>}
      {type ? (
        <Part title={t('automationDetailContentTitle')}>
          <FactList
            facts={[
              ...fact(t('automationDetailContentType'), t(`prospectionContentType.${type}`)),
              ...fact(t('automationDetailSourcePage'), automation.source_page_name),
              ...fact(t('automationDetailSourceProduct'), automation.source_product_name),
              ...fact(t('automationDetailSourcePost'), automation.source_post_excerpt),
            ]}
          />
        </Part>
      ) : (
        <Part title={t('notificationSectionTitle')}>
          <FactList
            facts={[
              ...fact(
                t('automationDetailNotificationType'),
                t(automation.notification_kind === 'ADMIN_REMINDER' ? 'typeReminder' : 'typeInfo'),
              ),
              ...fact(
                t('criteriaLabel'),
                criterion && t(`criteria.${criterion as ReminderCriterion}`),
              ),
            ]}
          />
        </Part>
      )}
      <Part title={t('automationDetailTargetTitle')}>
        <FactList
          facts={[
            ...fact(
              t('automationDetailTargetTab'),
              t(automation.target_tab === 'PAGES' ? 'pagesTab' : 'profilesTab'),
            ),
            ...(automation.target_scope === 'SINGLE'
              ? [
                  ...fact(t('automationDetailScope'), t('scopeSingle')),
                  ...fact(t('automationDetailTarget'), automation.target_label ?? '—'),
                ]
              : [
                  ...fact(t('automationDetailScope'), t('scopeAll')),
                  ...fact(
                    t('automationDetailSubscriptionFilter'),
                    t(filterKey[automation.subscription_filter]),
                  ),
                ]),
          ]}
        />
      </Part>
      <Part title={t('automationDetailMessageTitle')}>
        <Txt size="sm">{automation.message}</Txt>
      </Part>
      <Part title={t('automationDetailScheduleTitle')}>
        <FactList
          facts={[
            ...fact(t('automationCycleLabel'), cycle),
            ...(automation.status === 'ACTIVE' && !automation.deleted_at
              ? fact(t('automationDetailNextRun'), date(automation.next_run_at))
              : []),
            ...fact(t('automationDetailCreatedAt'), date(automation.created_at)),
          ]}
        />
      </Part>
      <Txt size="xs" color="textSecondary">
        {lastRun}
      </Txt>
      {automation.deleted_at && (
        <Txt size="xs" color="textSecondary">
          {t('automationDeletedOn', { date: date(automation.deleted_at) })}
        </Txt>
      )}
    </>
  );
}

/**
 * Keeps a heading and its content together at one distance, so that each part of the sheet looks
 * alike.
 */
const Part = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={{ gap: spacing.sm }}>
    <Txt heading={3} size="sm" weight="bold">
      {title}
    </Txt>
    {children}
  </View>
);
