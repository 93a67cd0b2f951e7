import i18next from 'i18next';

/** A text of the console, or another one for what the database has and the texts don't know yet. */
export const textOr = (key: string, other: string): string =>
  i18next.t(`admin:${key}`, { defaultValue: other });
