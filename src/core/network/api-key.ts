type Fetch = (input: RequestInfo | URL, init?: RequestInit) => Promise<Response>;

/**
 * The official client also sends its key as a token while nobody is signed in. The platform's present keys
 * (`sb_…`) are none, and are refused there.
 */
export const withoutKeyAsToken =
  (fetch: Fetch): Fetch =>
  (input, init) => {
    const headers = new Headers(init?.headers);
    if (headers.get('authorization')?.startsWith('Bearer sb_')) headers.delete('authorization');
    return fetch(input, { ...init, headers });
  };
