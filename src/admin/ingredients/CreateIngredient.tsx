import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Chip } from '#/ui/Chip';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FieldLabel } from '#/ui/FieldLabel';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { Card, SectionHeader } from '../kit/dashboard-kit';
import { IngredientFields, ReasonField } from './IngredientFields';
import { type RiskLevel, readIngredient, readReason } from './ingredient-form';
import { createIngredient } from './ingredients';

const LEVELS: readonly (RiskLevel | null)[] = [null, 'RED', 'ORANGE'];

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
  const [texts, setTexts] = useState({ inciName: name, commonNames: '', description: '' });
  const [level, setLevel] = useState<RiskLevel | null>(null);
  const [reason, setReason] = useState('');
  const create = useAction(async () => {
    const entry = readIngredient(texts);
    const risk = level && { level, reason: readReason(reason) };
    onDone(t('createSuccess', { count: await createIngredient(name, entry, risk) }));
  });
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
      <IngredientFields texts={texts} onChange={setTexts} />
      <View>
        <FieldLabel>{t('createSection.riskLevelLabel')}</FieldLabel>
        <View style={styles.levels}>
          {LEVELS.map((each) => (
            <Chip
              key={each}
              label={t(`createSection.riskLevel.${each ?? 'NEUTRAL'}`)}
              selected={each === level}
              onPress={() => setLevel(each)}
            />
          ))}
        </View>
      </View>
      {level && <ReasonField value={reason} onChange={setReason} />}
      <ErrorTooltip message={create.error} />
      <Button
        title={t('createSection.confirmButton')}
        busy={create.busy}
        onPress={create.run}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.md },
  levels: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
});
