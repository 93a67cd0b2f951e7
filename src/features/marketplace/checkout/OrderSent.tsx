import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { AppPreviewCarousel } from '#/features/landing/preview/AppPreviewCarousel';
import type { PreviewSlide } from '#/features/landing/preview/slides';
import { Button } from '#/ui/Button';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';

/** Thanks the buyer, and reminds them to check what they will receive. */
export function OrderSent({
  shopId,
  shopName,
  slides,
}: {
  shopId: string;
  shopName: string;
  slides: readonly PreviewSlide[];
}) {
  const { t } = useTranslation('marketplace');
  return (
    <>
      <EmptyState
        icon="checkmark-circle-outline"
        title={t('checkout.sentTitle')}
        text={t('checkout.sentDescription', { shop: shopName })}
      >
        <Button
          kind="secondary"
          title={t('checkout.backLabel')}
          onPress={() =>
            router.dismissTo({
              pathname: '/(app)/(marketplace)/shop/[id]',
              params: { id: shopId },
            })
          }
        />
      </EmptyState>
      <Txt heading={2} weight="semibold" center>
        {t('checkout.scannerSocialTitle')}
      </Txt>
      <Txt size="sm" color="textSecondary" center>
        {t('checkout.scannerSocialSubtitle')}
      </Txt>
      <Button
        icon="scan-outline"
        title={t('checkout.scannerCtaButton')}
        onPress={() => router.push('/(app)/(scanner)/product-authenticity/capture')}
      />
      <AppPreviewCarousel slides={slides} />
    </>
  );
}
