const MARKS = /[\u0300-\u036f]/g;

/** The form in which texts are searched: small letters without accents, as the database keeps them. */
export const normalizeSearchText = (text: string): string =>
  text.toLowerCase().normalize('NFD').replace(MARKS, '');

/** Whether one of the fields contains the query, whatever the case and accents. */
export function matchesSearch(query: string, ...fields: (string | null | undefined)[]): boolean {
  const wanted = normalizeSearchText(query);
  return (
    wanted === '' || fields.some((field) => field && normalizeSearchText(field).includes(wanted))
  );
}

export const escapeIlikeWildcards = (text: string): string => text.replace(/[\\%_]/g, '\\$&');

/** Quotes a value for an `or` filter, in which commas and parentheses are syntax. */
export const quotePostgrestValue = (text: string): string => `"${text.replace(/[\\"]/g, '\\$&')}"`;

/** A list of texts as a filter takes it: free texts may hold commas and braces. */
export const postgresArray = (texts: readonly string[]): string =>
  `{${texts.map(quotePostgrestValue).join()}}`;

/** The pattern that finds a typed text in a column of searched texts. */
export const containing = (text: string): string =>
  `%${escapeIlikeWildcards(normalizeSearchText(text))}%`;
