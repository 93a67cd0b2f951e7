import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { InlineMarkdownText } from '#/features/assistant/markdown/InlineMarkdownText';
import { SectionCard, SignedRow } from '#/features/scanner/result/SectionCard';
import { Icon, type IconName } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { capitalise, type NormalizedSkinReport } from '../report';

/** What kind of skin it is, and what stands out. */
export function DiagnosisSection({ report }: { report: NormalizedSkinReport }) {
  const colors = useColors();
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
          {observedZone && <MetaChip icon="location-outline" text={observedZone} />}
          {apparentAge && (
            <MetaChip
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
              <View key={index} style={[styles.chip, { backgroundColor: colors.primaryTint }]}>
                <Txt size="sm" weight="semibold" color="primary">
                  {capitalise(concern)}
                </Txt>
              </View>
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

function MetaChip({ icon, text }: { icon: IconName; text: string }) {
  const colors = useColors();
  return (
    <View style={[styles.chip, { backgroundColor: colors.background }]}>
      <Icon name={icon} size={iconSize.sm} color={colors.textSecondary} />
      <Txt size="sm" color="textSecondary" style={styles.shrink}>
        {text}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  label: { textTransform: 'uppercase' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: radius.lg,
  },
  shrink: { flexShrink: 1 },
  concerns: { gap: spacing.xs },
  italic: { fontStyle: 'italic' },
});
