/*
 * Turns a pending name into a new catalog entry, with a risk level and its reason if one applies.
 * It starts as a button and unfolds into a form whose texts are plain local state, since nothing
 * is stored yet that could change meanwhile. On success the caller gets a finished message to
 * show.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FieldLabel } from '#/ui/FieldLabel';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ChoiceChips } from '../kit/ChoiceChips';
import { SectionHeader } from '../kit/dashboard-kit';
import { IngredientFields, ReasonField } from './IngredientFields';
import { type RiskLevel, readIngredient, readReason } from './ingredient-form';
import { createIngredient } from './ingredients';

/**
 * The order of the chips, with the level that raises no flag first.
 */
const LEVELS = ['NEUTRAL', 'RED', 'ORANGE'] as const;

/** Adds a name that the catalog lacks to it; opened by a press. */
export function CreateIngredient({
  name,
  onDone,
}: {
  name: string;
  onDone: (outcome: string) => void;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'pendingIngredients' });
  const [isOpen, setOpen] = useState(false);
  // The typed name is only a first proposal for the INCI name. If staff correct it, creation still
  // passes the original name along, so that the pending entry can be found.
  const [texts, setTexts] = useState({ inciName: name, commonNames: '', description: '' });
  const [level, setLevel] = useState<RiskLevel | 'NEUTRAL'>('NEUTRAL');
  const [reason, setReason] = useState('');
  const create = useAction(async () => {
    // Both readings come before the request, so an error in either sends nothing. The reason
    // counts only with a level: one typed under RED and left behind by going back to NEUTRAL gives
    // a null risk.
    const entry = readIngredient(texts);
    const risk = level === 'NEUTRAL' ? null : { level, reason: readReason(reason) };
    onDone(t('createSuccess', { count: await createIngredient(name, entry, risk) }));
  });
  // Must stay below the hooks, which React needs in the same order on each render, open or not.
  if (!isOpen) {
    return (
      <Button
        kind="ghost"
        icon="add-circle-outline"
        title={t('createSection.toggleButton')}
        onPress={() => setOpen(true)}
      />
    );
  }
  return (
    <Card style={styles.form}>
      <SectionHeader title={t('createSection.title')} />
      <IngredientFields
        texts={texts}
        onChange={(change) => setTexts((before) => ({ ...before, ...change }))}
      />
      <View>
        <FieldLabel>{t('createSection.riskLevelLabel')}</FieldLabel>
        <ChoiceChips
          label={t('createSection.riskLevelLabel')}
          value={level}
          onChange={setLevel}
          choices={LEVELS.map((key) => ({ key, label: t(`createSection.riskLevel.${key}`) }))}
        />
      </View>
      {level !== 'NEUTRAL' && <ReasonField value={reason} onChange={setReason} />}
      <ErrorTooltip message={create.error} />
      <Button title={t('createSection.confirmButton')} busy={create.busy} onPress={create.run} />
    </Card>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.md },
});
