/*
 * Gathers the photos, the declared kind of brand and the codes found on the packaging, and starts
 * the check of a product with them. Capture hands its pieces to ScanCaptureScreen: the codes hook
 * is told of photos added and removed, and the brand context picks the obstacle. When the check is
 * run, analyse sends the request together with the codes and returns the route of the result.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { ScanCaptureScreen } from '../capture/ScanCaptureScreen';
import type { ScanRequest } from '../requests';
import { lookUpProduct } from './authenticity-scans';
import { BrandContext, type DeclaredBrandContext } from './BrandContext';
import { ProductCodes } from './ProductCodes';
import { useProductCodes } from './use-product-codes';

/** Prepares the check of a product: is it what its packaging says? */
export function AuthenticityCaptureScreen() {
  return <ForActor>{(actor) => <Capture actor={actor} />}</ForActor>;
}

function Capture({ actor }: { actor: ActiveActor }) {
  const { t } = useTranslation('scanner');
  const [context, setContext] = useState<DeclaredBrandContext | null>(null);
  const found = useProductCodes();

  const analyse = async (request: ScanRequest) => {
    // The context can be a constant because INTERNATIONAL is the one choice without an obstacle. A
    // code that wasn't found is sent as null.
    const id = await lookUpProduct({
      ...request,
      declaredBrandContext: 'INTERNATIONAL',
      detectedGtin: found.codes.GTIN?.value ?? null,
      qrUrl: found.codes.QR_URL?.value ?? null,
    });
    return { pathname: '/(app)/(scanner)/product-authenticity/[id]', params: { id } } as const;
  };
  // Looked up by the choice, with 'none' standing in for null. Only the artisanal obstacle is
  // marked final; the one for a missing choice gives way once a card is chosen.
  const obstacles = {
    INTERNATIONAL: undefined,
    ARTISANAL: { text: t('authenticity.brandContext.artisanalBlocked'), isFinal: true },
    none: { text: t('authenticity.brandContext.required') },
  };
  return (
    <ScanCaptureScreen
      actor={actor}
      action="PRODUCT_AUTHENTICITY"
      title={t('authenticity.screenTitle')}
      runTitle={t('capture.verifyButton')}
      steps={[
        t('authenticity.progress.steps.upload'),
        t('authenticity.progress.steps.aiInspection'),
        t('authenticity.progress.steps.scoring'),
      ]}
      longWaitMessage={t('authenticity.progress.longWait')}
      obstacle={obstacles[context ?? 'none']}
      onPhotosAdded={found.readPhotos}
      onPhotoRemoved={found.forgetPhoto}
      analyse={analyse}
    >
      {(busy) => (
        <>
          <BrandContext chosen={context} onChoose={setContext} disabled={busy} />
          <ProductCodes {...found} disabled={busy} />
        </>
      )}
    </ScanCaptureScreen>
  );
}
