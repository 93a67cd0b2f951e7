import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { InlineMarkdownText } from '#/features/assistant/markdown/InlineMarkdownText';
import { SectionCard, SignedRow } from '#/features/scanner/result/SectionCard';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { capitalise, type NormalizedSkinReport } from '../report';

/** What kind of skin it is, and what stands out. */
export function DiagnosisSection({ report }: { report: NormalizedSkinReport }) {
  const { t } = useTranslation('scanner');
  const { skinType, observedZone, apparentAge, ageAdaptation, keyConcerns } = report;
  if (!skinType) return null;
  const title = t('skinAnalysis.sections.skinType');
  if (!observedZone && !apparentAge && !ageAdaptation && keyConcerns.length === 0) {
    return (
      <SectionCard icon="body-outline" title={title}>
        <InlineMarkdownText text={skinType} />
      </SectionCard>
    );
  }
  return (
    <SectionCard icon="body-outline" title={t('skinAnalysis.sections.diagnosis')}>
      <View>
        <Label text={title} />
        <InlineMarkdownText size="lg" weight="semibold" text={skinType} />
      </View>
      {(observedZone || apparentAge) && (
        <View style={styles.chips}>
          {observedZone && <Tag tone="neutral" icon="location-outline" text={observedZone} />}
          {apparentAge && (
            <Tag
              tone="neutral"
              icon="person-outline"
              text={t('skinAnalysis.apparentAgeLabel', {
                age: t(`skinAnalysis.apparentAge.${apparentAge}`),
              })}
            />
          )}
        </View>
      )}
      {keyConcerns.length > 0 && (
        <View style={styles.concerns}>
          <Label text={t('skinAnalysis.sections.keyConcerns')} />
          <View style={styles.chips}>
            {keyConcerns.map((concern, index) => (
              <Tag key={index} text={capitalise(concern)} />
            ))}
          </View>
        </View>
      )}
      {ageAdaptation && (
        <SignedRow icon="sparkles-outline" color="primary">
          <InlineMarkdownText size="sm" text={ageAdaptation} style={styles.italic} />
        </SignedRow>
      )}
    </SectionCard>
  );
}

function Label({ text }: { text: string }) {
  return (
    <Txt size="xs" weight="semibold" color="textSecondary" style={styles.label}>
      {text}
    </Txt>
  );
}

const styles = StyleSheet.create({
  label: { textTransform: 'uppercase' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  concerns: { gap: spacing.xs },
  italic: { fontStyle: 'italic' },
});
