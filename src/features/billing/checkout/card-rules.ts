const digitsOf = (text: string, most: number) => text.replace(/\D/g, '').slice(0, most);

/** "1234 5678 9012 3456", as it is typed. */
export const formatCardNumber = (typed: string) =>
  digitsOf(typed, 19).replace(/(\d{4})(?=\d)/g, '$1 ');

/** "12/30", as it is typed. */
export const formatExpiry = (typed: string) => digitsOf(typed, 4).replace(/^(\d\d)(?=\d)/, '$1/');

export const formatCvc = (typed: string) => digitsOf(typed, 4);

/** The check digit that every card number carries. */
export function luhnCheck(digits: string): boolean {
  const sum = [...digits].reverse().reduce((total, digit, index) => {
    const value = Number(digit) * (index % 2 ? 2 : 1);
    return total + (value > 9 ? value - 9 : value);
  }, 0);
  return digits !== '' && sum % 10 === 0;
}

/** A card is good through the last day of the month that it names. */
export function isExpiryValid(expiry: string, now = new Date()): boolean {
  const [, month, year] = /^(\d{2})\/(\d{2})$/.exec(expiry)?.map(Number) ?? [];
  if (!month || year === undefined || month > 12) return false;
  return new Date(2000 + year, month, 1) > now;
}

interface CardFields {
  holder: string;
  number: string;
  expiry: string;
  cvc: string;
}

/** The text, below `checkout:card`, for the first field that is wrong. */
export function cardProblem({ holder, number, expiry, cvc }: CardFields) {
  const digits = number.replace(/\D/g, '');
  if (!holder.trim()) return 'invalidHolder';
  if (digits.length < 13 || digits.length > 19 || !luhnCheck(digits)) return 'invalidNumber';
  if (!isExpiryValid(expiry)) return 'invalidExpiry';
  return /^\d{3,4}$/.test(cvc) ? null : 'invalidCvc';
}
