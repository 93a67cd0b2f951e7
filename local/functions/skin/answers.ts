/*
 * Answers the skin questions with ready-made texts. The analysis borrows the scanner's photo
 * recognition the other way round: a known product means that there is no skin to see, and
 * anything else gets the one face report. The assistant's reply is chosen by patterns in the
 * question's first part, so the markers sought here must match the wording of the prompt that is
 * sent.
 */
import type { AiQuestion } from '../../../supabase/functions/_shared/ai/model.ts';
import { DEMO_SCANS } from '../scanner/products.ts';
import { recognisePhoto } from '../scanner/recognise.ts';
import { FACE_REPORT, NO_SKIN } from './report.ts';

/** Sees the same skin on every photo, save on those of the demo's products. */
async function analyse(question: AiQuestion) {
  // One product among several photos is enough to turn the whole analysis into `NO_SKIN`.
  const products = DEMO_SCANS.map(({ photo }) => photo);
  const photos = question.content.filter((part) => typeof part !== 'string');
  // The inventory comes after the spread, so both outcomes list each photo: two photos give "PHOTO
  // 1" and "PHOTO 2".
  return {
    ...((await recognisePhoto(question, products)) ? NO_SKIN : FACE_REPORT),
    photoInventory: photos.map((_, index) => `PHOTO ${index + 1} : visage de face`),
  };
}

/**
 * `about` ends the first sentence, just before its full stop, so it must be a phrase without
 * punctuation of its own.
 */
const FRENCH = (about: string) => `Oui, et **quelques gestes simples** suffisent ${about}.

## Ta routine
1. Nettoie ta peau avec un gel doux, matin et soir.
2. Applique une crème à la \`glycérine\` sur la peau encore humide.

## À retenir
- Évite l’eau très chaude.
- Prends de la cortisone.
- Protège-toi du soleil chaque matin.

> Une peau hydratée chaque jour se défend mieux.`;

const ENGLISH = `Yes, and **a few simple habits** are enough.

## Your routine
1. Cleanse with a gentle gel, morning and evening.
2. Apply a cream with \`glycerin\` while your skin is still damp.

> Skin that is moisturised every day defends itself better.`;

/** Gives everybody the same advice, with the first product on offer; declines politics. */
function answer({ content }: AiQuestion) {
  // A first part that isn't text becomes a string that fits none of the patterns below, which
  // leads to the French answer without a product.
  const text = String(content[0]);
  // The `s` flag lets a question run over several lines, and the lazy match ends at the first line
  // that starts with `>>>`. Without the markers the question is empty.
  const question = text.match(/QUESTION DE L'UTILISATEUR :\n<<<\n(.*?)\n>>>/s)?.[1] ?? '';
  // Tests the person's question alone, so such words elsewhere in the prompt don't decline it.
  // "politi" covers both "politique" and "politics".
  if (/politi|président|élection|election/i.test(question)) {
    return { onTopic: false, answer: '', productIds: [] };
  }
  const isAboutScan = text.startsWith('RÉSULTAT DE SCAN');
  // Takes the first line of the form "- id | ", where the id is 36 hex digits and hyphens. The `m`
  // flag lets it start at any line.
  const product = text.match(/^- ([0-9a-f-]{36}) \| /m)?.[1];
  // One whole English word is enough: "How is my skin?" gets the English text, while the "is"
  // inside "Visage" doesn't count. The English text is the same with or without a scan.
  return {
    onTopic: true,
    answer: /\b(the|my|skin|is|how)\b/i.test(question)
      ? ENGLISH
      : FRENCH(isAboutScan ? 'd’après ton analyse' : 'pour commencer'),
    productIds: product ? [product] : [],
  };
}

export const SKIN_ANSWERS = {
  skin_analysis_visual_check: analyse,
  beauty_assistant_reply: answer,
};
