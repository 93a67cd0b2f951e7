import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { FormError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { Chip } from '#/ui/Chip';
import { ConfirmSheet } from '#/ui/ConfirmSheet';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { Section } from '../kit/Section';
import { useConfirmed } from '../kit/use-confirmed';
import {
  applyDecision,
  RATIONALE_MAX,
  SEVERITIES,
  severityTone,
  type WarningSeverity,
} from './decisions';
import type { Entity } from './entities';

export function WarnSection({ entity }: { entity: Entity }) {
  const { t } = useTranslation(['admin', 'common']);
  const [severity, setSeverity] = useState<WarningSeverity>();
  const [rationale, setRationale] = useState('');
  const [isSent, setSent] = useState(false);
  const { ask, error, question } = useConfirmed(
    async () => {
      await applyDecision(entity, 'WARN', { severity, rationale });
      setRationale('');
      setSeverity(undefined);
      setSent(true);
    },
    () => {
      if (!severity) throw new FormError(t('entityDetail.warnSeverityRequired'));
      if (!rationale.trim()) throw new FormError(t('entityDetail.warnRationaleRequired'));
      setSent(false);
    },
  );
  return (
    <Section
      title={t('entityDetail.warnTitle')}
      error={error}
      done={isSent ? t('entityDetail.warnSent') : null}
    >
      <SeverityChips value={severity} onChange={setSeverity} />
      <TextField
        hideLabel
        label={t('entityDetail.warnRationalePlaceholder')}
        placeholder={t('entityDetail.warnRationalePlaceholder')}
        multiline
        numberOfLines={3}
        maxLength={RATIONALE_MAX}
        value={rationale}
        onChangeText={setRationale}
      />
      <Button kind="secondary" title={t('entityDetail.sendWarning')} onPress={ask} />
      <ConfirmSheet
        {...question}
        message={t('entityDetail.confirmWarn', {
          severity: severity && t(`entityDetail.severity.${severity}`),
        })}
        confirmLabel={t('common:confirm')}
      >
        <Txt size="sm" color="textSecondary" style={styles.quote}>
          {rationale.trim()}
        </Txt>
      </ConfirmSheet>
    </Section>
  );
}

/** How grave a warning is, each in its colour. */
export function SeverityChips({
  value,
  disabled,
  onChange,
}: {
  value: WarningSeverity | undefined;
  disabled?: boolean;
  onChange: (severity: WarningSeverity) => void;
}) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  return (
    <View style={styles.chips}>
      {SEVERITIES.map((severity) => (
        <Chip
          key={severity}
          quiet
          label={t(`entityDetail.severity.${severity}`)}
          fill={colors[severityTone[severity]]}
          selected={severity === value}
          disabled={disabled}
          onPress={() => onChange(severity)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  quote: { fontStyle: 'italic' },
});
