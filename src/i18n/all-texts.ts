interface Shared {
  common: { error: object };
  auth: object;
  pages: object;
}

/**
 * Both parts of a language's texts. No file may be in both: a browser would have to load what the
 * parts share before the first one.
 */
export function allTexts<First extends Shared, Later extends Shared>(first: First, later: Later) {
  const error = { ...first.common.error, ...later.common.error } as First['common']['error'] &
    Later['common']['error'];
  return {
    ...first,
    ...later,
    common: { ...first.common, error },
    auth: { ...first.auth, ...later.auth } as First['auth'] & Later['auth'],
    pages: { ...first.pages, ...later.pages } as First['pages'] & Later['pages'],
  };
}
