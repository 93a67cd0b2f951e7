import { Redirect } from 'expo-router';
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';
import { useSharedScan } from './shared-scan';

export function SharedProductScanScreen() {
  const shared = useSharedScan('PRODUCT_AUTHENTICITY');
  if (!shared) return <Redirect href="/(app)/(scanner)/hub" />;
  return <UnbuiltScreen fr="Résultat partagé" en="Shared result" />;
}

export function SharedSkinScanScreen() {
  const shared = useSharedScan('SKIN_ANALYSIS');
  if (!shared) return <Redirect href="/(app)/(scanner)/hub" />;
  return <UnbuiltScreen fr="Analyse partagée" en="Shared analysis" />;
}
