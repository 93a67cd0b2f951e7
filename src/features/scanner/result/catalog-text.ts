import i18next from 'i18next';

/** The text of a key that the server stored; none for a key that the catalog doesn't know. */
export function reportText(key: string, values?: Record<string, string | number>): string {
  const path = `scanner:${key}`;
  const isText =
    i18next.exists(path) && typeof i18next.t(path, { returnObjects: true }) === 'string';
  return isText ? i18next.t(path, { ...values, defaultValue: '' }) : '';
}
