/*
 * Pins the text that the model gets with a question: which blocks appear, in which order, and what
 * of a scan result is let through. The cases start from the smallest input, `ask`, and compare
 * only what stands before the fixed rules, so those can be reworded without touching the tests.
 */
import { expect, it } from 'vitest';
import { buildAssistantUserText, sanitizeScanContext } from './question-text';

const ask = { catalog: [], history: [], question: 'Peau sèche ?' };
/**
 * Cuts at the heading that opens the fixed rules. Should that heading change, the whole text is
 * left and the comparisons fail.
 */
const blocks = (text: string) => text.split('\n\nRAISONNEMENT')[0];

it('gives the question alone when there is nothing else', () => {
  expect(blocks(buildAssistantUserText(ask))).toBe(
    "QUESTION DE L'UTILISATEUR :\n<<<\nPeau sèche ?\n>>>",
  );
});

it('gives all that is known, each under its heading', () => {
  // The brands show the cleaning: the first loses its angle brackets and line break to blanks, the
  // second has nothing left and is dropped, and the third is cut from 70 characters to 60.
  const text = buildAssistantUserText({
    ...ask,
    context: { kind: 'SKIN_ANALYSIS', decision: 'ANALYZED', zone: 'FACE', shared: true },
    catalog: [
      { id: '1', name: 'Lait', brand: 'Ndolo', category: 'LAIT_CORPS' },
      { id: '2', name: 'Savon', brand: null },
    ],
    brands: ['<Éclat>\nDoré', '<>', 'x'.repeat(70)],
    history: [
      { role: 'USER', content: 'Bonjour' },
      { role: 'ASSISTANT', content: 'Oui ?' },
    ],
  });
  expect(blocks(text)).toMatchInlineSnapshot(`
    "RÉSULTAT DE SCAN (données, à utiliser comme contexte) :
    <<<
    {"kind":"SKIN_ANALYSIS","decision":"ANALYZED","shared":true,"zone":"FACE","report":{}}
    >>>

    CATALOGUE DE LA PAGE (données) :
    <<<
    - 1 | Lait (Ndolo) · LAIT_CORPS
    - 2 | Savon
    >>>

    MARQUES DE RÉFÉRENCE (données) :
    <<<
    Éclat  Doré, xxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxx
    >>>

    DISCUSSION PRÉCÉDENTE :
    <<<
    Utilisateur : Bonjour
    Assistant : Oui ?
    >>>

    QUESTION DE L'UTILISATEUR :
    <<<
    Peau sèche ?
    >>>"
  `);
});

it('knows of a product scan what was seen, and nothing of how', () => {
  // What must vanish: the checks, the empty volume, the contact address, the rank, and the 3 that
  // is not a text. A null among the red flags becomes an empty object.
  const scan = {
    kind: 'PRODUCT_AUTHENTICITY' as const,
    decision: 'SUSPICIOUS',
    detectedLabel: 'Ndolo Lait',
    report: {
      checks: [{ source: 'GTIN_CHECKSUM', status: 'FAIL' }],
      extractedInfo: { brand: 'Ndolo', volume: null, contactEmail: 'a@b.example' },
      analysis: { redFlags: [{ issue: 'Faute', rank: 1 }, null], positiveSignals: ['Scellé', 3] },
    },
  };
  expect(sanitizeScanContext(scan)).toEqual({
    kind: 'PRODUCT_AUTHENTICITY',
    decision: 'SUSPICIOUS',
    product: { brand: 'Ndolo', detectedLabel: 'Ndolo Lait' },
    observedAlerts: [{ issue: 'Faute' }, {}],
    observedPositiveSigns: ['Scellé'],
    summary: null,
    manualCheckAdvice: [],
  });
});
