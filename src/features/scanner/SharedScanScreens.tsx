import { Redirect } from 'expo-router';
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';
import { useSharedScan } from './shared-scan';

export function SharedSkinScanScreen() {
  const shared = useSharedScan('SKIN_ANALYSIS');
  if (!shared) return <Redirect href="/(app)/(scanner)/hub" />;
  return <UnbuiltScreen fr="Analyse partagée" en="Shared analysis" />;
}
