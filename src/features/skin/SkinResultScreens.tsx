import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { OwnScanScreen, SharedScanScreen } from '#/features/scanner/result/scan-screens';
import { SkinResultBody } from './components/SkinResultBody';
import { skinAnalysisQuery } from './skin-analyses';

export function SkinResultScreen() {
  const { t } = useTranslation('scanner');
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <OwnScanScreen
      action="SKIN_ANALYSIS"
      query={useQuery(skinAnalysisQuery(id))}
      title={t('skinAnalysis.screenTitle')}
      askTitle={t('assistant.askCardSkin')}
    >
      {(analysis, assistant, share) => (
        <SkinResultBody result={analysis} assistant={assistant}>
          {share}
        </SkinResultBody>
      )}
    </OwnScanScreen>
  );
}

export function SharedSkinScreen() {
  const { t } = useTranslation('scanner');
  return (
    <SharedScanScreen action="SKIN_ANALYSIS" title={t('proSpace.sharedSkinTitle')}>
      {({ decision, confidence, report, zone = 'FACE', templateCode }, assistant) => (
        <SkinResultBody
          isShared
          result={{ decision, confidence, report, zone, template_code: templateCode }}
        >
          {assistant}
        </SkinResultBody>
      )}
    </SharedScanScreen>
  );
}
