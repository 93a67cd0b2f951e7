/*
 * Shows the result of a product check, either one's own scan, read by the id in the route, or one
 * that was shared. Both screens leave the loading to a common scan screen and fill
 * AuthenticityResultBody through a render function. One's own scan has the assistant in the midst
 * of the report and may be followed by shops; a shared one has the assistant after the report.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import type { Decision, VerificationReport } from '../report';
import { OwnScanScreen, SharedScanScreen } from '../result/scan-screens';
import { AuthenticityResultBody } from './AuthenticityResult';
import { authenticityScanQuery } from './authenticity-scans';
import { ShopSuggestions } from './ShopSuggestions';

export function AuthenticityResultScreen() {
  const { t } = useTranslation('scanner');
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <OwnScanScreen
      action="PRODUCT_AUTHENTICITY"
      query={useQuery(authenticityScanQuery(id))}
      title={t('authenticity.screenTitle')}
      askTitle={t('assistant.askCardProduct')}
    >
      {(scan, assistant, share) => (
        <>
          <AuthenticityResultBody result={scan} assistant={assistant}>
            {share}
          </AuthenticityResultBody>
          {scan.decision === 'AUTHENTIC' && (
            <ShopSuggestions scanId={scan.id} report={scan.report} />
          )}
        </>
      )}
    </OwnScanScreen>
  );
}

export function SharedAuthenticityScreen() {
  const { t } = useTranslation('scanner');
  return (
    <SharedScanScreen action="PRODUCT_AUTHENTICITY" title={t('proSpace.sharedProductTitle')}>
      {(shared, assistant) => {
        // The shared fields are renamed to the shape that the body expects. Where no tier was
        // shared, the report decides: with one the tier is N1 and the report is shown, without one
        // it is N0 and the verdict card turns to the template text.
        const report = shared.report as unknown as VerificationReport | null;
        return (
          <AuthenticityResultBody
            result={{
              decision: shared.decision as Decision,
              confidence: shared.confidence,
              template_code: shared.templateCode,
              verification_tier: shared.verificationTier ?? (report ? 'N1' : 'N0'),
              report,
            }}
          >
            {assistant}
          </AuthenticityResultBody>
        );
      }}
    </SharedScanScreen>
  );
}
