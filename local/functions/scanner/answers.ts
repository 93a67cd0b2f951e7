/*
 * Answers the scanner's questions from the demo's fixed products instead of asking a model.
 * Inspection and comparison both begin by having the photo recognised, and a photo that matches no
 * product gives an empty result, not an error. The inspection retells what the matched scan holds
 * about its packaging. The comparison sets that packaging against the maker's page, but only if
 * the question itself names the page. The two searches look at nothing and find nothing.
 */
import type { AiQuestion } from '../../../supabase/functions/_shared/ai/model.ts';
import { BRAND_SITE } from './products.ts';
import { recognise } from './recognise.ts';

/**
 * One object shared by all calls and spread only one level deep, so its lists must not be changed
 * in place. A match lays its own values over it; `variantOrOldPackagingPossible` is the field that
 * keeps the value from here.
 */
const NOTHING_SEEN = {
  isReadable: false,
  photosDescribed: 0,
  packagingText: '',
  info: {},
  checks: [],
  redFlags: [],
  positiveSignals: [],
  evidenceSummary: '',
  physicalCheckAdvice: [],
  variantOrOldPackagingPossible: false,
};

/** Sees the demo's products, and nothing on any other photo. */
async function inspect(question: AiQuestion) {
  const scan = await recognise(question);
  if (!scan) return NOTHING_SEEN;
  const { name, seen } = scan;
  // Karité and aloe have no gtin: the empty string keeps the field a string in `info`.
  const { brand, volume, gtin = '' } = seen;
  // The base comes first so that what follows replaces it. In the same way `seen.more` comes last
  // in `info` and wins over a basic field of the same name. Photos are counted over the whole
  // question, whether or not they are the one recognised.
  return {
    ...NOTHING_SEEN,
    isReadable: true,
    photosDescribed: question.content.filter((part) => typeof part !== 'string').length,
    packagingText: `${brand}\n${name}\n${volume}\nIngrédients : ${seen.ingredients.join(', ')}`,
    info: {
      ...{ brand, productName: name, volume, gtin, ...seen.more },
      legalSymbolsObserved: ['Durée après ouverture : 12 mois'],
    },
    checks: (seen.checks ?? []).map(([source, evidence]) => ({ source, status: 'FAIL', evidence })),
    redFlags: (seen.redFlags ?? []).map(([severity, issue, evidence, location]) => ({
      ...{ severity, issue, evidence, location },
    })),
    positiveSignals: seen.positiveSignals ?? [],
    evidenceSummary: seen.summary,
    physicalCheckAdvice: seen.advice,
  };
}

async function compare(question: AiQuestion) {
  const scan = await recognise(question);
  // Without a scan or an official page this text ends in "undefined". It is never handed out,
  // because the guard below returns when `official` is missing.
  const url = `https://${BRAND_SITE}${scan?.official?.path}`;
  // Only the first part of the question counts. It must be text that contains the full address; an
  // address in a later part is not noticed.
  const [request] = question.content;
  const isGiven = typeof request === 'string' && request.includes(url);
  const { official, seen } = scan ?? {};
  if (!isGiven || !official || !seen) {
    return {
      sources: [],
      divergences: [],
      variantOrOldPackagingPossible: false,
      summary: 'Aucune page officielle.',
    };
  }
  // Volumes are compared as exact strings. The sun cream has 75 ml on the tube and 50 ml on the
  // page, which makes one contradiction; the serum has 30 ml on both, which makes none.
  // Ingredients that differ, as the milk's do, add no divergence here: both lists are handed over
  // for the asker to compare.
  return {
    sources: [{ url, isOfficial: true, reason: 'Page du produit sur le site de la marque.' }],
    divergences:
      official.volume === seen.volume
        ? []
        : [
            {
              field: 'NET_QUANTITY',
              kind: 'CONTRADICTION',
              packagingText: seen.volume,
              officialText: official.volume,
              sourceUrl: url,
              explanation: `La marque ne vend ce produit qu’en ${official.volume}.`,
            },
          ],
    comparedFields: ['BRAND_NAME', 'PRODUCT_NAME', 'NET_QUANTITY', 'INGREDIENTS', 'WEBSITE'],
    ingredientLists: {
      officialIngredients: official.ingredients,
      officialSourceUrl: url,
      packagingIngredients: seen.ingredients,
      packagingListComplete: true,
    },
    variantOrOldPackagingPossible: false,
    summary: 'L’emballage a été comparé à la page du produit sur le site de la marque.',
  };
}

/**
 * The keys are the names under which questions are looked up, so renaming one cuts its answer off.
 */
export const SCANNER_ANSWERS = {
  product_visual_inspection: inspect,
  product_official_reference_check: compare,
  // Finds nothing even for the demo's own brand, whose site is given by the Wikidata answers in
  // web.ts.
  brand_official_site_search: () => ({ found: false, domain: '', reason: 'Aucun site trouvé.' }),
  official_product_page_search: () => ({ urls: [] }),
};
