import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ForActor } from '#/core/ForActor';
import { ScanCaptureScreen } from '#/features/scanner/capture/ScanCaptureScreen';
import type { ScanRequest } from '#/features/scanner/requests';
import { lookUpSkin } from './skin-analyses';

/** Prepares the analysis of one's face, or of another zone that the address names. */
export function SkinCaptureScreen() {
  const { t } = useTranslation('scanner');
  const params = useLocalSearchParams<{ zone?: string }>();
  const zone = params.zone === 'BODY' ? 'BODY' : 'FACE';
  const analyse = async (request: ScanRequest) => {
    const id = await lookUpSkin({ ...request, zone });
    return { pathname: '/(app)/(scanner)/skin-analysis/[id]', params: { id } } as const;
  };
  return (
    <ForActor>
      {(actor) => (
        <ScanCaptureScreen
          actor={actor}
          action="SKIN_ANALYSIS"
          title={t('skinAnalysis.screenTitle')}
          runTitle={t('capture.analyzeButton')}
          steps={[
            t('skinAnalysis.progress.steps.upload'),
            t('skinAnalysis.progress.steps.analyzing'),
          ]}
          longWaitMessage={t('skinAnalysis.progress.longWait')}
          analyse={analyse}
        />
      )}
    </ForActor>
  );
}
