/*
 * Lists the automations of one notification kind in two groups, current and deleted, from a single
 * query. A current row can be switched on or off or deleted after a question, while a deleted one
 * can just be read. Tapping a row of either group stores its id, and one shared sheet at the end
 * looks the automation up by that id and shows its details.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ConfirmSheet } from '#/ui/ConfirmSheet';
import { formatDateTime } from '#/ui/dates';
import { IconButton } from '#/ui/IconButton';
import { QueryError } from '#/ui/Loaded';
import { LoadingState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Switch } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { type ColorRole, useColors } from '#/ui/theme';
import { minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { Section } from '../kit/Section';
import { useConfirmed } from '../kit/use-confirmed';
import { AutomationSheet, useAutomationTexts } from './AutomationSheet';
import {
  automationsQuery,
  deleteAutomation,
  type NotificationAutomation,
  setAutomationEnabled,
} from './automations';
import type { NotificationKind } from './broadcasts';

/** The automations of this kind: those that run or could, and those that were deleted. */
export function AutomationHistory({ kind }: { kind: NotificationKind }) {
  const { t, i18n } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  const query = useQuery(automationsQuery);
  // Holds the id and not the automation, so the open sheet follows fresh query data. An automation
  // that moves from current to archived is still found, because both lists are searched. An id
  // found in neither gives null, which closes the sheet.
  const [openId, setOpenId] = useState<string | null>(null);
  // Tests the data before the error, so a failed reload with earlier data at hand leaves the lists
  // on screen. The error view appears when there is nothing to show at all.
  if (!query.data) {
    return (
      <Section title={t('automationHistoryTitle')}>
        {query.error ? (
          <QueryError query={query} message={t('automationLoadError')} />
        ) : (
          <LoadingState />
        )}
      </Section>
    );
  }
  // Filters both groups, so the empty texts speak of this kind alone: with three automations of
  // another kind and none of this one, the list still counts as empty.
  const ofKind = (automation: NotificationAutomation) => automation.notification_kind === kind;
  const current = query.data.current.filter(ofKind);
  const archived = query.data.archived.filter(ofKind);
  return (
    <Section title={t('automationHistoryTitle')}>
      <Txt heading={3} size="sm" weight="bold">
        {t('automationCurrentTitle')}
      </Txt>
      {current.map((automation) => (
        <CurrentRow
          key={automation.id}
          automation={automation}
          onOpen={() => setOpenId(automation.id)}
        />
      ))}
      {current.length === 0 && (
        <Txt size="sm" color="textSecondary">
          {t('automationEmptyCurrent')}
        </Txt>
      )}
      <Txt heading={3} size="sm" weight="bold">
        {t('automationArchivedTitle')}
      </Txt>
      {archived.map(({ id, name, deleted_at }) => (
        <Tap
          key={id}
          aria-label={t('automationViewDetails', { name })}
          onPress={() => setOpenId(id)}
          style={styles.words}
        >
          <Txt size="sm" weight="semibold" numberOfLines={1}>
            {name}
          </Txt>
          <Txt size="xs" color="textSecondary">
            {t('automationDeletedOn', { date: formatDateTime(deleted_at, i18n.language) })}
          </Txt>
        </Tap>
      ))}
      {archived.length === 0 && (
        <Txt size="sm" color="textSecondary">
          {t('automationEmptyArchived')}
        </Txt>
      )}
      <AutomationSheet
        automation={[...current, ...archived].find(({ id }) => id === openId) ?? null}
        onClose={() => setOpenId(null)}
      />
    </Section>
  );
}

/**
 * Must have an entry for each status a current row can have, since the row looks its dot up here.
 * The satisfies clause checks that each value is a colour role of the theme, and as const keeps
 * the exact names for that lookup.
 */
const dotColor = {
  ACTIVE: 'success',
  PAUSED: 'warning',
  DISABLED: 'textSecondary',
} as const satisfies Record<string, ColorRole>;

/**
 * Shows one automation that is not deleted, with its switch and its bin button. The whole text
 * block is one tap target, and its accessibility hint joins the same status, cycle, pause,
 * progress and last run that are printed, leaving out those that are null. The switch and the bin
 * are both disabled while either action runs, so from this row a switch and a deletion of the same
 * automation do not overlap.
 */
function CurrentRow({
  automation,
  onOpen,
}: {
  automation: NotificationAutomation;
  onOpen: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  const { t: tCommon } = useTranslation('common');
  const { id, name, status } = automation;
  const { cycle, pause, progress, lastRun } = useAutomationTexts(automation);
  // The switch keeps no state of its own: its value is whether status is ACTIVE, so it moves when
  // the automation itself has changed. A PAUSED automation therefore shows as off, and turning it
  // on sends true. Errors are left to the toast, because the row has a text line for a failed
  // deletion but none for a failed switch.
  const switching = useAction((enabled: boolean) => setAutomationEnabled(id, enabled), {
    toast: true,
  });
  // The bin button calls ask, and question is spread into the ConfirmSheet below, so
  // deleteAutomation waits for the answer there. Its loading flag also blocks the row's controls.
  const deleting = useConfirmed(() => deleteAutomation(id));
  return (
    <View style={[styles.row, { borderColor: colors.border }]}>
      <Tap
        aria-label={t('automationViewDetails', { name })}
        accessibilityHint={[t(`automationStatus.${status}`), cycle, pause, progress, lastRun]
          .filter(Boolean)
          .join('. ')}
        onPress={onOpen}
        style={styles.words}
      >
        <View style={styles.name}>
          <View style={[styles.dot, { backgroundColor: colors[dotColor[status]] }]} />
          <Txt weight="semibold" numberOfLines={1} style={styles.shrink}>
            {name}
          </Txt>
        </View>
        <Txt size="sm">{`${t(`automationStatus.${status}`)} · ${cycle}`}</Txt>
        {pause && (
          <Txt size="sm" color="warning">
            {pause}
          </Txt>
        )}
        {progress && (
          <Txt size="sm" color="info">
            {progress}
          </Txt>
        )}
        <Txt size="xs" color="textSecondary">
          {lastRun}
        </Txt>
        {deleting.error && (
          <Txt size="sm" color="danger" role="alert">
            {deleting.error}
          </Txt>
        )}
      </Tap>
      <Switch
        label={t('automationEnableLabel', { name })}
        value={status === 'ACTIVE'}
        disabled={switching.busy || deleting.question.loading}
        onChange={switching.run}
      />
      <IconButton
        icon="trash-outline"
        color="danger"
        label={t('automationDelete')}
        disabled={switching.busy || deleting.question.loading}
        onPress={deleting.ask}
      />
      <ConfirmSheet
        {...deleting.question}
        danger
        message={`${t('automationDelete')} : ${name}`}
        confirmLabel={tCommon('confirm')}
      />
    </View>
  );
}

/**
 * In a row, words takes the width that the switch and the button leave. The name needs shrink to
 * be cut to one line beside its dot, which keeps its fixed 8 by 8 size.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingVertical: spacing.sm,
    borderBottomWidth: 1,
  },
  words: {
    flex: 1,
    gap: 2,
    minHeight: minTouchTarget,
    justifyContent: 'center',
    borderRadius: radius.sm,
  },
  name: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  dot: { width: 8, height: 8, borderRadius: radius.full },
  shrink: { flexShrink: 1 },
});
