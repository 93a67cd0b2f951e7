import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { classifySupabaseError, FormError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ConfirmSheet } from '#/ui/ConfirmSheet';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { TextField } from '#/ui/TextField';
import { spacing } from '#/ui/tokens';
import { type Action, useAction } from '#/ui/use-action';
import {
  applyDecision,
  daysOf,
  type ModerationDecisionAction,
  RATIONALE_MAX,
  typedDays,
  type WarningSeverity,
} from '../entities/decisions';
import { SeverityChips } from '../entities/WarnSection';
import { Pill, SectionHeader } from '../kit/dashboard-kit';
import {
  casesChanged,
  contentQuery,
  isContent,
  type ModerationCase,
  openCasesQuery,
  restorePicture,
  scanQuery,
} from './cases';
import { nextCase } from './queue-order';

interface Deciding {
  about: ModerationCase;
  /** One thing at a time: its failure stands above the fields. */
  action: Action<[work: () => unknown]>;
  decide: (
    action: ModerationDecisionAction,
    more?: { days?: number; severity?: WarningSeverity },
  ) => Promise<void>;
}

/** What staff decide; once they have, the way on to the next case. */
export function DecisionCard({ about, isWide }: { about: ModerationCase; isWide: boolean }) {
  const { t } = useTranslation('admin');
  const [rationale, setRationale] = useState('');
  const [isDecided, setDecided] = useState(false);
  // As the case stood when the person began, whatever others do meanwhile.
  const [ifOpen, setIfOpen] = useState(about.status === 'OPEN');
  const action = useAction(async (work: () => unknown) => work());
  const target = { type: about.target_type, id: about.target_id };
  const finish = () => {
    setDecided(true);
    void casesChanged();
  };
  const decide: Deciding['decide'] = async (code, more) => {
    try {
      await applyDecision(target, code, { rationale, ifOpen, ...more });
    } catch (error) {
      if (classifySupabaseError(String(error)) === 'caseAlreadyDecided') {
        // Told once: whoever goes on has seen it.
        setIfOpen(false);
        void casesChanged();
      }
      throw error;
    }
    finish();
  };

  if (isDecided) return <Decided about={about} />;
  return (
    <Card>
      <SectionHeader title={t('moderationCase.decisionSectionTitle')} />
      <ErrorTooltip message={action.error} />
      <TextField
        hideLabel
        label={t('moderationCase.rationalePlaceholder')}
        placeholder={t('moderationCase.rationalePlaceholder')}
        // At a desk, cases are decided one after the other without the mouse.
        autoFocus={isWide}
        multiline
        numberOfLines={3}
        maxLength={RATIONALE_MAX}
        value={rationale}
        onChangeText={setRationale}
      />
      {about.target_type === 'image_scan' ? (
        <PictureActions
          {...{ about, action, decide }}
          restore={() => restorePicture(about.target_id, rationale).then(finish)}
        />
      ) : (
        <SanctionActions {...{ about, action, decide }} />
      )}
    </Card>
  );
}

function PictureActions({
  about,
  action,
  decide,
  restore,
}: Deciding & { restore: () => Promise<void> }) {
  const { t } = useTranslation('admin');
  const { data: scan } = useQuery(scanQuery(about.target_id));
  return (
    <View style={styles.actions}>
      <Button
        compact
        title={t('moderationCase.actions.restoreMedia')}
        disabled={action.busy || !scan?.target_type || scan.already_restored}
        onPress={() => action.run(restore)}
      />
      <Button
        compact
        kind="secondary"
        title={t('moderationCase.actions.leaveMasked')}
        disabled={action.busy}
        onPress={() => action.run(() => decide('DISMISS'))}
      />
    </View>
  );
}

function SanctionActions({ about, action, decide }: Deciding) {
  const { t } = useTranslation(['admin', 'common']);
  const [days, setDays] = useState('');
  const [severity, setSeverity] = useState<WarningSeverity>();
  const [isAsking, setAsking] = useState(false);
  const { data: content } = useQuery(contentQuery(about.target_type, about.target_id));
  const isGone = content === null || content?.isRemoved;
  const suspension = () => daysOf(days, t('moderationCase.suspendDurationRequired'));
  return (
    <>
      <TextField
        hideLabel
        label={t('moderationCase.suspendDurationPlaceholder')}
        placeholder={t('moderationCase.suspendDurationPlaceholder')}
        inputMode="numeric"
        value={days}
        onChangeText={(text) => setDays(typedDays(text))}
      />
      <SeverityChips
        value={severity}
        disabled={action.busy}
        onChange={(chosen) => {
          setSeverity(chosen);
          action.reset();
        }}
      />
      <View style={styles.actions}>
        <Button
          compact
          kind="secondary"
          title={t('moderationCase.actions.dismiss')}
          disabled={action.busy}
          onPress={() => action.run(() => decide('DISMISS'))}
        />
        <Button
          compact
          kind="secondary"
          title={t('moderationCase.actions.warn')}
          disabled={action.busy}
          onPress={() =>
            action.run(() => {
              if (!severity) throw new FormError(t('moderationCase.severityRequired'));
              return decide('WARN', { severity });
            })
          }
        />
        {isContent(about.target_type) && (
          <Button
            compact
            kind="secondary"
            title={t('moderationCase.actions.removeContent')}
            disabled={action.busy || isGone}
            onPress={() => action.run(() => decide('REMOVE_CONTENT'))}
          />
        )}
        <Button
          compact
          kind="danger"
          title={t('moderationCase.actions.suspend')}
          disabled={action.busy}
          onPress={() =>
            action.run(() => {
              suspension();
              setAsking(true);
            })
          }
        />
      </View>
      <ConfirmSheet
        visible={isAsking}
        danger
        message={t('entityDetail.confirmSuspend', { days })}
        confirmLabel={t('common:confirm')}
        loading={action.busy}
        onCancel={() => setAsking(false)}
        onConfirm={async () => {
          await action.run(() => decide('SUSPEND', { days: suspension() }));
          setAsking(false);
        }}
      />
    </>
  );
}

/** What was pressed is gone: the keyboard goes on from here. */
const takeFocus = (button: View | null) => button?.focus();

function Decided({ about }: { about: ModerationCase }) {
  const { t } = useTranslation('admin');
  const { data: queue = [] } = useQuery(openCasesQuery);
  const next = nextCase(queue, about);
  return (
    <Card>
      <Pill tone="success" label={t('moderationCase.decided')} />
      {next && (
        <Button
          ref={takeFocus}
          kind="secondary"
          title={t('moderationCase.next')}
          onPress={() => router.setParams({ id: next.id })}
        />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
