/** Is the last digit of a barcode's number the one that the others ask for? */
export function hasValidCheckDigit(gtin: string): boolean {
  const digits = [...gtin].reverse().map(Number);
  const sum = digits.reduce((total, digit, place) => total + digit * (place % 2 === 0 ? 1 : 3), 0);
  return sum % 10 === 0;
}

/** The same product has the same number, however many zeros lead it. */
export const isSameGtin = (one: string, other: string): boolean =>
  one.padStart(14, '0') === other.padStart(14, '0');
