const ALLOWED = "\\p{L}\\p{M}\\p{N} '’.,&()°!?:/-";

/** What a name for people to read may hold: of a person, a Page, a product, a street, a tag. */
export const NAME_CHARS_PATTERN = new RegExp(`^(?=.*[\\p{L}\\p{N}])[${ALLOWED}]+$`, 'u');

export const NAME_INVALID_CHARS_MESSAGE =
  'caractères non autorisés (lettres, chiffres, espaces et ponctuation usuelle uniquement)';

export const isNameLike = (text: string) => NAME_CHARS_PATTERN.test(text);

const FORBIDDEN = new RegExp(`[^${ALLOWED}]`, 'gu');

export const stripDisallowedNameChars = (text: string) => text.replace(FORBIDDEN, '');
