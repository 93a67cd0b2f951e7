export const REVEAL_TICK_MS = 30;

/** The words of an answer and the blanks between them, and how many of both appear with each tick. */
export function revealPlan(content: string): { tokens: string[]; perTick: number } {
  const tokens = content.match(/\s+|\S+/g) ?? [];
  const words = tokens.filter((token) => token.trim()).length;
  const duration = Math.min(Math.max(18 * words, 800), 3000);
  return { tokens, perTick: Math.max(Math.ceil(tokens.length / (duration / REVEAL_TICK_MS)), 1) };
}

const isOdd = (text: string, mark: string) => text.split(mark).length % 2 === 0;

/** Closes the bold and code marks that the rest of the answer would close. */
export function balancedPartial(text: string): string {
  const bold = isOdd(text, '**') ? `${text}**` : text;
  return isOdd(bold, '`') ? `${bold}\`` : bold;
}
