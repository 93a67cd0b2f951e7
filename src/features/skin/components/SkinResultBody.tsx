/*
 * Shows the outcome of one skin analysis, from the photo count down to the medical disclaimer.
 * SkinResultBody normalises the stored report once, then lets the decision and that report choose
 * the middle part: a reason for insufficient photos, four plain fields, the detailed sections, or
 * the last two together. PlainFields gets the raw result because the normalised report has no
 * members for those four fields. The note for the dermatologist and the assistant need a stored
 * report, while the verdict, the children and the disclaimer appear in every case.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { isPlainObject } from '#/core/ai-answer';
import { reportText } from '#/features/scanner/result/catalog-text';
import { SectionCard } from '#/features/scanner/result/SectionCard';
import { Appear } from '#/ui/Appear';
import { Card } from '#/ui/Card';
import { CopyButton } from '#/ui/CopyButton';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { normalizeSkinReport, type SkinPhotoCoverage } from '../report';
import { SkinReportSections } from './SkinReportSections';

interface SkinResult {
  /**
   * Becomes part of a translation key when template texts are shown, so it must match a branch of
   * the templates as it is spelt.
   */
  zone: string;
  decision: string;
  /**
   * A share between 0 and 1, shown as a whole percentage: 0.876 reads 88.
   */
  confidence: number;
  /**
   * Of this code only the piece after the first underscore is used: 'A_B_C' counts as 'B'.
   */
  template_code: string | null;
  /**
   * Null means that no report was stored, and the template texts are shown instead. Anything else
   * is unknown JSON and must be narrowed before use.
   */
  report: unknown;
}

/** The report of a skin analysis, one's own or shared. */
export function SkinResultBody({
  result,
  isShared = false,
  assistant,
  children,
}: {
  result: SkinResult;
  isShared?: boolean;
  /** The way to the assistant, after a report. */
  assistant?: ReactNode;
  /** What follows the result. */
  children?: ReactNode;
}) {
  const { t } = useTranslation('scanner');
  // Null or malformed input gives an empty report here instead of an error, so the members below
  // can be read without a check. A null report thus has isDetailed false, which leads to
  // PlainFields.
  const report = normalizeSkinReport(result.report);
  const isInsufficient = result.decision === 'INSUFFICIENT';
  // Tests the raw value, because the normalised report is an object even when nothing was stored.
  // An older report without a skin type is reported but not detailed, so it shows PlainFields and,
  // below them, the sections that hold its routines.
  const isReported = !isInsufficient && result.report !== null;
  return (
    <>
      {report.photoCoverage && <PhotoCoverage {...report.photoCoverage} />}
      <Appear duration={420} rise={14} style={styles.body}>
        <Verdict result={result} isShared={isShared} />
        {isInsufficient && (
          <Card>
            <Txt>{report.insufficientReason ?? t('skinAnalysis.insufficientMessage')}</Txt>
          </Card>
        )}
        {!isInsufficient && !report.isDetailed && <PlainFields result={result} />}
        {isReported && <SkinReportSections report={report} />}
        {isReported && assistant}
        {isReported && report.dermatologistMessage && (
          <DermatologistNote message={report.dermatologistMessage} isShared={isShared} />
        )}
        {children}
        <MedicalDisclaimer />
      </Appear>
    </>
  );
}

/**
 * The numbers come from normalizeSkinReport, which keeps described between 0 and sent. Passing
 * sent as count lets i18next choose the singular or plural form by the photos sent, not by those
 * described.
 */
function PhotoCoverage({ sent, described }: SkinPhotoCoverage) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  return (
    <View style={styles.coverage}>
      <Icon name="images-outline" size={iconSize.sm} color={colors.textSecondary} />
      <Txt size="sm" color="textSecondary">
        {t('skinAnalysis.photoCoverage', { described, count: sent })}
      </Txt>
    </View>
  );
}

/**
 * Uses the shared title only when the analysis succeeded; a shared result without an analysis has
 * the same title as one's own.
 */
