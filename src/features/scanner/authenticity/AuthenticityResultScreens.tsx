import { useQuery } from '@tanstack/react-query';
import { Redirect, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { actorPageId, useActiveActor } from '#/core/actor';
import { AssistantAskButton } from '#/features/assistant/components/AssistantAskButton';
import { Loaded } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { ErrorState } from '#/ui/states';
import { scanPhotosQuery } from '../history/scan-history';
import type { Decision, VerificationReport } from '../report';
import { leaveResult, ScanResultScreen } from '../result/ScanResultScreen';
import { ScanShareCard } from '../result/ScanShareCard';
import { type SharedScanResult, sharedPhotosQuery, useSharedScan } from '../shared-scan';
import { AuthenticityResultBody } from './AuthenticityResult';
import { authenticityScanQuery, type OwnScan } from './authenticity-scans';
import { ShopSuggestions } from './ShopSuggestions';

const ACTION = 'PRODUCT_AUTHENTICITY';

/** One's own scan of a product. */
export function AuthenticityResultScreen() {
  const { t } = useTranslation(['scanner', 'common']);
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(authenticityScanQuery(id));
  if (query.data) return <OwnResult key={id} scan={query.data} />;
  return (
    <Screen title={t('authenticity.screenTitle')} onBack={() => leaveResult()}>
      <Loaded query={query}>{() => <ErrorState message={t('common:error.generic')} />}</Loaded>
    </Screen>
  );
}

function OwnResult({ scan }: { scan: OwnScan }) {
  const { t } = useTranslation('scanner');
  const pageId = actorPageId(useActiveActor());
  const { data: urls = {} } = useQuery(scanPhotosQuery(scan.photos));
  return (
    <ScanResultScreen
      action={ACTION}
      scanId={scan.id}
      title={t('authenticity.screenTitle')}
      photos={scan.photos.flatMap((path) => urls[path] ?? [])}
    >
      <AuthenticityResultBody
        result={scan}
        assistant={
          <AssistantAskButton
            contextKind={ACTION}
            contextId={scan.id}
            pageId={pageId}
            title={t('assistant.askCardProduct')}
          />
        }
      >
        {scan.decision !== 'INSUFFICIENT' && <ScanShareCard action={ACTION} scanId={scan.id} />}
      </AuthenticityResultBody>
      {scan.decision === 'AUTHENTIC' && <ShopSuggestions scanId={scan.id} />}
    </ScanResultScreen>
  );
}

/** A scan of somebody else's that was opened by its code. */
export function SharedAuthenticityScreen() {
  const shared = useSharedScan(ACTION);
  return shared ? (
    <SharedResult key={shared.shareId} shared={shared} />
  ) : (
    <Redirect href="/(app)/(scanner)/hub" />
  );
}

function SharedResult({ shared }: { shared: SharedScanResult }) {
  const { t } = useTranslation('scanner');
  const { data: photos = [] } = useQuery({
    ...sharedPhotosQuery(shared),
    enabled: shared.photosIncluded,
  });
  const report = shared.report as unknown as VerificationReport | null;
  return (
    <ScanResultScreen
      action={ACTION}
      shared={shared}
      title={t('proSpace.sharedProductTitle')}
      photos={photos}
    >
      <AuthenticityResultBody
        result={{
          decision: shared.decision as Decision,
          confidence: shared.confidence,
          template_code: shared.templateCode,
          verification_tier: shared.verificationTier ?? (report ? 'N1' : 'N0'),
          report,
        }}
      >
        {shared.aiChatAllowed && (
          <AssistantAskButton
            contextKind="SHARE"
            contextId={shared.shareId}
            pageId={shared.viewerPageId}
          />
        )}
      </AuthenticityResultBody>
    </ScanResultScreen>
  );
}
