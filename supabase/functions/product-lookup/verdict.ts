/*
 * Turns what was found out about a scanned product into one decision, a confidence and the report
 * behind them. `judge` joins the checks made without AI, those of the photo inspection and those
 * of the official lookup into one list, then counts failures and red flags by weight. The first
 * branch that matches decides, from the gravest to the mildest, so AUTHENTIC is only what remains
 * when nothing else applied. The helpers build the checks, and the tables at the top say how a
 * failed source weighs and which inconsistency it adds.
 */
import { softenAllergenCheck } from '../../../src/features/scanner/authenticity/report-rules.ts';
import type {
  AuthenticityCheck,
  CheckSource,
  Decision,
  VerificationReport,
  VerificationTier,
} from '../../../src/features/scanner/report.ts';
import { check } from './codes.ts';
import { isExpired } from './dates.ts';
import type { Inspection } from './inspection.ts';
import type { OfficialLookup } from './official-reference.ts';
import {
  deriveOfficialFieldChecks,
  describeDivergences,
  officialLookupCheckStatus,
} from './reference/grading.ts';

/** What a failed check adds to the points to watch. */
const INCONSISTENCY_OF: Partial<Record<CheckSource, string>> = {
  QR_DOMAIN: 'qrDomainSuspicious',
  VISUAL_INSPECTION: 'visualInspectionFlagged',
  TEXT_SPELLING: 'spellingErrorsDetected',
  FONT_ANOMALY: 'fontAnomaliesDetected',
  MACHINE_TRANSLATION: 'machineTranslationDetected',
  INCI_ORDER: 'inciOrderSuspicious',
  INCI_NOMENCLATURE: 'inciNomenclatureSuspicious',
  INCI_OFFICIAL_MATCH: 'inciOfficialMatchSuspicious',
  PACKAGING_PRINT_QUALITY: 'packagingPrintQualitySuspicious',
  PACKAGING_ALIGNMENT: 'packagingAlignmentSuspicious',
  PACKAGING_FINISH: 'packagingFinishSuspicious',
  SECURITY_HOLOGRAM: 'securityHologramSuspicious',
  SECURITY_TAMPER_SEAL: 'securityTamperSealSuspicious',
  SECURITY_SERIAL_CODE: 'securitySerialCodeSuspicious',
  TRACEABILITY_BATCH_PRINT_METHOD: 'traceabilityBatchPrintMethodSuspicious',
  TRACEABILITY_SYMBOL_PROPORTIONS: 'traceabilitySymbolProportionsSuspicious',
  ADDRESS_COMPLETENESS: 'addressCompletenessSuspicious',
  LABEL_INTERNAL_CONSISTENCY: 'labelInternalConsistencySuspicious',
  DATE_COHERENCE: 'dateCoherenceSuspicious',
  SERIAL_CODE_REUSE: 'serialCodeReuseSevere',
  OFFICIAL_REFERENCE: 'officialReferenceDivergence',
};

/** Failures that concern what the product is, and not how it looks. */
const IDENTITY: CheckSource[] = ['DATE_COHERENCE', 'SERIAL_CODE_REUSE', 'OFFICIAL_REFERENCE'];

/** What makers print and stick on against copies: one that fails is no detail. */
const SAFEGUARDS: CheckSource[] = [
  ...(['SECURITY_HOLOGRAM', 'SECURITY_TAMPER_SEAL', 'SECURITY_SERIAL_CODE'] as const),
  'LABEL_INTERNAL_CONSISTENCY',
];

export interface Findings {
  photoCount: number;
  inspection: Inspection;
  official: OfficialLookup;
  /** Those that need no AI. */
  checks: AuthenticityCheck[];
  /** One of several barcodes is known as another product's. */
  isOtherGtin: boolean;
}

/**
 * For a judged product `template_code` is null and `confidence` stays at or below 0.95;
 * `UNREADABLE` carries a template and a confidence of 0.
 */
export interface Verdict {
  decision: Decision;
  confidence: number;
  verification_tier: VerificationTier;
  template_code: string | null;
  verification_report: VerificationReport;
}

/** The photos show too little: nothing is said of the product, and nothing is charged. */
export const UNREADABLE: Verdict = {
  decision: 'INSUFFICIENT',
  confidence: 0,
  verification_tier: 'N0',
  template_code: 'N0_T1',
  verification_report: { checks: [], creditsCharged: false },
};

const EXPIRED =
  "Péremption : la date lue sur l'emballage est passée. Vérifie-la, et n'achète pas un produit périmé.";

/**
 * Sums up the look in one check, from worst to best. It sees only the inspection's own checks, not
 * those of the barcode or the official pages. A failed check or a milder flag gives a WARNING, so
 * FAIL stays reserved for HIGH and CRITICAL flags.
 */
