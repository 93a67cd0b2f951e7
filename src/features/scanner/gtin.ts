export const normalizeGtinInput = (text: string): string => text.replace(/[\s-]/g, '');

/** Only the shape: digits of another kind may have it, too. */
export const isValidGtinFormat = (text: string): boolean => /^(\d{8}|\d{12,14})$/.test(text);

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

/** Shops stick numbers of their own on what they sell. */
const isOfShop = (gtin: string): boolean =>
  gtin.length === 8 ? /^[02]/.test(gtin) : /^(2|0[24])/.test(gtin.padStart(14, '0').slice(1));

/** Can these digits be a product's barcode? Their last one has to fit the others. */
export const isProductGtin = (gtin: string): boolean =>
  readingsOf(gtin).some((number) => checkDigitFits(number) && !isOfShop(number));

/** Without the digits that differ between a product and a carton of it. */
const itemOf = (gtin: string): string => gtin.padStart(14, '0').slice(1, 13);

/** The same product has the same number, however many zeros lead it. */
export const isSameGtin = (one: string, other: string): boolean =>
  readingsOf(one).some((number) =>
    readingsOf(other).some((another) => itemOf(number) === itemOf(another)),
  );
