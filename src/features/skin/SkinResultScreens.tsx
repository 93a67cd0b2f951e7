import { useQuery } from '@tanstack/react-query';
import { Redirect, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { actorPageId, useActiveActor } from '#/core/actor';
import { AssistantAskButton } from '#/features/assistant/components/AssistantAskButton';
import { scanPhotosQuery } from '#/features/scanner/history/scan-history';
import { leaveResult, ScanResultScreen } from '#/features/scanner/result/ScanResultScreen';
import { ScanShareCard } from '#/features/scanner/result/ScanShareCard';
import {
  type SharedScanResult,
  sharedPhotosQuery,
  useSharedScan,
} from '#/features/scanner/shared-scan';
import { Loaded } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { ErrorState } from '#/ui/states';
import { SkinResultBody } from './components/SkinResultBody';
import { type OwnAnalysis, skinAnalysisQuery } from './skin-analyses';

const ACTION = 'SKIN_ANALYSIS';

/** One's own analysis. */
export function SkinResultScreen() {
  const { t } = useTranslation(['scanner', 'common']);
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(skinAnalysisQuery(id));
  if (query.data) return <OwnResult key={id} analysis={query.data} />;
  return (
    <Screen title={t('skinAnalysis.screenTitle')} onBack={() => leaveResult()}>
      <Loaded query={query}>{() => <ErrorState message={t('common:error.generic')} />}</Loaded>
    </Screen>
  );
}

function OwnResult({ analysis }: { analysis: OwnAnalysis }) {
  const { t } = useTranslation('scanner');
  const pageId = actorPageId(useActiveActor());
  const { data: urls = {} } = useQuery(scanPhotosQuery(analysis.photos));
  return (
    <ScanResultScreen
      action={ACTION}
      scanId={analysis.id}
      title={t('skinAnalysis.screenTitle')}
      photos={analysis.photos.flatMap((path) => urls[path] ?? [])}
    >
      <SkinResultBody
        result={analysis}
        assistant={
          <AssistantAskButton
            contextKind={ACTION}
            contextId={analysis.id}
            pageId={pageId}
            title={t('assistant.askCardSkin')}
          />
        }
      >
        {analysis.decision !== 'INSUFFICIENT' && (
          <ScanShareCard action={ACTION} scanId={analysis.id} />
        )}
      </SkinResultBody>
    </ScanResultScreen>
  );
}

/** Somebody else's analysis that was opened by its code. */
export function SharedSkinScreen() {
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
  const { decision, confidence, report, zone = 'FACE', templateCode: template_code } = shared;
  return (
    <ScanResultScreen
      action={ACTION}
      shared={shared}
      title={t('proSpace.sharedSkinTitle')}
      photos={photos}
    >
      <SkinResultBody isShared result={{ decision, confidence, report, zone, template_code }}>
        {shared.aiChatAllowed && (
          <AssistantAskButton
            contextKind="SHARE"
            contextId={shared.shareId}
            pageId={shared.viewerPageId}
          />
        )}
      </SkinResultBody>
    </ScanResultScreen>
  );
}
