/** From how many characters a text is folded; a post's, unless another is given. */
export const POST_COLLAPSE_THRESHOLD = 150;
export const SINGLE_LINE_THRESHOLD = 60;
export const MESSAGE_COLLAPSE_THRESHOLD = 600;

/** Texts below this many characters seldom take a second line. */
const SENTENCE = 60;

/**
 * French puts a blank before these marks, at which no line may break; nor may one between a number and its
 * unit, or in "e-mail". `Txt` does this by itself.
 */
export const keepMarks = (text: string) => {
  const kept = text
    .replace(/ (?=[:;?!»])/g, '\u00A0')
    .replace(/« /g, '«\u00A0')
    .replace(/(\d) (?=(ms|min|h|jours?|days?|mois|e-mails?|FCFA)\b)/g, '$1\u00A0');
  // Short texts keep the plain hyphen, with which browsers find them on the page.
  return text.length < SENTENCE ? kept : kept.replace(/\b(e)-(?=mail)/gi, '$1\u2011');
};

/** A text without its line breaks, for places that show only its first lines. */
export const withoutBreaks = (text: string) => text.replace(/\s+/g, ' ');

/** The start of a text that is too long, or nothing for one that is shown whole. */
export function foldText(text: string, threshold: number): string | null {
  if (text.length <= threshold) return null;
  // A character of two code units that would be halved is left out.
  const start = text.slice(0, threshold).replace(/[\ud800-\udbff]$/, '');
  return `${start.trimEnd()}…`;
}
