/** A stored code, which breaks between its words where it is too long for its line. */
export const breakable = (code: string) => code.replaceAll('_', '_\u200b');
