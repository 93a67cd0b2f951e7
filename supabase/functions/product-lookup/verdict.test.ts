/*
 * Checks how findings about a product become a decision and a report, and how a model's raw answer
 * becomes an inspection. The verdict tests start from a common set of findings in which nothing
 * grave is wrong, and change one part at a time. Their inspections pass through the real reader
 * instead of being written by hand, so those tests depend on both steps. The tables at the end
 * test the reader alone, on malformed parts, barcodes and serial numbers.
 */
import { describe, expect, it } from 'vitest';
import type { AuthenticityRedFlag, RedFlagSeverity } from '../../../src/features/scanner/report.ts';
import { check } from './codes.ts';
import { readInspection } from './inspection.ts';
import type { OfficialLookup } from './official-reference.ts';
import { type Findings, judge } from './verdict.ts';

/**
 * The flags differ in severity alone, so the decisions below can't depend on their wording.
 */
const flag = (severity: RedFlagSeverity): AuthenticityRedFlag => ({
  severity,
  issue: 'x',
  evidence: '',
  location: null,
});
/**
 * The starting point for the official side: no domain, hence nothing to compare the product with.
 */
const unknownBrand: OfficialLookup = {
  outcome: 'NO_DOMAIN',
  brandNotFound: true,
  domains: [],
};
/**
 * Spread over the unknown brand, this replaces the outcome, the domains and the evaluation but
 * leaves brandNotFound true.
 */
const onOfficialPage: Partial<OfficialLookup> = {
  outcome: 'FOUND',
  domains: ['marque.com'],
  evaluation: {
    status: 'PASS',
    officialSources: [],
    divergences: [],
    comparedFields: ['INGREDIENTS'],
    variantOrOldPackagingPossible: false,
    summary: '',
  },
};
/**
 * The overrides come last and replace whole members: a test that passes its own inspection gets
 * none of the flags given here. By default one check passes and the allergens fail, which still
 * gives AUTHENTIC.
 */
const findings = (more: Partial<Findings> = {}, flags: RedFlagSeverity[] = []): Findings => ({
  photoCount: 1,
  inspection: readInspection({
    isReadable: true,
    photosDescribed: 1,
    redFlags: flags.map(flag),
    checks: [
      { source: 'INCI_ALLERGENS', status: 'FAIL', evidence: '' },
      { source: 'TEXT_SPELLING', status: 'PASS', evidence: '' },
    ],
  })!,
  official: unknownBrand,
  checks: [],
  isOtherGtin: false,
  ...more,
});
/**
 * A passed date is a warning and leads to INSUFFICIENT; the failed check below, with dates that
 * can't be right, leads to SUSPICIOUS.
 */
const tooOld = { checks: [check('DATE_COHERENCE', 'WARNING', { ending: 'EXPIRED' })] };
const badDates = { checks: [check('DATE_COHERENCE', 'FAIL')] };

