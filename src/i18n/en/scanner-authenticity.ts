/*
 * Holds the English wording for the product authenticity check, from adding photos and scanning a
 * barcode to the verdict, the list of checks and the details behind them. A check code such as
 * QR_DOMAIN leads to an outcome such as PASS or FAIL, which gives a short sentence under checks
 * and, for some codes, a longer one with the values found under evidence. Sentences that recur are
 * built once by the constant and the two helpers above the export, when the module loads. The
 * type-only French import lets the compiler compare both languages' keys without loading the
 * French text.
 */
import type fr from '../fr/scanner-authenticity';

/**
 * Shared NOT_APPLICABLE text of the four checks that compare the packaging with something the
 * brand publishes: INCI_OFFICIAL_MATCH, CONTACT_INFO_MATCH, TYPOGRAPHY_OFFICIAL_MATCH and
 * GLOBAL_LABEL_CONTENT_MATCH. Editing it changes all four, so the wording has to stay neutral
 * about whether ingredients, contact details, typeface or label content is meant. It says the
 * comparison could not be made, which is different from a mismatch. It must stay above the export,
 * because the object reads it while the module loads and a const cannot be read before its
 * declaration has run.
 */
const WITHOUT_REFERENCE =
  "Can't be verified without an official reference at hand — see the comparison with the brand's official information.";
/**
 * Builds the INCONCLUSIVE text for checks that depend on a lookup and not on what the photos show:
 * the public cosmetics databases and the reuse of a serial number. The wording blames the service
 * and suggests the state will pass, so it should not be used where the photos are the limit. The
 * subject opens the sentence and so needs a capital: unavailable('Serial number') gives "Serial
 * number: this check is temporarily unavailable."
 */
const unavailable = (subject: string) => `${subject}: this check is temporarily unavailable.`;
/**
 * Builds the INCONCLUSIVE text for checks read from the photos, where the pictures leave the
 * question open; unsettled('Dates') gives "Dates: the photos don't show enough to tell." The colon
 * lets a singular or plural subject fit without changing the verb. The subject is inserted as the
 * module loads, unlike the double-brace names, which stay in the text until it is displayed.
 * SECURITY_SERIAL_CODE and SERIAL_CODE_REUSE both pass 'Serial number' but to different helpers,
 * since the first judges the printed code and the second looks up earlier scans.
 */
const unsettled = (subject: string) => `${subject}: the photos don't show enough to tell.`;

/**
 * Depth varies, so callers must know which keys hold text: CATALOG_MATCH.PASS splits again by
 * verified or unverified shop, and templates.INSUFFICIENT is one string where AUTHENTIC and
 * COUNTERFEIT hold T1 to T3. Outcomes vary too: INCI_ALLERGENS has WARNING but no FAIL, because a
 * missing allergen name is not held against the product. Each FAIL sentence under checks speaks of
 * a potential sign of counterfeiting, never proof; keep that caution when rewording. evidence
 * covers only five checks, so the others have no longer text there. In photoCoverage, count is the
 * total and picks the plural: described = 2, count = 3 gives "2 of 3 photos analysed."
 */
