type Branch = Record<string, unknown>;

const isBranch = (texts: unknown): texts is Branch => typeof texts === 'object' && texts !== null;

function merge(first: Branch, later: Branch): Branch {
  const all = { ...first };
  for (const [key, texts] of Object.entries(later)) {
    const own = all[key];
    all[key] = isBranch(own) && isBranch(texts) ? merge(own, texts) : texts;
  }
  return all;
}

/**
 * Both parts of a language's texts, branch by branch. No file may be in both: a browser would have to load what the
 * parts share before the first one.
 */
export const allTexts = <First extends object, Later extends object>(first: First, later: Later) =>
  merge(first as Branch, later as Branch) as First & Later;
