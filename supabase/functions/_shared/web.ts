import { isPrivateOrReservedIp } from '../../../src/features/scanner/reference/address-guard.ts';
import { isAcceptableReferenceUrl } from '../../../src/features/scanner/reference/hosts.ts';

const MAX_HOPS = 5;
const MAX_BYTES = 3_000_000;
const MAX_MS = 8000;

interface WebPage {
  /** Where the page was in the end. */
  url: string;
  text: string;
}

interface ReadOptions {
  orMissing?: boolean;
}

/** Other people's sites. */
export interface Web {
  /**
   * A page's text, cut where it gets too long; null when there is none to be had in time. With `orMissing`
   * also what the site answers for a page that it doesn't have.
   */
  read(url: string, deadline?: number, options?: ReadOptions): Promise<WebPage | null>;
}

async function readText(response: Response): Promise<string> {
  const charset = /charset="?([\w-]+)/i.exec(response.headers.get('content-type') ?? '')?.[1];
  let decoder = new TextDecoder();
  try {
    decoder = new TextDecoder(charset);
  } catch {
    // An unknown name: most likely UTF-8 all the same.
  }
  const reader = response.body?.getReader();
  let text = '';
  for (let bytes = 0; reader && bytes < MAX_BYTES; ) {
    const { done, value } = await reader.read();
    if (done) return text + decoder.decode();
    text += decoder.decode(value.subarray(0, MAX_BYTES - bytes), { stream: true });
    bytes += value.length;
  }
  await reader?.cancel();
  return text;
}

interface Network {
  /** The addresses behind a host name. */
  resolve(host: string): Promise<string[]>;
  fetch(url: string, init: RequestInit): Promise<Response>;
}

/**
 * Reads pages whose addresses come from strangers: printed on a packaging, or named by an AI. Each hop
 * goes over https to a public address. A name that changes its address after the check leads nowhere:
 * an internal service has no certificate for it.
 */
export function guardedWeb({ resolve, fetch }: Network): Web {
  async function isPublic(url: URL): Promise<boolean> {
    if (!isAcceptableReferenceUrl(url.href) || url.port) return false;
    const addresses = await resolve(url.hostname);
    return addresses.length > 0 && !addresses.some(isPrivateOrReservedIp);
  }

  async function follow(
    start: string,
    signal: AbortSignal,
    { orMissing = false }: ReadOptions,
  ): Promise<WebPage | null> {
    let url = new URL(start);
    for (let hop = 0; hop <= MAX_HOPS; hop++) {
      if (!(await isPublic(url))) return null;
      const response = await fetch(url.href, {
        redirect: 'manual',
        signal,
        headers: {
          accept: 'text/html,application/xml,application/json;q=0.9,*/*;q=0.5',
          'accept-language': 'fr',
          'user-agent': 'Mozilla/5.0 (compatible; DedevavScanner/1.0)',
        },
      });
      if (response.ok || (orMissing && response.status === 404))
        return { url: url.href, text: await readText(response) };
      await response.body?.cancel();
      const next = response.headers.get('location');
      if (response.status < 300 || response.status >= 400 || !next) return null;
      url = new URL(next, url);
    }
    return null;
  }

  return {
    async read(url, deadline = Number.POSITIVE_INFINITY, options = {}) {
      const limit = Math.min(MAX_MS, deadline - Date.now());
      if (limit <= 0) return null;
      const signal = AbortSignal.timeout(limit);
      const tooLate = new Promise<null>((resolve) => {
        // Names are looked up without a signal.
        signal.addEventListener('abort', () => resolve(null));
      });
      return Promise.race([follow(url, signal, options).catch(() => null), tooLate]);
    },
  };
}
