/*
 * Produces demo scans by sending requests through the product lookup's own handler instead of
 * inserting finished results. Credits are added first; then, for each scan in turn, a photo is
 * stored, its path goes into the request, and the id that comes back is used to move the scan into
 * the past. The share code comes last because it looks for a result that the scans must have left
 * in the table.
 */
import type { Backend } from '../../local/backend.ts';
import type { ProductLookupRequest, ScanQuality } from '../../src/features/scanner/requests.ts';
import { handler } from '../functions/product-lookup/handler.ts';
import { callAs, storeScanPhoto } from './call.ts';
import type { Ids } from './members.ts';

/**
 * One scan to play. `by` is the person who makes the call, even when the scan is made for a Page.
 */
interface DemoScan {
  by: string;
  /**
   * The Page's key without `page:`, which is added wherever the id is looked up; writing the
   * prefix here would double it and find nothing. When set, the credits go to the Page's wallet
   * and the request carries its id.
   */
  page?: string;
  /**
   * Name of a picture, in the same style as those of the demo's posts.
   */
  photo: string;
  /**
   * Left out, it becomes 'GO' when the loop takes the scan apart.
   */
  quality?: ScanQuality;
  /**
   * Whole days only, as `make_interval` takes an integer for `days`.
   */
  daysAgo: number;
}

/**
 * The order is that of the calls, not of the dates: the times shown come from `daysAgo`. The last
 * entry is the one made for a Page.
 */
const SCANS: DemoScan[] = [
  { by: 'ornella', photo: 'serum', daysAgo: 9 },
  { by: 'ornella', photo: 'lait', daysAgo: 2 },
  { by: 'christelle', photo: 'solaire', quality: 'GO_PLUS', daysAgo: 4 },
  { by: 'aminata', page: 'lacasekarite', photo: 'karite', daysAgo: 1 },
];

/** The demo's working code: opens the result of Ornella's counterfeit. */
const SHARE_CODE = 'DEMASCAN22';

/** Lets some people have scanned products, and leaves them credits to scan more. */
export async function addScans(backend: Backend, ids: Ids): Promise<void> {
  const { db } = backend;
  const bought = 12;
  // A wallet is found by its Page if it has one, otherwise by its account. So Aminata's scan for
  // `lacasekarite` fills the Page's wallet and not her own. Ornella is in the array twice, but `=
  // any` only asks whether the id is there, so she gets 12 credits and not 24. Wallets that don't
  // exist yet are not created.
  await db.query(
    'update scanner_credit_wallets set balance = balance + $2 where coalesce(page_id, account_id) = any ($1)',
    [SCANS.map(({ by, page }) => ids.get(page ? `page:${page}` : by)), bought],
  );
  // One scan at a time, each awaited to its end before the next begins.
  for (const { by, page, photo, quality = 'GO', daysAgo } of SCANS) {
    const account = ids.get(by)!;
    // Has to come before the request, which refers to the photo by the path returned here.
    const path = await storeScanPhoto(backend, account, 'product_authenticity', photo);
    // The type ties the demo to what the scanner sends: a new required field stops this from
    // compiling. `pageId` is null for a personal scan, and neither a barcode number nor a QR
    // address is passed, so the photo is all the request has to show of the product.
    const request: ProductLookupRequest = {
      contentHash: '0'.repeat(64),
      storagePaths: [path],
      pageId: page ? ids.get(`page:${page}`)! : null,
      declaredBrandContext: 'INTERNATIONAL',
      detectedGtin: null,
      qrUrl: null,
      quality,
      scanPassId: null,
    };
    // Runs the handler in the name of the person, not of the Page. Of the answer only `scanId` is
    // kept, to find the stored row again.
    const { scanId } = await callAs<{ scanId: string }>(backend, account, handler, request);
    // The request has no field for a date, so the scan is moved back once it exists. With
    // `daysAgo` 9, Ornella's serum appears nine days old.
    await db.query(
      'update product_authenticity_scans set created_at = now() - make_interval(days => $2) where id = $1',
      [scanId, daysAgo],
    );
  }
  // Picks the scan by its result, not by its id, and looks at the whole table. Without a
  // counterfeit no code is created and nothing fails; with two, the same code would be inserted
  // twice, so the demo must hold exactly one. The 30 days run from the seeding, after which the
  // code needs a fresh seed.
  await db.query(
    `insert into scanner_share_codes (code, authenticity_scan_id, include_photos, expires_at)
     select $1, id, true, now() + interval '30 days' from product_authenticity_scans
     where decision = 'COUNTERFEIT'`,
    [SHARE_CODE],
  );
}
