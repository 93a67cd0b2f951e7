import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { InlineMarkdownText } from '#/features/assistant/markdown/InlineMarkdownText';
import { SectionCard } from '#/features/scanner/result/SectionCard';
import { NumberedItem } from '#/ui/list-items';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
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
              {frequency && <Tag small icon="time-outline" text={frequency} />}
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

const styles = StyleSheet.create({
  steps: { gap: 12 },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  reason: { marginTop: spacing.xs },
});
