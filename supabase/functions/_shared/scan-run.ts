import {
  type ScanAction,
  type ScanRequest,
  scannerPhotoLabel,
} from '../../../src/features/scanner/requests.ts';
import { AiFailure, type AiFailureReason, type AiImage } from './ai/model.ts';
import type { Call } from './endpoint.ts';
import { Refusal, unwrap } from './errors.ts';

const REFUSAL_OF: Partial<Record<AiFailureReason, string>> = {
  quota: "ERR-SCANNER-051: budget d'analyse épuisé",
  refused: "ERR-SCANNER-052: photos refusées par l'analyse",
};

async function readPhotos({ service }: Call, paths: string[]): Promise<AiImage[]> {
  const photos = service.storage.from('scanner-media');
  return Promise.all(
    paths.map(async (path) => ({
      bytes: new Uint8Array(await unwrap(await photos.download(path)).arrayBuffer()),
      type: path.endsWith('.png') ? 'image/png' : 'image/jpeg',
    })),
  );
}

const RESULTS = {
  PRODUCT_AUTHENTICITY: {
    scans: 'product_authenticity_scans',
    media: 'product_authenticity_scan_media',
  },
  SKIN_ANALYSIS: { scans: 'skin_analyses', media: 'skin_analysis_media' },
} as const;

/**
 * The result that these uploaded photos already gave. On a poor network the answer gets lost, and the
 * app asks again: what was paid for isn't paid twice.
 */
async function findResult({ caller }: Call, action: ScanAction, request: ScanRequest) {
  const { scans, media } = RESULTS[action];
  const { pageId, quality, contentHash, storagePaths } = request;
  const reply = await caller
    .from(media)
    .select(`scan:${scans}!inner(id)`)
    .eq('position', 0)
    .eq('storage_path', storagePaths[0]!)
    .eq('scan.quality', quality)
    .eq('scan.content_hash', contentHash)
    .filter('scan.page_id', pageId ? 'eq' : 'is', pageId)
    .limit(1);
  const [found] = unwrap(reply) as unknown as { scan: { id: string } }[];
  return found?.scan.id;
}

async function isRunning({ service }: Call, action: ScanAction, request: ScanRequest) {
  const runs = service
    .from('scanner_runs')
    .select('id')
    .eq('status', 'RUNNING')
    .eq('action', action)
    .eq('quality', request.quality)
    .contains('photos', request.storagePaths);
  return unwrap(await runs.limit(1)).length > 0;
}

/** About as long as an analysis takes. */
const WAIT_MS = 130_000;

const unavailable = () => new Refusal("ERR-SCANNER-050: l'analyse est indisponible", 503);

/** As `findResult`; waits for it while these very photos are being analysed. */
async function awaitResult(call: Call, action: ScanAction, request: ScanRequest) {
  const start = Date.now();
  for (let isFirst = true; ; isFirst = false) {
    // In this order: what ends in between has left its result.
    const isUnderWay = await isRunning(call, action, request);
    const result = await findResult(call, action, request);
    if (result || (isFirst && !isUnderWay) || Date.now() - start > WAIT_MS) return result;
    // It came to nothing, and there may be no time left for another.
    if (!isUnderWay) throw unavailable();
    await new Promise((resolve) => setTimeout(resolve, 1000));
  }
}

/**
 * A paid analysis of photos; returns the id of its result. `work` gets the run's id, with which it
 * stores the result: that settles the run. When it throws, the person gets back what they paid.
 */
export async function runScan(
  call: Call,
  action: ScanAction,
  request: ScanRequest,
  work: (runId: string, photos: AiImage[]) => Promise<string>,
): Promise<string> {
  const known = await awaitResult(call, action, request);
  if (known) return known;
  const runId = unwrap(
    await call.caller.rpc('begin_scan_run', {
      p_action: action,
      p_quality: request.quality,
      p_page_id: request.pageId,
      p_scan_pass_id: request.scanPassId,
      p_credits: request.credits,
      p_photos: request.storagePaths,
    }),
  );
  try {
    return await work(runId, await readPhotos(call, request.storagePaths));
  } catch (error) {
    // Should this fail, too, the scheduler gives it back some minutes later.
    const { error: failure } = await call.service.rpc('return_scan_run', { p_run_id: runId });
    if (failure) console.error(`Run ${runId} not given back:`, failure.message);
    if (error instanceof AiFailure) {
      const refusal = REFUSAL_OF[error.reason];
      throw refusal ? new Refusal(refusal, 503) : unavailable();
    }
    throw error;
  }
}

/** Photos as a model reads them, each under its number. */
export const labelled = (photos: AiImage[]): (string | AiImage)[] =>
  photos.flatMap((photo, index) => [scannerPhotoLabel(index, photos.length), photo]);

/** Without what the database can't store: U+0000 and halves of characters. */
export function storable<Value>(value: Value): Value {
  if (typeof value === 'string') return value.replace(/[\0\p{Surrogate}]/gu, '') as Value;
  if (Array.isArray(value)) return value.map(storable) as Value;
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, member]) => [key, storable(member)]),
  ) as Value;
}