function judgeLook(inspection: Inspection, checks: AuthenticityCheck[]): AuthenticityCheck {
  const { redFlags, photosDescribed, positiveSignals } = inspection;
  const isGrave = redFlags.some(({ severity }) => severity === 'CRITICAL' || severity === 'HIGH');
  if (isGrave) return check('VISUAL_INSPECTION', 'FAIL');
  if (redFlags.length > 0 || checks.some(({ status }) => status === 'FAIL')) {
    return check('VISUAL_INSPECTION', 'WARNING', { ending: 'DETAILS' });
  }
  // Has to come before the test for PASS: without a described photo, a positive signal or a passed
  // check would otherwise be enough to approve the look.
  if (photosDescribed === 0) {
    return check('VISUAL_INSPECTION', 'INCONCLUSIVE', { ending: 'LOW_DETAIL' });
  }
  return positiveSignals.length > 0 || checks.some(({ status }) => status === 'PASS')
    ? check('VISUAL_INSPECTION', 'PASS')
    : check('VISUAL_INSPECTION', 'INCONCLUSIVE', { ending: 'MIXED' });
}

/**
 * With an evaluation, the checks come from comparing the pages. Without one nothing was compared,
 * so the outcome of the search sets OFFICIAL_REFERENCE alone.
 */
function officialChecks({ outcome, evaluation, domains }: OfficialLookup): AuthenticityCheck[] {
  if (evaluation) {
    const { status, summary } = evaluation;
    const found = [
      ...deriveOfficialFieldChecks(evaluation),
      check('OFFICIAL_REFERENCE', status, { evidence: summary, basis: 'OFFICIAL_PAGES' }),
    ];
    // A counterfeit agrees with its maker's own site: that is no agreement with the brand.
    return found.map((one) =>
      one.status === 'PASS' && domains.length === 0 ? check(one.source, 'NOT_APPLICABLE') : one,
    );
  }
  return [
    check('INCI_OFFICIAL_MATCH', 'NOT_APPLICABLE'),
    check('CONTACT_INFO_MATCH', 'NOT_APPLICABLE'),
    check('OFFICIAL_REFERENCE', officialLookupCheckStatus(outcome), { ending: outcome }),
    check('TYPOGRAPHY_OFFICIAL_MATCH', 'NOT_APPLICABLE'),
    check('GLOBAL_LABEL_CONTENT_MATCH', 'NOT_APPLICABLE'),
  ];
}

function inspectionChecks({ checks }: Inspection, photoCount: number): AuthenticityCheck[] {
  return checks.map(({ source, status, evidence }) => {
    // One photo agrees with itself.
    if (source === 'LABEL_INTERNAL_CONSISTENCY' && photoCount < 2) {
      // NOT_APPLICABLE counts neither as passed nor as failed. A PASS would let the product speak
      // for itself in `speaksForIt`, and a FAIL would rule out AUTHENTIC as a failed safeguard.
      return check(source, 'NOT_APPLICABLE');
    }
    // Softening comes before `judge` counts, so a status changed here weighs as changed.
    return softenAllergenCheck(check(source, status, { evidence }));
  });
}

/** Photos on which nothing could be checked show no fault either: that says nothing of the product. */
const speaksForIt = ({ inspection, official }: Findings, seen: AuthenticityCheck[]): boolean =>
  inspection.photosDescribed > 0 &&
  ((official.domains.length > 0 && official.evaluation?.status === 'PASS') ||
    inspection.positiveSignals.length > 0 ||
    seen.some(({ status }) => status === 'PASS'));

