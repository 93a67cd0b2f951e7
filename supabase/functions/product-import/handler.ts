/*
 * Turns one product photo into a proposed listing and keeps the seller's count of fills right. The
 * photo is read first, then a run is begun, which takes a fill; the AI is asked, and the run is
 * ended as worked or not. Each run that was let through has to be ended, since a failed one gives
 * its fill back. Errors of the image reader and the AI are reworded as the import's own codes.
 */
import { z } from 'zod';
import type { ProductImportProposal } from '../../../src/features/catalog/import/proposal.ts';
import { askAgent } from '../_shared/ai/ask.ts';
import { AiFailure, type AiFailureReason } from '../_shared/ai/model.ts';
import { type Call, endpoint } from '../_shared/endpoint.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { type ImageFile, readImage } from '../_shared/images.ts';
import { LISTING_RULES, LISTING_SCHEMA, readListing, type Subject } from './listing.ts';

const shape = z.object({ pageId: z.uuid(), imageBase64: z.string(), mimeType: z.string() });

const MAX_PHOTO_BYTES = 2_000_000;
/** The app stops waiting after three minutes, and a slow network takes its share of them. */
const READING_MS = 75_000;

const PROBLEMS: Record<string, string> = {
  NOT_ALLOWED: 'ERR-IMPORT-017: tu ne gères pas le catalogue de cette Page',
  TOO_MANY_FAILURES: "ERR-IMPORT-003: trop d'essais sans résultat",
  NO_CREDIT: 'ERR-IMPORT-001: plus de remplissage ce mois-ci',
};

/**
 * ONE_PRODUCT has no entry, and that is how a fit photo passes.
 */
const UNFIT: Partial<Record<Subject, string>> = {
  SEVERAL_PRODUCTS: 'ERR-IMPORT-020: plusieurs produits sur la photo',
  NO_PRODUCT: 'ERR-IMPORT-021: aucun produit sur la photo',
  UNREADABLE: 'ERR-IMPORT-022: photo illisible',
};

/**
 * Reasons not named here fall back to ERR-IMPORT-030.
 */
const FAILURES: Partial<Record<AiFailureReason, string>> = {
  quota: "ERR-IMPORT-031: budget d'analyse épuisé",
  refused: "ERR-IMPORT-032: photo refusée par l'analyse",
};

/**
 * Runs before a run is begun, so an unusable photo costs no fill and counts as no failure.
 */
function readPhoto(base64: string): ImageFile {
  try {
    return readImage(base64, MAX_PHOTO_BYTES);
  } catch (error) {
    if (error instanceof Refusal) throw new Refusal('ERR-IMPORT-013: photo inutilisable');
    throw error;
  }
}

async function describe(call: Call, photo: ImageFile): Promise<ProductImportProposal> {
  const { answer } = await askAgent(call, {
    agent: 'AGENT-015',
    prompt: LISTING_RULES,
    content: [photo],
    answer: LISTING_SCHEMA,
    read: readListing,
    deadline: Date.now() + READING_MS,
  }).catch((error) => {
    // Only failures of the AI are reworded; any other error goes on unchanged.
    if (!(error instanceof AiFailure)) throw error;
    throw new Refusal(FAILURES[error.reason] ?? "ERR-IMPORT-030: l'analyse est indisponible", 503);
  });
  const problem = UNFIT[answer.subject];
  // Thrown inside the handler's try, so an unfit photo also gives the fill back although the AI
  // did answer.
  if (problem) throw new Refusal(problem, 422);
  return answer.product;
}

/** Writes a product's listing from one photo. Only a listing that came is counted. */
export const handler = endpoint(shape, async ({ pageId, imageBase64 }, call) => {
  const photo = readPhoto(imageBase64);
  const { run_id, problem } = unwrap(
    await call.caller.rpc('begin_product_import', { p_page_id: pageId }),
  );
  // A problem without a text of its own is passed on as its bare code.
  if (problem) throw new Refusal(PROBLEMS[problem] ?? problem, 403);
  // Ends the run through the service client and returns the fills left, which the reply to a
  // success needs.
  const settle = async (worked: boolean): Promise<number> =>
    unwrap(await call.service.rpc('end_product_import', { p_run_id: run_id, p_worked: worked }));
  let product: ProductImportProposal;
  try {
    product = await describe(call, photo);
  } catch (error) {
    // Should this fail, too, the scheduler gives it back some minutes later.
    await settle(false).catch((failure) =>
      console.error(`Import ${run_id} not given back`, failure),
    );
    throw error;
  }
  // Stands outside the try: an error while ending a run that worked does not end it again as
  // failed.
  return { product, remainingFills: await settle(true) };
});