describe('the verdict', () => {
  // Severities add up. One LOW and one MEDIUM change nothing, but three MEDIUM or one HIGH
  // withhold the verdict, and two HIGH or one CRITICAL make a counterfeit. A failed date check is
  // merely suspicious alone, and tips a single HIGH over to COUNTERFEIT.
  it.each<[string, Partial<Findings>, RedFlagSeverity[], string]>([
    ['nothing', {}, [], 'AUTHENTIC'],
    ['details', {}, ['LOW', 'MEDIUM'], 'AUTHENTIC'],
    ['many small faults', {}, ['MEDIUM', 'MEDIUM', 'MEDIUM'], 'INSUFFICIENT'],
    ['one grave fault', {}, ['HIGH'], 'INSUFFICIENT'],
    ['two grave faults', {}, ['HIGH', 'HIGH'], 'COUNTERFEIT'],
    ['proof', {}, ['CRITICAL'], 'COUNTERFEIT'],
    ['a date that has passed', tooOld, [], 'INSUFFICIENT'],
    ['impossible dates', badDates, [], 'SUSPICIOUS'],
    ['impossible dates and a grave fault', badDates, ['HIGH'], 'COUNTERFEIT'],
    ['another product’s barcode', { isOtherGtin: true }, [], 'SUSPICIOUS'],
  ])('with %s', (_, more, flags, decision) => {
    expect(judge(findings(more, flags)).decision).toBe(decision);
  });

  // The overall look may not contradict its parts: a flag or a failed check gives DETAILS even
  // when the rest passes, and an inconclusive check gives MIXED instead of PASS.
  it.each<[string, RedFlagSeverity[], string, string]>([
    ['a small flag', ['LOW'], 'PASS', 'DETAILS'],
    ['a failed check', [], 'FAIL', 'DETAILS'],
    ['nothing at all', [], 'INCONCLUSIVE', 'MIXED'],
    ['only good signs', [], 'PASS', 'PASS'],
  ])('says of the look, with %s, what the rest says', (_, flags, status, ending) => {
    const inspection = readInspection({
      isReadable: true,
      photosDescribed: 1,
      redFlags: flags.map(flag),
      checks: [{ source: 'FONT_ANOMALY', status, evidence: '' }],
    })!;
    const { checks } = judge(findings({ inspection })).verification_report;
    // The answer above lists only FONT_ANOMALY; this entry sums up the visual findings in the
    // report.
    const look = checks.find(({ source }) => source === 'VISUAL_INSPECTION');
    expect(look?.detail).toBe(`authenticity.checks.VISUAL_INSPECTION.${ending}`);
    // Without an official page there is no formula to compare, so the check must not read as
    // passed or failed.
    const formula = checks.find(({ source }) => source === 'INCI_OFFICIAL_MATCH');
    expect(formula?.detail).toMatch('NOT_APPLICABLE');
  });

  // Here the official page agrees with the product, and still one failed security or consistency
  // check is enough to withhold AUTHENTIC. A failed alignment is not.
  it.each([
    ['SECURITY_HOLOGRAM', 'INSUFFICIENT'],
    ['SECURITY_TAMPER_SEAL', 'INSUFFICIENT'],
    ['SECURITY_SERIAL_CODE', 'INSUFFICIENT'],
    ['LABEL_INTERNAL_CONSISTENCY', 'INSUFFICIENT'],
    ['PACKAGING_ALIGNMENT', 'AUTHENTIC'],
  ])('weighs a failed %s, on its official page’s product, as %s', (source, decision) => {
    const inspection = readInspection({
      isReadable: true,
      photosDescribed: 2,
      positiveSignals: ['Impression : nette.'],
      checks: [{ source, status: 'FAIL', evidence: '' }],
    })!;
    // The official evaluation passes, so the failed check is what lowers the decision.
    const official = { ...unknownBrand, ...onOfficialPage };
    expect(judge(findings({ inspection, official, photoCount: 2 })).decision).toBe(decision);
  });

  // An unknown brand may simply be a small one, and the disclaimer says so. From HIGH upwards the
  // flags speak against that, and it must go.
  it.each<[string, RedFlagSeverity[], boolean]>([
    ['nothing', [], true],
    ['a detail', ['MEDIUM'], true],
    ['a misspelt name', ['HIGH'], false],
    ['a badly misspelt name', ['CRITICAL'], false],
  ])('with %s, calls an unknown brand %j a local one: %s', (_, flags, isLocal) => {
    const { verification_report } = judge(findings({}, flags));
    expect(verification_report.showArtisanalDisclaimer).toBe(isLocal);
  });

  it('calls nothing genuine for photos of which none served', () => {
    const inspection = readInspection({
      isReadable: true,
      photosDescribed: 0,
      positiveSignals: ['Impression : nette.'],
      checks: [{ source: 'TEXT_SPELLING', status: 'PASS', evidence: '' }],
    })!;
    // The answer claims to be readable, but with no photo described the reader turns that into
    // false. Neither the good signs nor the passing official page below may then lift the
    // decision.
    expect(inspection.isReadable).toBe(false);
    const official = { ...unknownBrand, ...onOfficialPage };
    expect(judge(findings({ inspection, official })).decision).toBe('INSUFFICIENT');
  });

  // An inconclusive check is no evidence in favour. The absence of faults alone must not give
  // AUTHENTIC.
  it('doesn’t call a product genuine on which nothing could be checked', () => {
    const inspection = readInspection({
      isReadable: true,
      photosDescribed: 1,
      checks: [{ source: 'TEXT_SPELLING', status: 'INCONCLUSIVE', evidence: '' }],
    })!;
    expect(judge(findings({ inspection })).decision).toBe('INSUFFICIENT');
  });

  // With no official page and a single photo, none of these three passes has anything to rest on.
  // They stay listed in the report but lose both their status and their evidence.
  it('counts nothing that a model says from memory, nor a photo that agrees with itself', () => {
    const inspection = readInspection({
      isReadable: true,
      photosDescribed: 1,
      checks: [
        'TYPOGRAPHY_OFFICIAL_MATCH',
        'GLOBAL_LABEL_CONTENT_MATCH',
        'LABEL_INTERNAL_CONSISTENCY',
      ].map((source) => ({ source, status: 'PASS', evidence: 'Comme toujours.' })),
    })!;
    const { decision, verification_report } = judge(findings({ inspection }));
    expect(decision).toBe('INSUFFICIENT');
    const { checks } = verification_report;
    // Catches either leftover: a check that still passes, or one that kept the model's sentence.
    expect(checks.filter(({ status, evidence }) => status === 'PASS' || evidence)).toEqual([]);
    expect(checks.map(({ source }) => source)).toContain('TYPOGRAPHY_OFFICIAL_MATCH');
  });

  it('accuses nobody for allergens that aren’t named', () => {
    // By severity alone, a CRITICAL and a HIGH flag would make a counterfeit. Their subject,
    // missing allergens, must take that weight away.
    const redFlags = ['CRITICAL', 'HIGH'].map((severity) => ({
      ...flag(severity as RedFlagSeverity),
      issue: 'Allergènes absents',
    }));
    const inspection = readInspection({
      isReadable: true,
      photosDescribed: 1,
      redFlags,
      checks: [{ source: 'TEXT_SPELLING', status: 'PASS' }],
    })!;
    expect(judge(findings({ inspection })).decision).toBe('AUTHENTIC');
  });

  it('is no surer of a product for the pages that only its packaging names', () => {
    // Both runs have the same passing evaluation and differ only in the domains. Without one, the
    // confidence falls from 0.8 to 0.6 and the formula no longer counts as matched.
    const judged = (domains: string[]) => {
      const official = { ...unknownBrand, ...onOfficialPage, domains };
      const { confidence, verification_report } = judge(findings({ official }));
      const { checks } = verification_report;
      const formula = checks.find(({ source }) => source === 'INCI_OFFICIAL_MATCH')?.status;
      return { confidence, formula };
    };
    expect(judged(['marque.com'])).toEqual({ confidence: 0.8, formula: 'PASS' });
    expect(judged([])).toEqual({ confidence: 0.6, formula: 'NOT_APPLICABLE' });
  });

  it('names each source once, and never fails a product for unnamed allergens', () => {
    const { checks, showArtisanalDisclaimer } = judge(findings()).verification_report;
    expect(new Set(checks.map(({ source }) => source)).size).toBe(checks.length);
    // The default findings hold a FAIL for this source, which the report softens to a warning.
    expect(checks.find(({ source }) => source === 'INCI_ALLERGENS')?.status).toBe('WARNING');
    expect(showArtisanalDisclaimer).toBe(true);
  });
});