/** Weighs what was found. Says "authentic" of nothing that an identifying element speaks against. */
export function judge(findings: Findings): Verdict {
  const { inspection, official, photoCount, isOtherGtin } = findings;
  const seen = inspectionChecks(inspection, photoCount);
  const checks = [
    ...findings.checks,
    judgeLook(inspection, seen),
    ...seen,
    ...officialChecks(official),
  ];
  const failed = checks.filter(({ status }) => status === 'FAIL').map(({ source }) => source);
  const passed = checks.filter(({ status }) => status === 'PASS').map(({ source }) => source);
  // Takes the first check of a source, so one from `findings.checks` wins over a later one;
  // undefined when there is none.
  const statusOf = (source: CheckSource) => checks.find((found) => found.source === source)?.status;
  const flags = (severity: string) =>
    inspection.redFlags.filter((found) => found.severity === severity).length;
  const [critical, high] = [flags('CRITICAL'), flags('HIGH')];
  // A barcode known as another product's weighs as much as one failed identity check.
  const identity =
    failed.filter((source) => IDENTITY.includes(source)).length + Number(isOtherGtin);
  const isTooOld = checks.some(isExpired);
  // The visual check is left out because `judgeLook` fails it for grave flags, which are counted
  // on their own. Identity failures have their own count too.
  const minor = failed.filter(
    (source) => !IDENTITY.includes(source) && source !== 'VISUAL_INSPECTION',
  ).length;

  let decision: Decision = 'AUTHENTIC';
  let confidence = 0.6;
  // One HIGH flag isn't enough alone: it takes a second one, or an identity failure beside it.
  if (critical > 0 || high >= 2 || (high > 0 && identity > 0)) {
    decision = 'COUNTERFEIT';
    // One critical flag gives 0.7 + 0.05 * 2 = 0.8, and so do two high ones, or a high one with an
    // identity failure. Three critical flags reach 1.0, which the cap brings down to 0.95.
    confidence = 0.7 + 0.05 * (2 * critical + high + identity);
  } else if (identity > 0) {
    decision = 'SUSPICIOUS';
    // No critical or high flag is left here, so identity alone counts: 0.7 for one failure, 0.75
    // for two.
    confidence = 0.65 + 0.05 * identity;
  } else if (
    high > 0 ||
    isTooOld ||
    failed.some((source) => SAFEGUARDS.includes(source)) ||
    minor + flags('MEDIUM') >= 3 ||
    !speaksForIt(findings, seen)
  ) {
    // Confidence stays at the initial 0.6, and credits are charged all the same, unlike with
    // `UNREADABLE`.
    decision = 'INSUFFICIENT';
  } else {
    // The photos alone never prove much; what others know of the product does.
    if (passed.includes('OFFICIAL_REFERENCE')) confidence += 0.2;
    // A barcode may have been copied from another product.
    const isOwnGtin = statusOf('OPEN_BEAUTY_FACTS') !== 'INCONCLUSIVE';
    // `isOwnGtin` also holds when there is no OPEN_BEAUTY_FACTS check at all, since undefined
    // isn't INCONCLUSIVE.
    if (passed.includes('GTIN_CHECKSUM') && isOwnGtin) confidence += 0.04;
    if (passed.includes('OPEN_BEAUTY_FACTS') || passed.includes('CATALOG_MATCH')) {
      confidence += 0.04;
    }
    if (photoCount >= 3) confidence += 0.04;
    // At most two get here, as three already gave INSUFFICIENT. Confidence thus runs from 0.6 -
    // 0.08 = 0.52 to 0.6 + 0.2 + 3 * 0.04 = 0.92.
    confidence -= 0.04 * (minor + flags('MEDIUM'));
  }

  // A source without an entry in `INCONSISTENCY_OF`, such as CONTACT_INFO_MATCH, adds nothing
  // here, though its failure still counts as minor.
  const inconsistencies = [
    ...failed.flatMap((source) => INCONSISTENCY_OF[source] ?? []),
    ...(isOtherGtin ? ['gtinMismatch'] : []),
    ...(statusOf('SERIAL_CODE_REUSE') === 'WARNING' ? ['serialCodeReuseWarning'] : []),
    ...(statusOf('OFFICIAL_REFERENCE') === 'WARNING' ? ['officialReferenceWarning'] : []),
    ...(critical > 0 ? ['criticalRedFlags'] : []),
    ...(high > 0 ? ['highRedFlags'] : []),
  ];
  // Whether it may be a variant or old packaging is only reported: it changes neither decision nor
  // confidence here.
  const { redFlags, evidenceSummary, positiveSignals, variantOrOldPackagingPossible } = inspection;
  return {
    decision,
    confidence: Number(Math.min(confidence, 0.95).toFixed(2)),
    verification_tier: 'N1',
    template_code: null,
    verification_report: {
      analysis: {
        redFlags,
        evidenceSummary,
        photoCoverage: { sent: photoCount, described: inspection.photosDescribed },
        positiveSignals,
        variantOrOldPackagingPossible:
          variantOrOldPackagingPossible ||
          (official.evaluation?.variantOrOldPackagingPossible ?? false),
      },
      extractedInfo: inspection.info,
      // A genuine product can be too old all the same.
      physicalCheckAdvice: [
        ...(isTooOld ? [EXPIRED] : []),
        ...describeDivergences(official.evaluation),
        ...inspection.physicalCheckAdvice,
      ],
      checks,
      inconsistencies: inconsistencies.map((name) => `authenticity.inconsistencies.${name}`),
      // A famous name that is misspelt isn't found, either.
      showArtisanalDisclaimer:
        official.brandNotFound &&
        !passed.includes('OPEN_BEAUTY_FACTS') &&
        critical + high + identity === 0,
      creditsCharged: true,
    },
  };
}
