// What an authenticity scan says of a product, as the server stores it and the app shows it.

export type Decision = 'AUTHENTIC' | 'SUSPICIOUS' | 'COUNTERFEIT' | 'INSUFFICIENT';

/** Only an N1 result has a detailed report; an N0 result is a verdict with a template text. */
export type VerificationTier = 'N0' | 'N1';

export type CheckStatus = 'PASS' | 'FAIL' | 'WARNING' | 'INCONCLUSIVE' | 'NOT_APPLICABLE';
export type RedFlagSeverity = 'CRITICAL' | 'HIGH' | 'MEDIUM' | 'LOW';

export type CheckSource =
  | 'GTIN_CHECKSUM'
  | 'OPEN_BEAUTY_FACTS'
  | 'CATALOG_MATCH'
  | 'QR_DOMAIN'
  | 'VISUAL_INSPECTION'
  | 'TEXT_SPELLING'
  | 'FONT_ANOMALY'
  | 'MACHINE_TRANSLATION'
  | 'INCI_ORDER'
  | 'INCI_ALLERGENS'
  | 'INCI_NOMENCLATURE'
  | 'INCI_OFFICIAL_MATCH'
  | 'PACKAGING_PRINT_QUALITY'
  | 'PACKAGING_ALIGNMENT'
  | 'PACKAGING_FINISH'
  | 'SECURITY_HOLOGRAM'
  | 'SECURITY_TAMPER_SEAL'
  | 'SECURITY_SERIAL_CODE'
  | 'TRACEABILITY_BATCH_PRINT_METHOD'
  | 'TRACEABILITY_SYMBOL_PROPORTIONS'
  | 'CONTACT_INFO_MATCH'
  | 'ADDRESS_COMPLETENESS'
  | 'TYPOGRAPHY_OFFICIAL_MATCH'
  | 'GLOBAL_LABEL_CONTENT_MATCH'
  | 'LABEL_INTERNAL_CONSISTENCY'
  | 'DATE_COHERENCE'
  | 'SERIAL_CODE_REUSE'
  | 'OFFICIAL_REFERENCE';

/** Where the same serial code was scanned. */
export interface SerialCodeLocality {
  country: string | null;
  city: string | null;
  count: number;
}

export interface AuthenticityCheck {
  source: CheckSource;
  status: CheckStatus;
  /** The key of the row's text in the `scanner` catalog. */
  detail: string;
  /** A text of the server's own; the catalog's at `evidenceKey` stands in for a missing one. */
  evidence?: string | null;
  evidenceKey?: string;
  evidenceParams?: Record<string, string | number>;
  localities?: SerialCodeLocality[];
  basis?: 'OFFICIAL_PAGES';
}

export interface AuthenticityRedFlag {
  severity: RedFlagSeverity;
  issue: string;
  evidence: string;
  location: string | null;
}

export interface AuthenticityAnalysis {
  redFlags: AuthenticityRedFlag[];
  evidenceSummary: string | null;
  photoCoverage: { sent: number; described: number } | null;
  positiveSignals: string[];
  variantOrOldPackagingPossible: boolean;
}

export const EXTRACTED_FIELDS = [
  'brand',
  'productName',
  'volume',
  'countryOfOrigin',
  'lotNumber',
  'expirationDate',
  'manufacturingDate',
  'distributorAddress',
  'contactEmail',
  'contactPhone',
  'contactWebsite',
  'serialCodeValue',
] as const;

export type ExtractedProductInfo = {
  [field in (typeof EXTRACTED_FIELDS)[number]]?: string | null;
} & { legalSymbolsObserved: string[] };

export interface VerificationReport {
  analysis?: AuthenticityAnalysis | null;
  extractedInfo?: ExtractedProductInfo | null;
  physicalCheckAdvice?: string[];
  checks: AuthenticityCheck[];
  /** Keys of the `scanner` catalog. */
  inconsistencies?: string[];
  showArtisanalDisclaimer?: boolean;
  /** False when the scan came to nothing and was not paid for. */
  creditsCharged?: boolean;
}
