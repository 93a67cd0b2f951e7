import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '#/ui/Button';
import { ConfirmSheet } from '#/ui/ConfirmSheet';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { Pill } from '../kit/dashboard-kit';
import { Section } from '../kit/Section';
import { useConfirmed } from '../kit/use-confirmed';
import { applyDecision, daysOf, liftSanction, RATIONALE_MAX, typedDays } from './decisions';
import { changeEntity, type Entity } from './entities';

export function SuspendSection({ entity }: { entity: Entity }) {
  const { t } = useTranslation(['admin', 'common']);
  const [rationale, setRationale] = useState('');
  const [days, setDays] = useState('');
  const typed = () => daysOf(days, t('moderationCase.suspendDurationRequired'));
  const { ask, error, question } = useConfirmed(
    () =>
      changeEntity(entity, () => applyDecision(entity, 'SUSPEND', { days: typed(), rationale })),
    typed,
  );
  return (
    <Section title={t('moderationCase.actions.suspend')} error={error}>
      <TextField
        hideLabel
        label={t('entityDetail.suspendRationalePlaceholder')}
        placeholder={t('entityDetail.suspendRationalePlaceholder')}
        multiline
        numberOfLines={3}
        maxLength={RATIONALE_MAX}
        value={rationale}
        onChangeText={setRationale}
      />
      <TextField
        hideLabel
        label={t('moderationCase.suspendDurationPlaceholder')}
        placeholder={t('moderationCase.suspendDurationPlaceholder')}
        inputMode="numeric"
        value={days}
        onChangeText={(text) => setDays(typedDays(text))}
      />
      <Button kind="danger" title={t('moderationCase.actions.suspend')} onPress={ask} />
      <ConfirmSheet
        {...question}
        danger
        message={t('entityDetail.confirmSuspend', { days })}
        confirmLabel={t('common:confirm')}
      >
        {rationale.trim() && (
          <Txt size="sm" color="textSecondary">
            {t('entityDetail.confirmSuspendRationale', { rationale: rationale.trim() })}
          </Txt>
        )}
      </ConfirmSheet>
    </Section>
  );
}

export function LiftSection({ entity, sanctionId }: { entity: Entity; sanctionId?: string }) {
  const { t } = useTranslation(['admin', 'common']);
  const { ask, error, question } = useConfirmed(() =>
    changeEntity(entity, async () => sanctionId && liftSanction(sanctionId)),
  );
  return (
    <Section title={t('moderationCase.actions.suspend')} error={error}>
      <View style={{ alignItems: 'flex-start' }}>
        <Pill tone="danger" label={t('entityDetail.alreadySuspended')} />
      </View>
      {sanctionId && <Button title={t('entityDetail.liftSuspension')} onPress={ask} />}
      <ConfirmSheet
        {...question}
        message={t('entityDetail.confirmLift')}
        confirmLabel={t('common:confirm')}
      />
    </Section>
  );
}
