// Limits count UTF-16 code units, as text fields do; zod's own `min` and `max` count code points.
export const atLeast = (length: number) => (text: string) => text.length >= length;
export const atMost = (length: number) => (text: string) => text.length <= length;
