/*
 * Turns photos of a product into a stored verdict on whether it is genuine. A model reads the
 * photos first; the brand, name, barcodes and serial number it finds then feed three lookups that
 * run side by side. The comparison with the brand's own pages waits for those, because it takes
 * the name that the barcode database gave. The results become a list of checks that `judge` weighs
 * together with the inspection. An unreadable inspection ends the run before the lookups and is
 * saved uncharged.
 */
import { z } from 'zod';
import { isPlainObject, membersOf } from '../../../src/core/ai-answer.ts';
import { isProductGtin } from '../../../src/features/scanner/gtin.ts';
import {
  brandKeyOf,
  homepageMentionsBrand,
} from '../../../src/features/scanner/reference/brands.ts';
import type { AuthenticityCheck } from '../../../src/features/scanner/report.ts';
import {
  type ProductLookupRequest,
  SCAN_QUALITIES,
  type ScanQuality,
} from '../../../src/features/scanner/requests.ts';
import { askAgent } from '../_shared/ai/ask.ts';
import type { AiImage } from '../_shared/ai/model.ts';
import { type Call, endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { labelled, runScan, storable } from '../_shared/scan-run.ts';
import {
  barcodesOf,
  check,
  checkGtin,
  checkQrLink,
  checkSerial,
  type SerialSighting,
  serialKeyOf,
} from './codes.ts';
import { checkDates } from './dates.ts';
import {
  INSPECTION_PROMPT,
  INSPECTION_SCHEMA,
  inspectionRules,
  readInspection,
} from './inspection.ts';
import { lookUpOfficialReference } from './official-reference.ts';
import { isLikeName, isOtherKind, trustedBarcodeProductName } from './reference/product-pages.ts';
import { judge, UNREADABLE } from './verdict.ts';

/**
 * The barcode pattern takes 8, 12, 13 or 14 digits and tests the shape alone; `findInDatabase`
 * filters again with `isProductGtin`. Nullable fields must still be sent, as null; `credits` is
 * the one that may be left out.
 */
const Request: z.ZodType<ProductLookupRequest> = z.object({
  contentHash: z.string().regex(/^[0-9a-f]{64}$/),
  storagePaths: z.array(z.string().max(300)).min(1).max(20),
  pageId: z.uuid().nullable(),
  declaredBrandContext: z.literal('INTERNATIONAL'),
  detectedGtin: z
    .string()
    .regex(/^(\d{8}|\d{12,14})$/)
    .nullable(),
  // The most that a QR code holds.
  qrUrl: z.string().max(4296).nullable(),
  quality: z.enum(SCAN_QUALITIES),
  scanPassId: z.uuid().nullable(),
  credits: z.int().optional(),
});

/** How long the brand's own pages may be looked for: somebody waits in front of a market stall. */
const REFERENCE_MS: Record<ScanQuality, number> = { GO: 25_000, GO_PLUS: 45_000, GO_DEEP: 60_000 };
/**
 * Counted from the start of the inspection. `REFERENCE_MS` starts after the lookups, so a slow
 * inspection takes nothing from it: a GO scan is granted 75 s here and a separate 25 s there.
 */
const INSPECTION_MS = 75_000;

/**
 * The rules follow the labelled photos and state how many there are. `readInspection` rebuilds the
 * answer from the parts it accepts, so the handler works with typed values and not with raw model
 * output.
 */
async function inspect(call: Call, photos: AiImage[], quality: ScanQuality) {
  const { answer } = await askAgent(call, {
    agent: 'AGENT-013',
    quality,
    prompt: INSPECTION_PROMPT,
    content: [...labelled(photos), inspectionRules(photos.length)],
    answer: INSPECTION_SCHEMA,
    read: readInspection,
    deadline: Date.now() + INSPECTION_MS,
  });
  return storable(answer);
}

/**
 * Brand and name as read from the packaging, null where they couldn't be read. Both decide how a
 * name from a database or a shop is compared.
 */
interface Printed {
  brand: string | null;
  productName: string | null;
}

/** Unless a brand is known on both sides, nothing speaks against it. */
const isAmongBrands = (brand: string | null, brands: string[]): boolean =>
  !brandKeyOf(brand) ||
  brands.length === 0 ||
  brands.some((one) => homepageMentionsBrand(one, brand) || homepageMentionsBrand(brand!, one));

interface KnownBarcode {
  check: AuthenticityCheck;
  /** The name under which the database knows it. */
  name: string | null;
  /** Surely another product's; another name alone may be a translation. */
  isOther: boolean;
}

/**
 * A reply that is no JSON object ends as INCONCLUSIVE, an entry without a name as NOT_APPLICABLE.
 * With a name, the printed brand and product decide between PASS and OTHER_NAME.
 */
async function findBarcode(
  { env }: Call,
  gtin: string,
  { brand, productName }: Printed,
): Promise<KnownBarcode> {
  const source = 'OPEN_BEAUTY_FACTS';
  const address = `https://world.openbeautyfacts.org/api/v2/product/${gtin}.json?fields=product_name,brands`;
  // Of a product that it doesn't know, it says so with a 404.
  const page = await env.web.read(address, Date.now() + 5000, { orMissing: true });
  // Stays null both when no page came and when its text is no JSON, so the two take the same
  // INCONCLUSIVE exit below.
  let answer: unknown = null;
  try {
    answer = page && JSON.parse(page.text);
  } catch {
    // A page for people: the database is out of order.
  }
  const nothing = { name: null, isOther: false };
  if (!isPlainObject(answer)) return { check: check(source, 'INCONCLUSIVE'), ...nothing };
  const { product_name: name, brands: makers } = membersOf(answer.product);
  if (typeof name !== 'string' || name.trim() === '') {
    return { check: check(source, 'NOT_APPLICABLE'), ...nothing };
  }
  // Makers come as one comma-separated text. Entries without a brand key are dropped, so an empty
  // list means that no maker is known, which `isAmongBrands` counts in the product's favour.
  const brands = (typeof makers === 'string' ? makers.split(',') : []).filter(brandKeyOf);
  const isLike = isLikeName(productName, name, brand);
  // A barcode that was copied from another product proves nothing of this one.
  const isSame = isLike && isAmongBrands(brand, brands);
  // This takes more than a failed name match: a printed name must exist, and either the kind of
  // product differs or known makers fail to fit. The database's product name joins the makers in
  // that test, because the brand may stand there instead.
  const isOther =
    Boolean(productName) &&
    !isLike &&
    (isOtherKind(productName, name, brand) ||
      (brands.length > 0 && !isAmongBrands(brand, [...brands, name])));
  const ending = isSame ? 'PASS' : 'OTHER_NAME';
  const [maker = ''] = brands;
  // Puts the maker before the name unless the name already mentions it. Without a maker both
  // branches give the bare trimmed name.
  const fullName = homepageMentionsBrand(name, maker) ? name.trim() : `${maker} ${name}`.trim();
  const evidence = {
    ending,
    evidenceKey: `authenticity.evidence.${source}.${ending}`,
    evidenceParams: { productName: fullName.slice(0, 200) },
  };
  // A differing name is reported as INCONCLUSIVE, not as a failure. The stronger finding travels
  // separately in `isOther`, for the caller to weigh.
  return { check: check(source, isSame ? 'PASS' : 'INCONCLUSIVE', evidence), name, isOther };
}

/**
 * What a public database knows of the barcodes. One of several that is another product's doubts this one; a
 * single one may well be a mistake of the database.
 */
async function findInDatabase(call: Call, barcodes: string[], printed: Printed) {
  // The results keep the order of the barcodes, so each `find` below prefers the earlier barcode.
  const found = await Promise.all(
    barcodes.filter(isProductGtin).map((gtin) => findBarcode(call, gtin, printed)),
  );
  // With two barcodes, one that passes and one that is another product's, the report shows the
  // check of the second, while the name returned is still that of the first. With a single barcode
  // `other` stays undefined whatever `isOther` says.
  const other = found.length > 1 ? found.find(({ isOther }) => isOther) : undefined;
  const same = found.find((one) => one.check.status === 'PASS');
  const told = other ?? same ?? found.find(({ name }) => name) ?? found[0];
  return {
    // Where nothing was looked for, the report doesn't speak of it.
    check: told?.check ?? null,
    name: (same ?? told)?.name ?? null,
    isOtherGtin: other !== undefined,
  };
}

/**
 * The rows are cast to this shape without a check at run time, so it has to follow what
 * `match_scanned_product` returns.
 */
interface Match {
  product_id: string;
  page_name: string;
  is_verified: boolean;
  similarity: number;
  is_same: boolean;
}

/** What shops sell under this name, and whether one is this very product. */
async function findInShops({ service }: Call, { brand, productName }: Printed) {
  const source = 'CATALOG_MATCH';
  if (!productName) {
    return { check: check(source, 'NOT_APPLICABLE', { ending: 'NO_NAME' }), matches: [] };
  }
  const matches = unwrap(
    await service.rpc('match_scanned_product', { p_brand: brand, p_name: productName }),
  ) as Match[];
  // The database function decides what counts as the same product; the first such row is the one
  // named in the evidence.
  const same = matches.find(({ is_same }) => is_same);
  if (!same) {
    // Similar names neither confirm nor doubt the product, so the status is the same as for no
    // match and only the ending differs.
    const ending = matches.length > 0 ? 'SIMILAR' : 'NOT_APPLICABLE';
    return { check: check(source, 'NOT_APPLICABLE', { ending }), matches };
  }
  const ending = `PASS.${same.is_verified ? 'VERIFIED_PAGE' : 'UNVERIFIED_PAGE'}`;
  const evidenceKey = `authenticity.evidence.${source}.${ending}`;
  const evidenceParams = { pageName: same.page_name };
  return { check: check(source, 'PASS', { ending, evidenceKey, evidenceParams }), matches };
}

async function findSerial({ service }: Call, runId: string, key: string | null) {
  // Without a key the database isn't asked and null is passed on, which stays distinct from an
  // empty list of sightings.
  const sightings = key
    ? unwrap(await service.rpc('find_reused_serial', { p_run_id: runId, p_serial_key: key }))
    : null;
  return checkSerial(key, sightings as SerialSighting[] | null);
}

/** Judges from photos whether a product is genuine, and stores the verdict. */
export const handler = endpoint(Request, async (request, call) => {
  const { detectedGtin, qrUrl, quality } = request;
  const scanId = await runScan(call, 'PRODUCT_AUTHENTICITY', request, async (runId, photos) => {
    // Both endings of a scan are saved through here. The request's hash, barcode and QR link are
    // spread last, so they win over fields of the same name in `scan`.
    const save = async (scan: object, isCharged: boolean, matches: Match[] = []) =>
      unwrap(
        await call.service.rpc('save_authenticity_scan', {
          p_run_id: runId,
          p_scan: storable({
            ...scan,
            content_hash: request.contentHash,
            detected_gtin: detectedGtin,
            qr_url: qrUrl,
          }),
          p_matches: matches,
          p_charged: isCharged,
        }),
      ) as string;

    const inspection = await inspect(call, photos, quality);
    if (!inspection.isReadable) return save(UNREADABLE, false);

    const { info } = inspection;
    const [brand, productName] = [info.brand ?? null, info.productName ?? null];
    const printed = { brand, productName };
    // The barcode that came with the request stands ahead of those that the model read from the
    // photos.
    const barcodes = barcodesOf([detectedGtin, ...inspection.gtins]);
    const serialKey = serialKeyOf(brand, info.serialCodeValue);
    // None of these needs another's result. If one rejects, the whole step does, and no verdict is
    // saved.
    const [database, shops, serial] = await Promise.all([
      findInDatabase(call, barcodes, printed),
      findInShops(call, printed),
      findSerial(call, runId, serialKey),
    ]);
    // Has to come after the database lookup, whose product name may widen the search for pages.
    // Its deadline starts counting here.
    const official = await lookUpOfficialReference(call, {
      ...printed,
      barcodeName: trustedBarcodeProductName(productName, brand, database.name),
      packagingText: inspection.packagingText,
      website: info.contactWebsite ?? null,
      qrUrl,
      photos,
      quality,
      deadline: Date.now() + REFERENCE_MS[quality],
    });
    // A database check of null is left out instead of being listed as empty. The QR link is
    // measured against `official.domains`, which holds no address known merely from the packaging.
    const checks: AuthenticityCheck[] = [
      checkGtin(barcodes),
      ...(database.check ? [database.check] : []),
      shops.check,
      checkQrLink(qrUrl, official.domains),
      checkDates(info.manufacturingDate, info.expirationDate),
      serial,
    ];
    // `isOtherGtin` is handed over on its own, because the check for that barcode says no more
    // than INCONCLUSIVE.
    const verdict = judge({
      photoCount: photos.length,
      inspection,
      official,
      checks,
      isOtherGtin: database.isOtherGtin,
    });
    // With a brand alone the label is just the brand; with neither part the empty text is stored
    // as null.
    const label = [brand, productName].filter(Boolean).join(' ');
    const scan = { ...verdict, detected_label: label || null, serial_key: serialKey };
    // Shop matches are stored with an AUTHENTIC verdict only; other decisions are saved with an
    // empty list, but charged as well.
    return save(scan, true, verdict.decision === 'AUTHENTIC' ? shops.matches : []);
  });
  return { scanId };
});
