export const SHARE_CODE_LENGTH = 10;

/** What is typed as a share code: without the letters and digits that look alike, and without the dash. */
export const cleanShareCode = (text: string) =>
  text
    .toUpperCase()
    .replace(/[^A-HJKMNP-Z2-9]/g, '')
    .slice(0, SHARE_CODE_LENGTH);

/** As people read it: in two halves. */
export const showShareCode = (code: string) =>
  code.length > 5 ? `${code.slice(0, 5)}-${code.slice(5)}` : code;
