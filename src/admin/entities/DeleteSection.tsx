import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '#/ui/Button';
import { ConfirmDeleteSheet } from '#/ui/ConfirmDeleteSheet';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { Pill } from '../kit/dashboard-kit';
import { Section } from '../kit/Section';
import { useConfirmed } from '../kit/use-confirmed';
import { applyDecision, RATIONALE_MAX } from './decisions';
import { changeEntity, type Entity } from './entities';

export function DeleteSection({
  entity,
  name,
  isDeleted,
}: {
  entity: Entity;
  name: string;
  isDeleted: boolean;
}) {
  const { t } = useTranslation('admin');
  const [rationale, setRationale] = useState('');
  const { ask, error, question } = useConfirmed(() =>
    changeEntity(entity, () => applyDecision(entity, 'DELETE', { rationale })),
  );
  if (isDeleted) {
    return (
      <Section title={t('entityDetail.deleteTitle')}>
        <View style={{ alignItems: 'flex-start' }}>
          <Pill tone="danger" label={t('entityDetail.alreadyDeleted')} />
        </View>
      </Section>
    );
  }
  return (
    <Section title={t('entityDetail.deleteTitle')} error={error}>
      <Txt size="sm" color="danger">
        {t('entityDetail.deleteHint')}
      </Txt>
      <TextField
        hideLabel
        label={t('entityDetail.deleteRationalePlaceholder')}
        placeholder={t('entityDetail.deleteRationalePlaceholder')}
        multiline
        numberOfLines={3}
        maxLength={RATIONALE_MAX}
        value={rationale}
        onChangeText={setRationale}
      />
      <Button kind="danger" title={t('entityDetail.deleteButton')} onPress={ask} />
      <ConfirmDeleteSheet {...question} message={t('entityDetail.confirmDelete', { name })} />
    </Section>
  );
}
