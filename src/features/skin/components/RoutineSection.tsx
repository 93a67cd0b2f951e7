import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { InlineMarkdownText } from '#/features/assistant/markdown/InlineMarkdownText';
import { SectionCard } from '#/features/scanner/result/SectionCard';
import { Icon } from '#/ui/Icon';
import { NumberedItem } from '#/ui/list-items';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { NormalizedSkinReport } from '../report';
import type { SkinRoutineStep } from '../report-readers';
import { MomentTitle } from './MomentTitle';

/** What to do in the morning and in the evening, step by step. */
export function RoutineSection({ report }: { report: NormalizedSkinReport }) {
  const { t } = useTranslation('scanner');
  const { morningRoutine, eveningRoutine } = report;
  if (morningRoutine.length + eveningRoutine.length === 0) return null;
  return (
    <SectionCard icon="calendar-outline" title={t('skinAnalysis.sections.routine')}>
      <Steps moment="MORNING" steps={morningRoutine} />
      <Steps moment="EVENING" steps={eveningRoutine} />
    </SectionCard>
  );
}

function Steps({ moment, steps }: { moment: 'MORNING' | 'EVENING'; steps: SkinRoutineStep[] }) {
  const { t } = useTranslation('scanner');
  if (steps.length === 0) return null;
  return (
    <View style={styles.steps}>
      <MomentTitle moment={moment} />
      {steps.map(({ step, instruction, reason, frequency }, index) => (
        <NumberedItem key={index} number={index + 1}>
          {step && (
            <View style={styles.heading}>
              <Txt weight="bold">{step}</Txt>
              {frequency && <Frequency text={frequency} />}
            </View>
          )}
          <InlineMarkdownText size="sm" text={instruction} />
          {reason && (
            <InlineMarkdownText
              size="xs"
              color="textSecondary"
              prefix={t('skinAnalysis.routineWhy')}
              text={reason}
              style={styles.reason}
            />
          )}
        </NumberedItem>
      ))}
    </View>
  );
}

function Frequency({ text }: { text: string }) {
  const colors = useColors();
  return (
    <View style={[styles.frequency, { backgroundColor: colors.primaryTint }]}>
      <Icon name="time-outline" size={iconSize.sm} color={colors.primary} />
      <Txt size="xs" color="primary" style={styles.shrink}>
        {text}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  steps: { gap: 12 },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  reason: { marginTop: spacing.xs },
  frequency: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 2,
    borderRadius: radius.lg,
  },
  shrink: { flexShrink: 1 },
});
