/** The phone's HTTP client, failing in the words that browsers and the error texts know. */
export async function httpFetch(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
  try {
    return await fetch(input, init);
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error);
    const failure = new Error(`Network request failed: ${reason}`, { cause: error });
    if (init?.signal?.aborted) failure.name = 'AbortError';
    throw failure;
  }
}
