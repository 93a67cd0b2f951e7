/*
 * Turns a report into cards: advice for checking by hand, the checks, the inconsistencies and, as
 * a separate export, what was read on the packaging. The parts are separate because
 * AuthenticityResultBody places the assistant between them. Report texts go through reportText or
 * LabelledText before they are shown, and the optional cards return null when they would be empty,
 * so that no title stands alone.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { BulletItem, NumberedItem } from '#/ui/list-items';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import {
  type AuthenticityCheck,
  type Decision,
  EXTRACTED_FIELDS,
  type ExtractedProductInfo,
  type VerificationReport,
} from '../report';
import { reportText } from '../result/catalog-text';
import { SectionCard, SignedRow } from '../result/SectionCard';
import { LabelledText } from './AnalysisSections';
import { CheckRow } from './CheckRow';
import { FIELD_ICONS } from './marks';
import { softenAllergenCheck } from './report-rules';

/** What was checked, and what its result asks of the person. */
export function ReportSections({
  report,
  decision,
}: {
  report: VerificationReport;
  decision: Decision;
}) {
  const { t } = useTranslation('scanner');
  return (
    <>
      <Advice steps={report.physicalCheckAdvice ?? []} />
      <SectionCard title={t('authenticity.checksTitle')}>
        <View>
          {shownChecks(report.checks).map((check) => (
            <CheckRow key={check.source} check={check} />
          ))}
        </View>
      </SectionCard>
      <Inconsistencies keys={report.inconsistencies ?? []} decision={decision} />
      {report.showArtisanalDisclaimer && (
        <ErrorTooltip variant="hint" message={t('authenticity.artisanalDisclaimer')} />
      )}
    </>
  );
}

/** Several checks may have come to nothing for the same reason: it is given once. */
function shownChecks(checks: AuthenticityCheck[]): AuthenticityCheck[] {
  // Holds the texts of the checks passed so far in this one call. The filter depends on it, and so
  // on the order of the checks: the first with a given text stays.
  const said = new Set<string>();
  // Softening comes before the filter, so repeats are judged by the text that will really be
  // shown.
  return checks.map(softenAllergenCheck).filter(({ source, status, detail }) => {
    // Left out before its text is noted, so it can't cause another check to be dropped as a
    // repeat.
    if (source === 'OFFICIAL_REFERENCE') return false;
    const text = reportText(detail);
    // Only checks that don't apply can be dropped. Of three with that status and the same text one
    // remains, while a PASS with this text stays wherever it comes. Its text is noted as well, so
    // a check that doesn't apply and says the same later is dropped.
    const isRepeated = status === 'NOT_APPLICABLE' && said.has(text);
    said.add(text);
    return !isRepeated;
  });
}

function Advice({ steps }: { steps: string[] }) {
  const { t } = useTranslation('scanner');
  // The report may have no advice at all; ReportSections then passes an empty list.
  if (steps.length === 0) return null;
  return (
    <SectionCard icon="hand-left-outline" title={t('authenticity.physicalAdvice.title')}>
      <Txt size="sm" color="textSecondary">
        {t('authenticity.physicalAdvice.intro')}
      </Txt>
      {steps.map((step, index) => (
        <NumberedItem key={index} number={index + 1}>
          <LabelledText line={step} />
        </NumberedItem>
      ))}
    </SectionCard>
  );
}

function Inconsistencies({ keys, decision }: { keys: string[]; decision: Decision }) {
  const { t } = useTranslation('scanner');
  // Of allergens left out, and of whatever else the catalog has no words for, nothing is said.
  const texts = keys.map((key) => reportText(key)).filter(Boolean);
  // Tested after the filter: a report may have keys and still leave no text to show.
  if (texts.length === 0) return null;
  // The same findings are shown in the danger colour under SUSPICIOUS and COUNTERFEIT, and in the
  // warning colour under AUTHENTIC and INSUFFICIENT, so that they don't contradict the verdict
  // above.
  const isGrave = decision === 'SUSPICIOUS' || decision === 'COUNTERFEIT';
  return (
    <SectionCard title={t('authenticity.inconsistenciesTitle')}>
      {texts.map((text) => (
        <BulletItem key={text}>
          <Txt size="sm" color={isGrave ? 'danger' : 'warning'}>
            {text}
          </Txt>
        </BulletItem>
      ))}
    </SectionCard>
  );
}

/** What was read on the packaging. */
export function ExtractedInfoSection({ info }: { info: ExtractedProductInfo }) {
  const { t } = useTranslation('scanner');
  // The order is that of EXTRACTED_FIELDS, not of the info. Fields that are null, missing or empty
  // are left out, so the fallback to an empty string below only satisfies the type.
  const rows = EXTRACTED_FIELDS.filter((field) => info[field]);
  const symbols = info.legalSymbolsObserved ?? [];
  // Legal symbols alone are enough for the card, as is a single field.
  if (rows.length === 0 && symbols.length === 0) return null;
  return (
    <SectionCard title={t('authenticity.extractedInfo.title')}>
      {rows.map((field) => (
        <SignedRow key={field} icon={FIELD_ICONS[field]} color="textSecondary">
          <Fact label={t(`authenticity.extractedInfo.${field}`)} value={info[field] ?? ''} />
        </SignedRow>
      ))}
      {symbols.length > 0 && (
        <SignedRow icon="shield-checkmark-outline" color="textSecondary">
          <Fact
            label={t('authenticity.extractedInfo.legalSymbolsTitle')}
            value={symbols.join(', ')}
          />
        </SignedRow>
      )}
    </SectionCard>
  );
}

function Fact({ label, value }: { label: string; value: string }) {
  return (
    <View style={styles.fact}>
      <Txt size="sm" color="textSecondary" style={styles.label}>
        {label}
      </Txt>
      <Txt selectable size="sm" weight="semibold" style={styles.value}>
        {value}
      </Txt>
    </View>
  );
}

/**
 * The label keeps its width up to half of the row, and the value takes the rest. A long address
 * therefore wraps on its own side and doesn't squeeze the label.
 */
const styles = StyleSheet.create({
  fact: { flexDirection: 'row', gap: spacing.md },
  label: { flexShrink: 0, maxWidth: '50%' },
  value: { flex: 1, textAlign: 'right' },
});
