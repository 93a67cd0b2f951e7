const MONTHS = [
  ...['janv.', 'févr.', 'mars', 'avr.', 'mai', 'juin'],
  ...['juil.', 'août', 'sept.', 'oct.', 'nov.', 'déc.'],
];

/** "14 févr. 1998"; null unless day and month are known. */
export function birthdayText(
  day: number | null,
  month: number | null,
  year: number | null,
): string | null {
  const name = MONTHS[(month ?? 0) - 1];
  if (!day || !name) return null;
  return [day, name, year].filter(Boolean).join(' ');
}

interface TypedDate {
  day: string;
  month: string;
  year: string;
}

export function typedDate(stored: string | null): TypedDate {
  const [year = '', month = '', day = ''] = stored?.split('-') ?? [];
  return { day, month, year };
}

/** As it is stored; null while a part is missing. The database checks that the date exists. */
export function storedDate({ day, month, year }: TypedDate): string | null {
  if (!day || !month || !year) return null;
  return [year.padStart(4, '0'), month.padStart(2, '0'), day.padStart(2, '0')].join('-');
}
