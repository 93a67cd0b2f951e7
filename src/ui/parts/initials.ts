/** A whole number below `n` that is always the same for the same text (32-bit FNV-1a). */
export function hashStringToIndex(text: string, n: number): number {
  let hash = 2166136261;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 16777619);
  return Math.abs(hash) % n;
}

/** The initials for an avatar without a picture: "Awa Marie Diop" gives "AD", "awa" gives "AW". */
export function initialsOf(name: string): string {
  const words = name
    .trim()
    .split(/\s+/)
    .filter(Boolean)
    .map((word) => [...word]);
  const [first, last] = [words[0], words.at(-1)];
  if (!first || !last) return '?';
  const letters = words.length === 1 ? first.slice(0, 2) : [first[0], last[0]];
  return letters.join('').toUpperCase();
}
