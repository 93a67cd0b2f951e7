/*
 * Collects a name and a repeat cycle for a message composed elsewhere and saves the three together
 * as an automation. The cycle has two inputs, preset chips and a typed number, which both write to
 * one minutes value, so the last one used wins. Saving goes through useAction, which supplies the
 * busy flag and the error text. After a success the fields are emptied and onSaved tells the
 * parent. Each edit hides the success notice of the save before.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '#/ui/Button';
import { FieldLabel } from '#/ui/FieldLabel';
import { TextField } from '#/ui/TextField';
import { useAction } from '#/ui/use-action';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Section } from '../kit/Section';
import { createAutomation } from './automations';
import { type Broadcast, isSendable, sendErrorMessage } from './broadcasts';
import {
  AUTOMATION_CYCLE_PRESETS,
  isCycle,
  LONGEST_CYCLE,
  SHORTEST_CYCLE,
  typedMinutes,
} from './cycles';
import { useSendingId } from './MessageCard';

const NAME_MAX = 60;

/** Saves a message to be sent again and again. */
export function AutomationForm({
  broadcast,
  onSaved,
}: {
  broadcast: Broadcast;
  onSaved: () => void;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  const [name, setName] = useState('');
  // Zero means that no cycle is set. Number('') is 0 too, so when typedMinutes leaves nothing of
  // the text, the state is the same as at the start.
  const [minutes, setMinutes] = useState(0);
  const [typed, setTyped] = useState('');
  const [isDone, setDone] = useState(false);
  const idOf = useSendingId();
  const { run, busy, error } = useAction(
    async () => {
      setDone(false);
      const cycle = { name, cycleMinutes: minutes };
      // The id is tied to name, minutes and broadcast together. If the call fails, the line after
      // it is skipped, so an unchanged retry carries the same id, while a changed name gets a new
      // one.
      await createAutomation(broadcast, { ...cycle, id: idOf({ ...cycle, broadcast }) });
      idOf(null);
      setDone(true);
      setName('');
      setMinutes(0);
      setTyped('');
      onSaved();
    },
    { describe: (failure) => sendErrorMessage(failure, t('automationSaveError')) },
  );
  const range = { min: SHORTEST_CYCLE, max: LONGEST_CYCLE };
  return (
    <Section
      title={t('automationSectionTitle')}
      error={error}
      done={isDone ? t('automationSaveSuccess') : null}
    >
      <FieldLabel>{t('automationCycleLabel')}</FieldLabel>
      <ChoiceChips
        label={t('automationCycleLabel')}
        choices={AUTOMATION_CYCLE_PRESETS.map((preset) => ({
          key: String(preset.minutes),
          label: t(`automationCyclePresets.${preset.key}`),
        }))}
        value={String(minutes)}
        onChange={(key) => {
          setDone(false);
          setMinutes(Number(key));
          // Emptied so that the field does not go on showing a typed cycle once a preset has
          // replaced it.
          setTyped('');
        }}
      />
      <TextField
        label={t('automationCycleCustomLabel')}
        placeholder={t('automationCycleCustomPlaceholder')}
        inputMode="numeric"
        value={typed}
        onChangeText={(text) => {
          setDone(false);
          const digits = typedMinutes(text);
          setTyped(digits);
          setMinutes(Number(digits));
        }}
        error={typed && minutes && !isCycle(minutes) ? t('automationCycleRangeHint', range) : null}
      />
      <TextField
        label={t('automationNameLabel')}
        placeholder={t('automationNamePlaceholder')}
        maxLength={NAME_MAX}
        value={name}
        onChangeText={(text) => {
          setDone(false);
          setName(text);
        }}
      />
      <Button
        icon="repeat"
        title={t('automationSave')}
        busy={busy}
        disabled={!isSendable(broadcast) || name.trim().length < 2 || !isCycle(minutes)}
        onPress={() => run()}
      />
    </Section>
  );
}
