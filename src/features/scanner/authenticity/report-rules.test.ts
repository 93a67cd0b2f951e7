import { expect, it } from 'vitest';
import type { AuthenticityCheck, AuthenticityRedFlag } from '../report';
import {
  capAllergenFlags,
  softenAllergenCheck,
  splitLeadLabel,
  splitSentences,
} from './report-rules';

it('turns a failed allergen check, and no other, into a warning', () => {
  const check = (source: AuthenticityCheck['source'], status: AuthenticityCheck['status']) => ({
    source,
    status,
    detail: `authenticity.checks.${source}.${status}`,
  });
  const soft = check('INCI_ALLERGENS', 'WARNING');
  expect(softenAllergenCheck(check('INCI_ALLERGENS', 'FAIL'))).toEqual(soft);
  for (const other of [soft, check('INCI_ORDER', 'FAIL')]) {
    expect(softenAllergenCheck(other)).toBe(other);
  }
});

it('never shows a missing allergen as grave', () => {
  const flag = (severity: AuthenticityRedFlag['severity'], issue: string) => ({
    severity,
    issue,
    evidence: 'allergènes',
    location: null,
  });
  const flags = [
    flag('CRITICAL', 'Allergènes non isolés'),
    flag('LOW', 'Allergènes'),
    flag('CRITICAL', 'Logo déformé'),
  ];
  expect(capAllergenFlags(flags).map(({ severity }) => severity)).toEqual([
    'MEDIUM',
    'LOW',
    'CRITICAL',
  ]);
});

it.each([
  ["Le logo est net. L'étiquette est droite.", ['Le logo est net.', "L'étiquette est droite."]],
  ['Voir le numéro, cf. Réf 12. Fin.', ['Voir le numéro, cf. Réf 12.', 'Fin.']],
  ['Il est écrit « Fabriqué en France. Réf 12 » sur la boîte.', 1],
  ['Prix 3.5 euros. ok', 1],
  ['Vraiment ? Oui... Été sec !', ['Vraiment ?', 'Oui...', 'Été sec !']],
  ["L'huile d'argan. C'est net.", 2],
  [' \n ', []],
])('cuts %j into sentences', (text, sentences) => {
  const cut = splitSentences(text);
  if (typeof sentences === 'number') expect(cut).toHaveLength(sentences);
  else expect(cut).toEqual(sentences);
});

it.each([
  ['Odeur : légère et florale', 'Odeur', 'Légère et florale'],
  ['Note. Voir : ceci', null, 'Note. Voir : ceci'],
  ['un deux trois quatre cinq six sept huit : non', null, undefined],
  ['À 10:30 le produit : arrive', null, undefined],
  [' Sans étiquette ', null, 'Sans étiquette'],
])('finds the label of %j', (line, label, text = line) => {
  expect(splitLeadLabel(line)).toEqual({ label, text });
});
