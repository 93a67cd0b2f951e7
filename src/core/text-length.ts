// Limits count UTF-16 code units, as text fields do; zod's own `min` and `max` count code points.
export const atLeast = (length: number) => (text: string) => text.length >= length;
export const atMost = (length: number) => (text: string) => text.length <= length;

/** The start of a text, without halving its last character. */
export const cutText = (text: string, length?: number) =>
  text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '');
