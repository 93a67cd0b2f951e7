import { useQuery } from '@tanstack/react-query';
import { type Href, router, useIsFocused } from 'expo-router';
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { subjectParams } from '#/features/billing/subject';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import type { ScannerPhoto } from '#/ui/media/use-image-picker';
import { Notice } from '#/ui/Notice';
import { goBackOr } from '#/ui/navigation';
import { ScannerProgressBar } from '#/ui/ScannerProgressBar';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import type { ScanAction, ScanQuality, ScanRequest } from '../requests';
import { useScanPassHandoffStore } from '../scan-passes';
import { maxPhotosQuery, USUAL_MAX_PHOTOS } from './max-photos';
import { PhotoIntake } from './PhotoIntake';
import { PhotoTipsCard } from './PhotoTips';
import { photoKindOf } from './photo-guidance';
import { QualityTiles } from './QualityTiles';
import { ScannerBillingNotice } from './ScannerBillingNotice';
import { isSpent } from './scan-billing';
import { useScanRun } from './use-scan-run';
import { useScannerBilling } from './use-scanner-billing';

interface ScanCaptureProps {
  actor: ActiveActor;
  action: ScanAction;
  title: string;
  runTitle: string;
  /** What is done during the analysis, in words; the first one is the sending. */
  steps: readonly string[];
  longWaitMessage: string;
  /** Has the photos analysed, and returns where the result is shown. */
  analyse: (request: ScanRequest) => Promise<Href>;
  /** What is missing besides photos. A final one can't be mended, and asks for no payment. */
  obstacle?: { text: string; isFinal?: boolean };
  onPhotosAdded?: (photos: ScannerPhoto[]) => void;
  onPhotoRemoved?: (photo: ScannerPhoto) => void;
  /** What else the scan is asked for, between its photos and its quality. */
  children?: (busy: boolean) => ReactNode;
}

/** Prepares a scan of any kind: photos, quality and payment; then runs it. */
export function ScanCaptureScreen({ actor, action, obstacle, ...props }: ScanCaptureProps) {
  const { t } = useTranslation('scanner');
  const [photos, setPhotos] = useState<ScannerPhoto[]>([]);
  const [quality, setQuality] = useState<ScanQuality>('GO');
  // What follows once the person has confirmed that the photos are good.
  const [intent, setIntent] = useState<'RUN' | 'PAY' | null>(null);
  const isFocused = useIsFocused();
  // Read again each time the screen opens: staff may have changed it.
  const limit = useQuery({ ...maxPhotosQuery(action), subscribed: isFocused });
  const max = limit.data ?? USUAL_MAX_PHOTOS;
  const currentBilling = useScannerBilling(actor, action);
  const onSettled = () => {
    currentBilling.refresh();
    void limit.refetch();
  };
  const scan = useScanRun({ actor, action, analyse: props.analyse, onSettled });
  // A scan has spent its pass or credits long before its result is there: what was agreed to stays in sight.
  const [agreed, setAgreed] = useState({
    billing: currentBilling,
    // What there was before the scan was paid: a failed one gives that back.
    unpaid: currentBilling,
    isPaid: false,
  });
  const billing = scan.busy ? agreed.billing : currentBilling;

  const terms = billing.termsOf(quality);
  const hasPhotos = photos.length > 0;
  const mayBePaid = scan.mayBePaid(photos, quality);
  const hasTooMany = photos.length > max && !mayBePaid;
  const missing = !hasPhotos
    ? t('capture.noImage')
    : hasTooMany
      ? t('capture.tooManyPhotos', { count: max })
      : obstacle?.text;
  const isComplete = hasPhotos && !hasTooMany && !obstacle;
  const canPay = !!terms?.pass || !!terms?.canAfford;
  // Though its answer was lost, the last try seems to have taken its price: no second one is shown.
  const isPaid = scan.busy
    ? agreed.isPaid
    : mayBePaid && (!canPay || isSpent(agreed.unpaid.termsOf(quality), terms));
  const canRun = isComplete && !scan.busy && (mayBePaid || canPay);
  const run = (scanPassId: string | null) => {
    const unpaid = isPaid ? agreed.unpaid : currentBilling;
    setAgreed({ billing: currentBilling, unpaid, isPaid });
    // Should it not be paid after all, the backend refuses rather than take what nobody was shown.
    const credits = isPaid ? 0 : (terms?.cost ?? undefined);
    return scan.run({ photos, quality, scanPassId, credits });
  };

  const pay = () =>
    router.push({
      pathname: '/(app)/(billing)/checkout/mobile-money',
      params: { ...subjectParams(billing.owner), scanAction: action, scanQuality: quality },
    });
  const confirmPhotos = () => {
    setIntent(null);
    if (intent === 'PAY' && isComplete) pay();
    if (intent === 'RUN' && canRun) void run((!isPaid && terms?.pass?.id) || null);
  };

  // Back from paying, the scan begins by itself.
  const runPaidScan = useEffectEvent(() => {
    const passId = useScanPassHandoffStore.getState().take(action);
    if (passId && isComplete) void run(passId);
  });
  useEffect(() => {
    if (isFocused) runPaidScan();
  }, [isFocused]);

  const price = (
    <ScannerBillingNotice
      billing={billing}
      quality={quality}
      hasPhotos={isComplete}
      submitting={scan.busy}
      onPayScan={() => setIntent('PAY')}
    />
  );
  return (
    <Screen
      title={props.title}
      onBack={() => goBackOr('/(app)/(scanner)/hub')}
      footer={
        <>
          <ErrorTooltip message={scan.error} />
          {!scan.busy &&
            missing &&
            (hasPhotos && !hasTooMany && obstacle?.isFinal ? (
              <Notice text={missing} />
            ) : (
              <Txt size="sm" color="textSecondary" center>
                {missing}
              </Txt>
            ))}
          {/* Once nothing else is missing, what it costs is what matters: in sight on small phones, too. */}
          {isComplete && !isPaid && price}
          <Button
            title={props.runTitle}
            busy={scan.busy}
            disabled={!canRun && !scan.busy}
            onPress={() => setIntent('RUN')}
          />
          {scan.busy && (
            <ScannerProgressBar
              steps={props.steps}
              minStepIndex={scan.isAnalysing ? 1 : 0}
              longWaitMessage={props.longWaitMessage}
            />
          )}
        </>
      }
    >
      <PhotoIntake
        action={action}
        photos={photos}
        max={max}
        disabled={scan.busy}
        onAdd={(added) => {
          setPhotos((before) => [...before, ...added].slice(0, max));
          scan.reset();
          props.onPhotosAdded?.(added);
        }}
        onRemove={(photo) => {
          setPhotos((before) => before.filter((each) => each !== photo));
          scan.reset();
          props.onPhotoRemoved?.(photo);
        }}
      />
      {props.children?.(scan.busy)}
      <QualityTiles
        chosen={quality}
        onChoose={setQuality}
        termsOf={billing.termsOf}
        disabled={scan.busy}
      />
      {!isComplete && !obstacle?.isFinal && price}
      <PhotoTipsCard
        kind={photoKindOf(action)}
        visible={intent !== null}
        onCancel={() => setIntent(null)}
        onConfirm={confirmPhotos}
      />
    </Screen>
  );
}
