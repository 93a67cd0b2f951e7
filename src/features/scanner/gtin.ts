/** The whole number behind the short form that small packagings carry (UPC-E). */
function expanded(gtin: string): string | null {
  const [, system, a, b, c, d, e, last, check] =
    /^([01])(\d)(\d)(\d)(\d)(\d)(\d)(\d)$/.exec(gtin) ?? [];
  if (!last) return null;
  const [maker, item] =
    last <= '2'
      ? [`${a}${b}${last}00`, `00${c}${d}${e}`]
      : last === '3'
        ? [`${a}${b}${c}00`, `000${d}${e}`]
        : last === '4'
          ? [`${a}${b}${c}${d}0`, `0000${e}`]
          : [`${a}${b}${c}${d}${e}`, `0000${last}`];
  return `${system}${maker}${item}${check}`;
}

function checkDigitFits(gtin: string): boolean {
  const digits = [...gtin].reverse().map(Number);
  const sum = digits.reduce((total, digit, place) => total + digit * (place % 2 === 0 ? 1 : 3), 0);
  return sum % 10 === 0;
}

/** What eight digits may stand for; all other numbers stand for themselves. */
const readingsOf = (gtin: string): string[] =>
  [gtin, expanded(gtin)].filter((number) => number !== null);

/** Is the last digit of a barcode's number the one that the others ask for? */
export const hasValidCheckDigit = (gtin: string): boolean => readingsOf(gtin).some(checkDigitFits);

/** The same product has the same number, however many zeros lead it. */
export const isSameGtin = (one: string, other: string): boolean =>
  readingsOf(one).some((number) =>
    readingsOf(other).some((another) => number.padStart(14, '0') === another.padStart(14, '0')),
  );