function Verdict({ result, isShared }: { result: SkinResult; isShared: boolean }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const isAnalyzed = result.decision === 'ANALYZED';
  // Kept as a colour name for looking up the theme. The badge appends 1F to the value found, which
  // gives about 12% opacity only if the theme writes its colours as six-digit hex.
  const color = isAnalyzed ? 'success' : 'textSecondary';
  return (
    <Card style={styles.verdict}>
      <View style={[styles.badge, { backgroundColor: `${colors[color]}1F` }]}>
        <Icon
          name={isAnalyzed ? 'checkmark-circle' : 'help-circle'}
          size={32}
          color={colors[color]}
        />
      </View>
      <View style={styles.fill}>
        <Txt heading={2} size="lg" weight="bold">
          {isShared && isAnalyzed
            ? t('proSpace.resultTitle')
            : t(`skinAnalysis.resultTitle.${isAnalyzed ? 'ANALYZED' : 'INSUFFICIENT'}`)}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {t('skinAnalysis.confidenceLabel', { percent: Math.round(result.confidence * 100) })}
        </Txt>
      </View>
    </Card>
  );
}

/**
 * Each name is at once a member of the stored report, the end of a template key and the key of a
 * label, so renaming one touches all three. The order is the order on screen.
 */
const FIELDS = ['hydration', 'texture', 'mainConcern', 'advice'] as const;

/** The four observations of an older report, or of the template that stands in for one. */
function PlainFields({ result }: { result: SkinResult }) {
  const { t } = useTranslation('scanner');
  const { report, zone, template_code } = result;
  // With zone 'face' and code 'FACE_DRY' this gives 'skinAnalysis.templates.face.DRY', to which
  // each field name is added.
  const template = `skinAnalysis.templates.${zone}.${template_code?.split('_')[1]}`;
  // The source is chosen for the report as a whole: once it is an object, a field it lacks is
  // dropped and not filled from the template. The filter also removes values that aren't strings,
  // since nothing has checked the raw report before.
  const rows = FIELDS.map((field) => ({
    field,
    text: isPlainObject(report) ? report[field] : reportText(`${template}.${field}`),
  })).filter(({ text }) => typeof text === 'string' && text !== '');
  // Without this an empty card would stand between the verdict and what follows.
  if (rows.length === 0) return null;
  return (
    <Card style={styles.fields}>
      {rows.map(({ field, text }) => (
        <View key={field}>
          <Txt size="xs" weight="semibold" color="textSecondary" style={styles.label}>
            {t(`skinAnalysis.fields.${field}`)}
          </Txt>
          <Txt>{String(text)}</Txt>
        </View>
      ))}
    </Card>
  );
}

/**
 * The message is shown and copied as it stands, which works because normalizeSkinReport has
 * already taken the bold and code marks out of it. Only the title and the introduction change for
 * a shared result; the button's texts are the same for both.
 */
function DermatologistNote({ message, isShared }: { message: string; isShared: boolean }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const own = 'skinAnalysis.sections.dermatologistNote';
  return (
    <SectionCard
      icon="medkit-outline"
      title={t(isShared ? 'proSpace.dermNoteTitle' : `${own}.title`)}
    >
      <Txt size="sm" color="textSecondary">
        {t(isShared ? 'proSpace.dermNoteIntro' : `${own}.intro`)}
      </Txt>
      <View style={[styles.message, { backgroundColor: colors.background }]}>
        <Txt selectable size="sm">
          {message}
        </Txt>
      </View>
      <CopyButton text={message} title={t(`${own}.copyButton`)} copiedTitle={t(`${own}.copied`)} />
    </SectionCard>
  );
}

function MedicalDisclaimer() {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  return (
    <View style={styles.disclaimer}>
      <Icon name="information-circle-outline" size={iconSize.sm} color={colors.textSecondary} />
      <Txt size="xs" color="textSecondary" style={styles.shrink}>
        {t('disclaimers.medical')}
      </Txt>
    </View>
  );
}

/**
 * In the rows, fill gives the text the width left beside the badge, and shrink lets the disclaimer
 * wrap instead of running past the edge.
 */
const styles = StyleSheet.create({
  body: { gap: spacing.md },
  coverage: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  verdict: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  badge: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  fill: { flex: 1 },
  fields: { gap: 12 },
  label: { textTransform: 'uppercase' },
  message: { padding: 12, borderRadius: radius.md },
  disclaimer: { flexDirection: 'row', justifyContent: 'center', gap: spacing.xs },
  shrink: { flexShrink: 1 },
});
