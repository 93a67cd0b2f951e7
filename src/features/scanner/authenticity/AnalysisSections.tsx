import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { InlineMarkdownText } from '#/features/assistant/markdown/InlineMarkdownText';
import { BulletItem } from '#/ui/list-items';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import type { AuthenticityAnalysis, AuthenticityRedFlag } from '../report';
import { SectionCard, SignedRow } from '../result/SectionCard';
import { SEVERITY_MARKS } from './marks';
import { capAllergenFlags, splitLeadLabel, splitSentences } from './report-rules';

/** What was seen on the photos: what speaks against the product, and what for it. */
export function AnalysisSections({ analysis }: { analysis: AuthenticityAnalysis }) {
  return (
    <>
      <RedFlags flags={analysis.redFlags} />
      <Summary {...analysis} />
      <PositiveSignals {...analysis} />
    </>
  );
}

function RedFlags({ flags }: { flags: AuthenticityRedFlag[] }) {
  const { t } = useTranslation('scanner');
  if (flags.length === 0) return null;
  const gravestFirst = capAllergenFlags(flags).sort(
    (a, b) => SEVERITY_MARKS[a.severity].rank - SEVERITY_MARKS[b.severity].rank,
  );
  return (
    <SectionCard
      icon="alert-circle-outline"
      color="danger"
      title={t('authenticity.analysis.redFlagsTitle')}
    >
      {gravestFirst.map(({ severity, issue, evidence, location }, index) => {
        const { icon, color } = SEVERITY_MARKS[severity];
        return (
          <SignedRow key={index} icon={icon} color={color}>
            <Txt size="sm" weight="semibold" color={color}>
              {t(`authenticity.analysis.severity.${severity}`)}
            </Txt>
            <Txt size="sm" weight="medium">
              {issue}
            </Txt>
            <Txt size="sm" color="textSecondary" style={styles.italic}>
              {evidence}
            </Txt>
            {location && (
              <Txt size="xs" color="textSecondary">
                {t('authenticity.analysis.location', { location })}
              </Txt>
            )}
          </SignedRow>
        );
      })}
    </SectionCard>
  );
}

function Summary({
  evidenceSummary,
  photoCoverage,
}: Pick<AuthenticityAnalysis, 'evidenceSummary' | 'photoCoverage'>) {
  const { t } = useTranslation('scanner');
  const { sent = 0, described = 0 } = photoCoverage ?? {};
  if (!evidenceSummary && sent === 0) return null;
  return (
    <SectionCard icon="eye-outline" title={t('authenticity.analysis.summaryTitle')}>
      {splitSentences(evidenceSummary ?? '').map((sentence, index) => (
        <BulletItem key={index}>
          <InlineMarkdownText size="sm" text={sentence} />
        </BulletItem>
      ))}
      {sent > 0 && (
        <Tag
          small
          icon="images-outline"
          text={t('authenticity.analysis.photoCoverage', {
            count: sent,
            described: Math.min(described, sent),
          })}
        />
      )}
    </SectionCard>
  );
}

function PositiveSignals({
  positiveSignals,
  variantOrOldPackagingPossible,
}: Pick<AuthenticityAnalysis, 'positiveSignals' | 'variantOrOldPackagingPossible'>) {
  const { t } = useTranslation('scanner');
  const hasSignals = positiveSignals.length > 0;
  if (!hasSignals && !variantOrOldPackagingPossible) return null;
  return (
    <SectionCard
      icon="shield-checkmark-outline"
      color="success"
      title={hasSignals ? t('authenticity.analysis.positiveSignalsTitle') : undefined}
    >
      {positiveSignals.map((signal, index) => (
        <SignedRow key={index} icon="checkmark" color="success">
          <LabelledText line={signal} />
        </SignedRow>
      ))}
      {variantOrOldPackagingPossible && (
        <Txt size="sm" color="textSecondary" style={styles.italic}>
          {t('authenticity.analysis.variantNote')}
        </Txt>
      )}
    </SectionCard>
  );
}

/** A line of the report with the label that it may begin with above it. */
export function LabelledText({ line }: { line: string }) {
  const { label, text } = splitLeadLabel(line);
  return (
    <>
      {label && (
        <Txt size="sm" weight="bold">
          {label}
        </Txt>
      )}
      <InlineMarkdownText size="sm" text={text} />
    </>
  );
}

const styles = StyleSheet.create({
  italic: { fontStyle: 'italic' },
});