export default {
  screenTitle: 'Authenticity check',
  confidenceLabel: 'Analysis confidence: {{percent}}%',
  viewPhoto: 'View the photo full screen',
  removePhoto: 'Remove this photo',
  photoCount: '{{count}}/{{max}} photos',
  multiPhotoHint: 'Add 1, 2 or 3 photos, or even {{max}}.',
  multiPhotoHintUpTo_one: 'Add {{count}} photo.',
  multiPhotoHintUpTo_other: 'Add up to {{count}} photos.',
  progress: {
    steps: {
      upload: 'Sending the photos…',
      aiInspection: 'Reading the photos…',
      scoring: 'Working out the verdict…',
    },
    longWait: 'Just a few more seconds, the analysis is thorough…',
  },
  notCharged: "This analysis didn't complete: it wasn't charged to you.",
  verdict: {
    AUTHENTIC: { title: 'No major anomaly found' },
    COUNTERFEIT: { title: 'Likely counterfeit' },
    INSUFFICIENT: { title: 'Points to check' },
    SUSPICIOUS: { title: 'Mismatch on an element that identifies the product' },
  },
  templates: {
    AUTHENTIC: {
      T1: 'The packaging, print finish and logo proportions match what is usually seen on a genuine product.',
      T2: 'The print is sharp, the required label information is complete and the logo is where it should be: nothing sets this product apart from the genuine one.',
      T3: 'The texts, the colours and the closure of the packaging are consistent with those of a genuine product.',
    },
    COUNTERFEIT: {
      T1: "The print and the logo proportions clearly differ from those of a genuine product. Don't use this product before checking where it comes from.",
      T2: "Required label information is missing or badly written, which you don't see on a genuine product. Be careful and ask an authorised retailer.",
      T3: 'The packaging shows several visible differences from that of a genuine product. Avoid applying it to your skin.',
    },
    INSUFFICIENT:
      "The photo doesn't allow a confident conclusion — retake it with better lighting, framing the packaging and logo clearly.",
  },
  disclaimer: 'Thank you for using our scanner. If anything is wrong, contact us!',
  shopSuggestions: {
    title: 'These shops most likely sell it',
    similarTitle: 'Products of the same name, or nearly',
    similarHint: 'Compare them with yours: the strength, size or use may differ.',
    noResults:
      "We're having trouble finding this product — head to the dedicated advanced search page.",
    soldHere: 'Find this product in the shops with the advanced search.',
    similarSoldHere:
      'Some shops sell a product of the same name, or nearly: find it with the advanced search, and compare.',
    searchButton: 'Search',
  },
  brandContext: {
    title: 'What type of brand is it?',
    subtitle: 'The analysis compares the product with what the brand publishes.',
    international: 'Well-known international brand',
    artisanal: 'Local or independent brand',
    required: 'Choose a brand type before continuing',
    artisanalBlocked:
      "Local or independent brands are usually absent from official registries, so our analysis wouldn't be reliable here. We recommend checking this product directly with the manufacturer or point of sale.",
  },
  barcodeScanner: {
    scanButton: 'Scan the barcode',
    scannedLabel: 'Code scanned: {{code}}',
    rescanButton: 'Clear',
    hint: 'Frame the barcode or QR code in the guide',
    permissionRequired: 'Camera access is needed to scan a barcode.',
    grantPermission: 'Allow the camera',
    invalidFormat: "This code doesn't match any known barcode format.",
  },
  checksTitle: 'Checks performed',
  inconsistenciesTitle: 'Points to watch',
  physicalAdvice: {
    title: 'Check these with the product in hand',
    intro: "A few simple checks that photos can't do for you.",
  },
  checks: {
    GTIN_CHECKSUM: {
      PASS: 'The barcode has a valid format.',
      SEVERAL: 'Several barcodes were read: importers and shops often stick on their own.',
      FAIL: 'The barcode has a wrong check digit — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No barcode was entered or found in the photos.',
      INCONCLUSIVE:
        "The number read isn't a maker's barcode (a shop's label, a batch number…), or a digit was misread: that says nothing against the product.",
    },
    OPEN_BEAUTY_FACTS: {
      PASS: 'The product is listed in a public cosmetics database.',
      OTHER_NAME: 'A public database has a name for this barcode: compare it with the packaging’s.',
      NOT_APPLICABLE: "The product wasn't found in the public cosmetics databases.",
      INCONCLUSIVE: unavailable('Public cosmetics databases'),
    },
    CATALOG_MATCH: {
      PASS: {
        VERIFIED_PAGE: 'This product matches a verified shop on {{brandName}}.',
        UNVERIFIED_PAGE: 'This product matches a shop on {{brandName}} that is not verified yet.',
      },
      SIMILAR:
        'Shops on {{brandName}} sell a product of the same name, or nearly: compare it with yours.',
      NO_NAME: "The product's name isn't legible: it wasn't looked for in the shops.",
      NOT_APPLICABLE: 'No shop on {{brandName}} sells this product for now.',
    },
    QR_DOMAIN: {
      BRAND_SITE: 'The QR code leads to a safe address.',
      UNKNOWN_SITE: "The QR code leads to a site that may or may not be the brand's.",
      PASS: 'The QR code leads to an encrypted address.',
      FAIL: 'The QR code leads to a suspicious address — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No QR code with a link was entered or found in the photos.',
      INCONCLUSIVE: "Where the QR code leads couldn't be checked.",
    },
    VISUAL_INSPECTION: {
      PASS: 'The overall look of the product is consistent.',
      FAIL: 'The overall look of the product shows anomalies — a potential sign of counterfeiting.',
      INCONCLUSIVE: "The visual inspection of the photos didn't reach a result.",
      DETAILS: 'Some details need checking: this report names them.',
      MIXED: 'Nothing wrong in the overall look, which alone cannot confirm authenticity.',
      LOW_DETAIL: 'The photos lack the detail to examine everything.',
    },
    TEXT_SPELLING: {
      PASS: 'The legible text has no suspicious mistakes.',
      FAIL: 'The text has suspicious mistakes — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No text in the photos is legible enough to check its spelling.',
      INCONCLUSIVE: unsettled('Spelling'),
      AMBIGUOUS_READING:
        "One word differed by a single letter, which may be a misreading: it isn't counted against the packaging.",
    },
    FONT_ANOMALY: {
      PASS: 'The spacing and thickness of the letters are regular.',
      FAIL: 'The fonts are irregular — a potential sign of counterfeiting.',
      NOT_APPLICABLE: "The letters aren't legible enough in the photos.",
      INCONCLUSIVE: unsettled('Lettering'),
    },
    MACHINE_TRANSLATION: {
      PASS: "The text doesn't look machine-translated.",
      FAIL: 'Some of the text looks machine-translated — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No instructions or claims are legible in the photos.',
      INCONCLUSIVE: unsettled('Translation of the texts'),
    },
    INCI_ORDER: {
      PASS: 'The ingredients are in a plausible order of concentration.',
      FAIL: 'The order of the ingredients is not plausible — a potential sign of counterfeiting.',
      NOT_APPLICABLE: "The ingredient list isn't legible in the photos.",
      INCONCLUSIVE: unsettled('Order of the ingredients'),
    },
    INCI_ALLERGENS: {
      PASS: 'The regulated allergens are named.',
      WARNING:
        "No fragrance allergen is named in the ingredient list. That's allowed when their dose is very low: it isn't a sign of counterfeiting. Compare with a product bought at a pharmacy if in doubt.",
      NOT_APPLICABLE: "The ingredient list isn't legible, or the product isn't scented.",
      INCONCLUSIVE: unsettled('Allergens'),
    },
    INCI_NOMENCLATURE: {
      PASS: 'The ingredient names are spelled correctly.',
      FAIL: 'Some ingredient names are misspelled — a potential sign of counterfeiting.',
      NOT_APPLICABLE: "The ingredient list isn't legible in the photos.",
      INCONCLUSIVE: unsettled('Names of the ingredients'),
      AMBIGUOUS_READING:
        "One ingredient differed by a single letter, which may be a misreading: it isn't counted against the packaging.",
    },
    INCI_OFFICIAL_MATCH: {
      PASS: 'The ingredients match the official formula.',
      FAIL: 'The ingredients differ from the official formula — a potential sign of counterfeiting.',
      NOT_APPLICABLE: WITHOUT_REFERENCE,
      INCONCLUSIVE: unsettled('Official formula'),
      WARNING: 'The ingredients differ slightly from those on the official page.',
      NO_OFFICIAL_DATA: 'The official page consulted gives no ingredients to compare with.',
    },
    PACKAGING_PRINT_QUALITY: {
      PASS: 'The logo and texts are printed sharply.',
      FAIL: 'The logo or texts are badly printed — a potential sign of counterfeiting.',
      NOT_APPLICABLE: "The print isn't visible enough in the photos.",
      INCONCLUSIVE: unsettled('Print quality'),
    },
    PACKAGING_ALIGNMENT: {
      PASS: 'The logo and graphic elements are well aligned.',
      FAIL: 'Some graphic elements are misaligned — a potential sign of counterfeiting.',
      NOT_APPLICABLE: "The alignment can't be judged from these photos.",
      INCONCLUSIVE: unsettled('Alignment of the logo'),
    },
    PACKAGING_FINISH: {
      PASS: 'The container is made and finished with care.',
      FAIL: 'The container is poorly finished — a potential sign of counterfeiting.',
      NOT_APPLICABLE: "The container isn't visible enough in the photos.",
      INCONCLUSIVE: unsettled('Finish of the container'),
    },
    SECURITY_HOLOGRAM: {
      PASS: 'The hologram or security label is consistent.',
      FAIL: 'The hologram or security label looks imitated — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No hologram or security label is visible in the photos.',
      INCONCLUSIVE: unsettled('Hologram or security label'),
    },
    SECURITY_TAMPER_SEAL: {
      PASS: 'The tamper-evident seal is intact.',
      FAIL: 'The tamper-evident seal is damaged or has been resealed — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No tamper-evident seal is visible in the photos.',
      INCONCLUSIVE: unsettled('Tamper-evident seal'),
    },
    SECURITY_SERIAL_CODE: {
      PASS: 'The serial number or verification code is well formed.',
      FAIL: 'The serial number or verification code looks wrong — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No serial number is visible in the photos.',
      INCONCLUSIVE: unsettled('Serial number'),
    },
    TRACEABILITY_BATCH_PRINT_METHOD: {
      PASS: 'The batch and date were printed after the label, as expected.',
      FAIL: 'The batch or date is part of the label itself — a potential sign of counterfeiting.',
      NOT_APPLICABLE: "The batch number and date aren't visible in the photos.",
      INCONCLUSIVE: unsettled('Printing of the batch and date'),
    },
    TRACEABILITY_SYMBOL_PROPORTIONS: {
      PASS: 'The legal symbols (PAO, green dot, Triman) have the right proportions.',
      FAIL: 'Some legal symbols (PAO, green dot, Triman) are distorted — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No legal symbol is legible in the photos.',
      INCONCLUSIVE: unsettled('Legal symbols'),
    },
    CONTACT_INFO_MATCH: {
      PASS: "The contact details match the brand's.",
      FAIL: "The contact details differ from the brand's — a potential sign of counterfeiting.",
      NOT_APPLICABLE: WITHOUT_REFERENCE,
      INCONCLUSIVE: unsettled("The brand's contact details"),
      WARNING: 'The contact details differ slightly from those on the official page.',
      NO_OFFICIAL_DATA: "The official page consulted doesn't give contact details.",
    },
    ADDRESS_COMPLETENESS: {
      PASS: "The responsible company's address and the country of manufacture are given.",
      FAIL: "The responsible company's address or the country of manufacture is missing — a potential sign of counterfeiting.",
      NOT_APPLICABLE: "The part of the packaging with the address isn't legible in the photos.",
      INCONCLUSIVE: unsettled('Address and country of manufacture'),
    },
    TYPOGRAPHY_OFFICIAL_MATCH: {
      PASS: "The logo's typeface is the brand's.",
      FAIL: "The logo's typeface isn't the brand's — a potential sign of counterfeiting.",
      NOT_APPLICABLE: WITHOUT_REFERENCE,
      INCONCLUSIVE: unsettled('Typeface of the logo'),
    },
    GLOBAL_LABEL_CONTENT_MATCH: {
      PASS: 'The content of the label matches the official label.',
      FAIL: 'The content of the label differs from the official label — a potential sign of counterfeiting.',
      NOT_APPLICABLE: WITHOUT_REFERENCE,
      INCONCLUSIVE: unsettled('Content of the label'),
    },
    LABEL_INTERNAL_CONSISTENCY: {
      PASS: 'The name, volume and batch agree from one photo to the next.',
      FAIL: 'Some information differs from one photo to the next — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No information appears in more than one photo.',
      INCONCLUSIVE: unsettled('Agreement between the photos'),
    },
    DATE_COHERENCE: {
      PASS: 'The manufacturing and expiry dates are consistent.',
      FAIL: 'The printed dates are impossible (made in the future, or after the expiry) — a potential sign of counterfeiting.',
      EXPIRED:
        "The expiry date has passed: check it on the product, and don't use it if it has expired.",
      PERHAPS_EXPIRED:
        'The expiry date can be read in several ways, and the product may have expired: ask the seller.',
      ONE_DATE: 'Only one date is legible: there is nothing to compare it with.',
      NOT_APPLICABLE: 'No date is legible in the photos.',
      INCONCLUSIVE: unsettled('Dates'),
    },
    SERIAL_CODE_REUSE: {
      PASS: 'Nobody else has scanned this serial number.',
      WARNING: 'Other accounts or shops have already scanned this serial number.',
      FAIL: 'This serial number has been scanned very often, in several countries — a potential sign of counterfeiting.',
      NOT_APPLICABLE: 'No serial number was found in the photos.',
      INCONCLUSIVE: unavailable('Serial number'),
    },
  },
  inconsistencies: {
    gtinChecksumFailed: 'The check digit of the barcode is wrong.',
    visualInspectionFlagged: 'The overall look of the product shows anomalies.',
    qrDomainSuspicious: 'The QR code leads to a suspicious address.',
    gtinMismatch: "The barcodes that were read aren't those of one product.",
    spellingErrorsDetected: 'The text on the packaging has suspicious mistakes.',
    fontAnomaliesDetected: 'The fonts are irregular.',
    machineTranslationDetected: 'Some of the text looks machine-translated.',
    inciOrderSuspicious: 'The order of the ingredients is not plausible.',
    inciNomenclatureSuspicious: 'Some ingredient names are misspelled.',
    inciOfficialMatchSuspicious: 'The ingredients differ from the official formula.',
    packagingPrintQualitySuspicious: 'The print is of poor quality.',
    packagingAlignmentSuspicious: 'Some graphic elements are misaligned.',
    packagingFinishSuspicious: 'The container is poorly finished.',
    securityHologramSuspicious: 'The hologram or security label looks imitated.',
    securityTamperSealSuspicious: 'The tamper-evident seal is damaged or has been resealed.',
    securitySerialCodeSuspicious: 'The serial number looks wrong.',
    traceabilityBatchPrintMethodSuspicious: 'The batch or date is part of the label itself.',
    traceabilitySymbolProportionsSuspicious: 'Some legal symbols are distorted.',
    contactInfoMatchSuspicious: "The contact details differ from the brand's.",
    addressCompletenessSuspicious:
      "The responsible company's address or the country of manufacture is missing.",
    typographyOfficialMatchSuspicious: "The logo's typeface isn't the brand's.",
    globalLabelContentMatchSuspicious: 'The label differs from the official label.',
    labelInternalConsistencySuspicious: 'Some information differs from one photo to the next.',
    dateCoherenceSuspicious: "The manufacturing and expiry dates can't be true.",
    serialCodeReuseWarning: 'Others have already scanned this serial number.',
    serialCodeReuseSevere: 'This serial number has been scanned very often, in several countries.',
    officialReferenceDivergence:
      "An element that identifies the product differs from the brand's official page.",
    officialReferenceWarning: "The packaging differs slightly from the brand's official page.",
    criticalRedFlags: 'A serious anomaly was found in the photos — check it on the product.',
    highRedFlags: 'The photos show anomalies to check.',
  },
  checkDetailsHint: 'Show the details of this check',
  evidence: {
    GTIN_CHECKSUM: {
      PASS: 'The barcode {{gtin}} follows the standard control algorithm (valid checksum).',
      SEVERAL: 'Barcodes read: {{gtin}}.',
      FAIL: "The barcode {{gtin}} doesn't follow the standard control algorithm — a made-up or altered code is the most likely cause.",
    },
    CATALOG_MATCH: {
      PASS: {
        VERIFIED_PAGE:
          'This product is an exact match for one sold by {{pageName}}, a verified shop on {{brandName}}.',
        UNVERIFIED_PAGE:
          'This product matches one sold by {{pageName}} on {{brandName}}, a shop that is not verified yet.',
      },
    },
    OPEN_BEAUTY_FACTS: {
      PASS: 'This product is listed in a public cosmetics database as “{{productName}}”.',
      OTHER_NAME:
        'This database calls the barcode’s product “{{productName}}”. If the packaging names another product, ask the seller where it comes from.',
    },
    QR_DOMAIN: {
      BRAND_SITE:
        "The QR code's link leads to {{domain}}, a known site of the brand. A copy may carry the same link: it isn't enough to tell one.",
      UNKNOWN_SITE:
        "The QR code's link leads to {{domain}}. We don't know whether this site is the brand's: don't judge the product by it alone.",
      PASS: "The QR code's link leads to {{domain}}, an encrypted address without signs of hijacking.",
      FAIL: "The QR code's link leads to {{domain}}, an unreliable target (insecure protocol, known URL shortener, or internal/private network address) — a potential sign of counterfeiting or hijacking.",
    },
    SERIAL_CODE_REUSE: {
      WARNING:
        'This serial number has already been scanned in {{countryCount}} different country(ies). Make sure that you are buying this product in the same country.',
      FAIL: 'Be sure of the seller before buying this product.',
    },
  },
  artisanalDisclaimer: 'Personal or local brand: please check the product carefully.',
  extractedInfo: {
    title: 'Information found on the packaging',
    brand: 'Brand',
    productName: 'Product',
    volume: 'Volume',
    countryOfOrigin: 'Country of manufacture',
    lotNumber: 'Batch number',
    expirationDate: 'Expiry date',
    manufacturingDate: 'Manufacturing date',
    legalSymbolsTitle: 'Marks and symbols seen',
    distributorAddress: 'Distributor/manufacturer address',
    contactEmail: 'Contact e-mail',
    contactPhone: 'Contact phone',
    contactWebsite: 'Website',
    serialCodeValue: 'Serial number',
  },
  serialCodeReuse: {
    showLocalitiesButton: 'See countries and cities',
    localityCountryCity: '{{country}} — {{city}}',
    localityUnknown: 'Unknown place',
  },
  analysis: {
    suspiciousIntro:
      'An element that identifies the product (name, ingredients, volume, manufacturer, barcode or date) does not match. It is not proof on its own: check the points below and the product by hand before deciding.',
    decisionAid:
      'Our system helps you decide: check the product yourself, too, with the advice at the bottom of this page.',
    redFlagsTitle: 'Warning signs',
    severity: {
      LOW: 'Weak clue',
      MEDIUM: 'Anomaly',
      HIGH: 'Major anomaly',
      CRITICAL: 'Serious anomaly',
    },
    location: 'Location: {{location}}',
    positiveSignalsTitle: 'Signs of genuine manufacture',
    variantNote:
      'Some differences may come from an older or newer version of the packaging, or from another market.',
    summaryTitle: 'What the analysis observed',
    photoCoverage_one: '{{described}} of {{count}} photo analysed.',
    photoCoverage_other: '{{described}} of {{count}} photos analysed.',
  },
} satisfies typeof fr;
