import { Redirect } from 'expo-router';
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';
import { useSharedScanResultStore } from './shared-scan';

export function SharedProductScanScreen() {
  const current = useSharedScanResultStore((state) => state.current);
  if (current?.kind !== 'PRODUCT_AUTHENTICITY') return <Redirect href="/(app)/(scanner)/hub" />;
  return <UnbuiltScreen fr="Résultat partagé" en="Shared result" />;
}

export function SharedSkinScanScreen() {
  const current = useSharedScanResultStore((state) => state.current);
  if (current?.kind !== 'SKIN_ANALYSIS') return <Redirect href="/(app)/(scanner)/hub" />;
  return <UnbuiltScreen fr="Analyse partagée" en="Shared analysis" />;
}
