import { RELAY_MARKER_HEADER, toDirectUrl } from './relay';
import { type Fetch, isReadMethod, isSafeToHedge, methodOf, urlOf } from './resilient-fetch';

/** Whether a body can be sent a second time: a stream is gone after the first. */
export function isReplayableBody(body: unknown): boolean {
  return (
    body == null ||
    typeof body === 'string' ||
    body instanceof Blob ||
    body instanceof FormData ||
    body instanceof ArrayBuffer ||
    ArrayBuffer.isView(body)
  );
}

/** A relay that has not replied to a read by then counts as out of reach. */
const RELAY_PATIENCE_MS = 5000;

/**
 * Sends requests by way of the relay, and past it when something else responds in its place (a
 * captive portal, a broken edge) or when a read cannot reach it.
 */
export function createRelayAwareFetch(fetch: Fetch, apiBase: string, directBase: string): Fetch {
  const relayActive = apiBase !== directBase;
  return async (input, init) => {
    const url = urlOf(input);
    const directUrl = relayActive && url ? toDirectUrl(url, apiBase, directBase) : null;
    if (!directUrl || !isReplayableBody(init?.body)) return fetch(input, init);
    const method = methodOf(init);
    const isRead = isReadMethod(method) || isSafeToHedge(method, directUrl);

    const sendByRelay = async () => {
      let reply: Response;
      try {
        reply = await fetch(input, init);
      } catch (error) {
        if (init?.signal?.aborted || !isRead) throw error;
        return fetch(directUrl, init);
      }
      return reply.headers.get(RELAY_MARKER_HEADER) === '1' ? reply : fetch(directUrl, init);
    };
    if (!isRead) return sendByRelay();
    return new Promise((resolve, reject) => {
      // The relay may still reply, so a failure here decides nothing.
      const sendDirectly = () => void fetch(directUrl, init).then(resolve, () => undefined);
      const timer = setTimeout(sendDirectly, RELAY_PATIENCE_MS);
      sendByRelay()
        .then(resolve, reject)
        .finally(() => clearTimeout(timer));
    });
  };
}
