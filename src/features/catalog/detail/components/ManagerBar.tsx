/*
 * The bar for those who manage the product, taking the place of the buyer's bar. Statistics open
 * on a route of their own.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { Button } from '#/ui/Button';
import { showToast } from '#/ui/toast';
import { BottomBar, barStyles } from './BottomBar';

export function ManagerBar({ productId }: { productId: string }) {
  const { t } = useTranslation('beauty');
  // The first button is dimmed but not disabled, because a disabled one could not answer a press
  // with its message. Its style is an array so that the shared width still applies.
  return (
    <BottomBar>
      <Button
        kind="secondary"
        icon="rocket-outline"
        title={t('productDetail.boostButton')}
        aria-label={t('productDetail.boostButtonLabel')}
        onPress={() => showToast(t('productDetail.comingSoonMessage'), 'info')}
        style={[barStyles.wide, { opacity: 0.6 }]}
      />
      <Button
        icon="stats-chart-outline"
        title={t('productDetail.statsButton')}
        aria-label={t('productDetail.statsButtonLabel')}
        onPress={() =>
          router.push({ pathname: '/(app)/produit/[id]/stats', params: { id: productId } })
        }
        style={barStyles.wide}
      />
    </BottomBar>
  );
}
