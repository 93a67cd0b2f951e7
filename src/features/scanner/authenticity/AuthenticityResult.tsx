import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { Txt } from '#/ui/Txt';
import type { Decision, VerificationReport } from '../report';
import { AnalysisSections } from './AnalysisSections';
import { ExtractedInfoSection, ReportSections } from './ReportSections';
import { SearchCard } from './ShopSuggestions';
import { VerdictCard } from './VerdictCard';

export interface AuthenticityResult {
  decision: Decision;
  confidence: number;
  template_code: string | null;
  /** Only an N1 result has a detailed report. */
  verification_tier: string;
  report: VerificationReport | null;
}

/** The report of a product's scan, one's own or shared. */
export function AuthenticityResultBody({
  result,
  assistant,
  children,
}: {
  result: AuthenticityResult;
  /** The way to the assistant, in the midst of the report. */
  assistant?: ReactNode;
  /** What follows the report. */
  children?: ReactNode;
}) {
  const { t } = useTranslation('scanner');
  const { decision } = result;
  const report = result.verification_tier === 'N1' ? result.report : null;
  return (
    <>
      <VerdictCard result={result} />
      {report?.analysis && <AnalysisSections analysis={report.analysis} />}
      {report && <ReportSections report={report} decision={decision} />}
      {assistant}
      {report?.extractedInfo && <ExtractedInfoSection info={report.extractedInfo} />}
      {children}
      <Txt size="xs" color="textSecondary" center style={{ fontStyle: 'italic' }}>
        {t('authenticity.disclaimer')}
      </Txt>
      {(decision === 'SUSPICIOUS' || decision === 'INSUFFICIENT') && <SearchCard report={report} />}
    </>
  );
}
