/**
 * The request without U+0000 and halves of characters, which the database refuses. JSON writes both
 * as escapes, and whole characters as they are.
 */
export function withStorableText(init?: RequestInit): RequestInit | undefined {
  if (typeof init?.body !== 'string') return init;
  // Each escape is read whole: "\\u0000" is a backslash and four plain characters after "u".
  const body = init.body.replace(/\\(u0000|ud[89a-f][0-9a-f]{2}|.)/gi, (found, code) =>
    code.length > 1 ? '' : found,
  );
  return { ...init, body };
}