it('reads an inspection without its malformed parts', () => {
  // Each malformed part is dropped or emptied by itself, without losing the rest: "two" becomes 0,
  // the numeric volume null, and the unknown source and severity disappear. Of the two
  // FONT_ANOMALY entries a single one remains.
  const read = readInspection({
    isReadable: true,
    photosDescribed: 'two',
    packagingText: 'é'.repeat(9000),
    info: {
      brand: ' Éclat ',
      volume: 7,
      gtin: '6 170001 234019',
      legalSymbolsObserved: ['PAO', 3],
    },
    checks: [
      { source: 'FONT_ANOMALY', status: 'FAIL', evidence: 'a' },
      { source: 'FONT_ANOMALY', status: 'PASS', evidence: 'b' },
      { source: 'SERIAL_CODE_REUSE', status: 'FAIL', evidence: '' },
    ],
    redFlags: [flag('HIGH'), { severity: 'AWFUL', issue: 'x' }, null],
  });
  // Arrays must match in length here, so the dropped entries are tested too, while members not
  // named are ignored.
  expect(read).toMatchObject({
    photosDescribed: 0,
    info: { brand: 'Éclat', volume: null, legalSymbolsObserved: ['PAO'] },
    gtins: ['6170001234019'],
    checks: [{ source: 'FONT_ANOMALY', status: 'PASS' }],
    redFlags: [{ severity: 'HIGH' }],
  });
  // One more than the 8000 characters that rankReferencePages reads of a packaging text.
  expect(read?.packagingText).toHaveLength(8001);
  // Some answers are refused whole: no object, a flag that isn't a boolean, or a readable claim
  // with nothing read. An unreadable one needs no more than its flag.
  for (const broken of [null, { isReadable: 'yes' }, { isReadable: true, photosDescribed: 2 }]) {
    expect(readInspection(broken)).toBeNull();
  }
  expect(readInspection({ isReadable: false })?.isReadable).toBe(false);
});

