import { type Href, router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { classifySupabaseError } from '#/core/errors';
import { queryClient } from '#/core/query';
import { withTimeout } from '#/core/with-timeout';
import { combineImageHashes } from '#/ui/media/image-hash';
import { uploadScannerImage } from '#/ui/media/upload';
import type { ScannerPhoto } from '#/ui/media/use-image-picker';
import { useAction } from '#/ui/use-action';
import { SCAN_HISTORY } from '../history/scan-history';
import type { ScanAction, ScanQuality, ScanRequest } from '../requests';

interface ScanRun {
  photos: readonly ScannerPhoto[];
  quality: ScanQuality;
  scanPassId: string | null;
  credits?: number;
}

/** Longer than any analysis takes. If only the answer was lost, the next try returns the same result. */
const PATIENCE_MS = 180_000;

/** The backend keeps photos without a scan for an hour. */
const KEPT_MS = 45 * 60_000;
const sent = new WeakMap<ScannerPhoto, { path: Promise<string>; at: number }>();

/** Sends a photo once: after a failure, the next try only sends those that are missing. */
function sendPhoto(photo: ScannerPhoto, actor: ActiveActor, action: ScanAction): Promise<string> {
  const before = sent.get(photo);
  if (before && Date.now() - before.at < KEPT_MS) return before.path;
  const kind = action === 'SKIN_ANALYSIS' ? 'skin_analysis' : 'product_authenticity';
  const path = uploadScannerImage(actor.accountId, kind, photo.base64, photo.mimeType);
  sent.set(photo, { path, at: Date.now() });
  path.catch(() => sent.delete(photo));
  return path;
}

/**
 * Sends the photos two at a time. On a slow network all of them together would share so little that
 * none arrived within its time, at no try.
 */
async function sendPhotos(photos: readonly ScannerPhoto[], actor: ActiveActor, action: ScanAction) {
  const paths: string[] = [];
  const waiting = [...photos.entries()];
  const sendWaiting = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const [place, photo] = next;
      paths[place] = await sendPhoto(photo, actor, action);
    }
  };
  await Promise.all([sendWaiting(), sendWaiting()]);
  return paths;
}

/** Errors after which the analysis may still have been made and paid. */
const ANSWER_LOST = ['network', 'unavailable', 'generic', 'scannerAnalysisInProgress'];

/** One scan: its photos are sent and analysed, and its result takes the place of the screen. */
export function useScanRun({
  actor,
  action,
  analyse,
  onSettled,
}: {
  actor: ActiveActor;
  action: ScanAction;
  /** Has the photos analysed, and returns where the result is shown. */
  analyse: (request: ScanRequest) => Promise<Href>;
  onSettled: () => void;
}) {
  const navigation = useNavigation();
  const [isAnalysing, setAnalysing] = useState(false);
  const [lost, setLost] = useState<ScanRun | null>(null);

  const scan = async (scanned: ScanRun) => {
    const { photos, quality, scanPassId, credits } = scanned;
    setAnalysing(false);
    setLost(null);
    const contentHash = await combineImageHashes(photos.map(({ hash }) => hash));
    const storagePaths = await sendPhotos(photos, actor, action);
    setAnalysing(true);
    const pageId = actorPageId(actor);
    const result = await withTimeout(
      analyse({ contentHash, storagePaths, pageId, quality, scanPassId, credits }),
      PATIENCE_MS,
      () => new Error('ERR-NET-TIMEOUT'),
    ).catch((error) => {
      if (ANSWER_LOST.includes(classifySupabaseError(String(error)))) setLost(scanned);
      throw error;
    });
    // Whoever has gone on to something else finds the result in the history.
    if (navigation.isFocused()) router.replace(result);
  };
  const settle = () => {
    // After a failure, too: only the answer may have been lost on its way.
    void queryClient.invalidateQueries({ queryKey: SCAN_HISTORY });
    onSettled();
  };
  const { run, busy, error, reset } = useAction((input: ScanRun) => scan(input).finally(settle));
  return {
    run,
    busy,
    error,
    /** Forgets the error, which other photos may have mended. */
    reset,
    isAnalysing,
    /** Whether the next try may give what an earlier one has paid for: it needs no credits then. */
    mayBePaid: (photos: readonly ScannerPhoto[], quality: ScanQuality) =>
      lost?.quality === quality &&
      lost.photos.length === photos.length &&
      lost.photos.every((photo, place) => photo === photos[place]),
  };
}
