/*
 * Tests how `decision.ts` reads an answer whose parts may be missing or malformed. The cases cover
 * the picking of checks and warnings, the finding and removing of photo addresses, and the wording
 * of scores, distances and plain facts.
 */
import { expect, it } from 'vitest';
import { distanceOf, factOf, photosOf, readDecision, scoreOf, withoutPhotos } from './decision.ts';

it('reads the first run of each check, and all warnings in the order of the checks', () => {
  const view = readDecision({
    ip_analyses: [{ warnings: [{ short_description: 'VPN' }] }],
    id_verifications: [{ full_name: 'Awa', warnings: [{ short_description: 'Flou' }] }, { x: 1 }],
    face_matches: [],
    liveness_checks: 'broken',
  });
  expect(view.idv?.full_name).toBe('Awa');
  expect([view.faceMatch, view.liveness]).toEqual([null, null]);
  // The input names `ip_analyses` first, yet 'Flou' comes before 'VPN': the order is that of the
  // `checks` object in `readDecision`.
  expect(view.warnings.map((warning) => warning.short_description)).toEqual(['Flou', 'VPN']);
  for (const nothing of [null, {}, [], 'text', { id_verifications: [null] }]) {
    expect(readDecision(nothing).hasAnything).toBe(false);
  }
});

it('finds the photos that a decision names', () => {
  const decision = {
    id_verifications: [{ front_image: 'https://a.test/f', back_image: null, portrait_image: 7 }],
    face_matches: [{ target_image: 'https://a.test/t' }],
  };
  expect(photosOf(decision)).toEqual([
    { docType: 'ID_FRONT', address: 'https://a.test/f' },
    { docType: 'FACE_TARGET', address: 'https://a.test/t' },
  ]);
  expect(photosOf(withoutPhotos(decision, ['ID_FRONT']))).toEqual([
    { docType: 'FACE_TARGET', address: 'https://a.test/t' },
  ]);
  // `withoutPhotos` deletes from a clone, so the decision passed in still names both.
  expect(photosOf(decision)).toHaveLength(2);
});

// Zero counts as a known distance, and a direction without an entry in `COMPASS`, such as 'NNE',
// stays as it is.
it.each([
  [scoreOf(87.5), '88%'],
  [scoreOf('87'), null],
  [distanceOf({ distance: 12.4, direction: 'SW' }), '12 km (SO)'],
  [distanceOf({ distance: 0 }), '0 km'],
  [distanceOf({ distance: 3, direction: 'NNE' }), '3 km (NNE)'],
  [distanceOf(null), null],
  [factOf({ nested: true }), null],
  [factOf(''), null],
])('words a finding: %s', (text, expected) => expect(text).toBe(expected));