// Spaces and hyphens inside a number are dropped and a semicolon separates two numbers. Nine
// digits are too few for a barcode.
it.each([
  ['6 170001 234019', ['6170001234019']],
  ['6170001234019 ; 4005808-123452', ['6170001234019', '4005808123452']],
  ['617000123', []],
  ['', []],
])('reads the barcodes in "%s"', (gtin, gtins) => {
  const answer = { isReadable: true, packagingText: 'Crème', info: { gtin } };
  expect(readInspection(answer)?.gtins).toEqual(gtins);
});

/**
 * Pairs a code with null, for the many values that must not pass as a serial number.
 */
const none = (code: string): [string, null] => [code, null];

// A serial number must be more than a repeat of the batch or the date. "NB2406-000123" passes
// because it goes on after the batch, while "NB24O6" is the batch with a letter O read for the
// zero.
it.each([
  ['A81723K9', 'A81723K9'],
  ['NB2406-000123', 'NB2406-000123'],
  ['LOT NB2406', null],
  ['NB2406 06/2029', null],
  ['6170001234019', null],
  ['06/2029', null],
  ['04-1234', null],
  ['27/COS/2015', null],
  // The batch, read twice.
  ['NB24O6', null],
  ['LOT NB24O6', null],
  ['N82406 06/2029', null],
  // Registrations, licences and standards.
  ...['A1-1234', '04-1234L', 'NAFDAC 04-1234', '国妆特字G20190123', 'G20190123'].map(none),
  ...['粤妆20160012', 'NOT200012345K', 'NA18201234567', '10-1-6100012345'].map(none),
  ...['12345/20/CBMP-QLD', 'NSOC12345-18PE', 'GB/T 29680', 'XK16-108 0123'].map(none),
  // With their own label.
  ...['MFG LIC NO KTK/25/2009', 'Batch No: AB12345', 'UFI: 1234-5678-ABCD'].map(none),
  ['SN: 8F3K-92LM', 'SN: 8F3K-92LM'],
  // Told by what stands before them.
  ['77Q1234', null],
  ['88Q1234', null],
  ['99Q1234', '99Q1234'],
  ['N/A', null],
])('takes %s for the serial number %s', (serialCodeValue, serial) => {
  const info = { lotNumber: 'NB2406', expirationDate: '06/2029', serialCodeValue };
  // Each value is also printed after "S/N", so that label alone can't save it: 77Q1234 and 88Q1234
  // are refused because they stand after a batch label as well. The first is printed there with a
  // space, which must not hide it.
  const packagingText = `NAFDAC REG. NO: 04-1234\nMfg. Lic. No. 27/COS/2015\nBatch: 77Q 1234\n批号：88Q1234\nLOT NB2406 S/N 99Q1234\nS/N ${serialCodeValue}`;
  expect(readInspection({ isReadable: true, packagingText, info })?.info.serialCodeValue).toBe(
    serial,
  );
});
