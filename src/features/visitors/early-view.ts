// Runs inside the page, before the app is there: see `local/first-screen.ts`. Only small modules here.
import { config } from '#/config';
import { resolveApiBaseUrl } from '#/core/network/relay';
import type { EarlyAnswer } from './early-answer';

/**
 * The words here and those in the path pattern below must stay the same: the word found in the
 * address is cast to a key without a check, so one without an entry would throw at the
 * destructuring. `page` and `boutique` ask the same procedure, so `/page/x` and `/boutique/x` send
 * the same request. `as const` keeps each pair a tuple of literal names instead of an array of
 * strings.
 */
const ASKED = {
  page: ['get_public_page', 'p_handle'],
  boutique: ['get_public_page', 'p_handle'],
  produit: ['get_public_product', 'p_id'],
} as const;

/**
 * One shape for a row of either procedure, claimed by a cast and not checked when the reply comes.
 * Whether `products` is there tells `draw` which of two layouts to make.
 */
interface Shared {
  name: string;
  brand?: string | null;
  description?: string | null;
  avatar_url?: string | null;
  cover_url?: string | null;
  /**
   * Null and 0 are treated alike: no price line for a product shown by itself, a dash in a list of
   * products.
   */
  price_amount?: number | null;
  price_currency?: string;
  /**
   * An empty list still counts as a list: the title gets the smaller size and the price line is
   * left out, just as with products in it.
   */
  products?: { name: string; price_amount: number | null; price_currency: string }[];
}

/**
 * Leaves out `false` and nothing else, which is why callers write `!!value && box(…)`: a bare null
 * would be appended as the word "null", and an empty string as an empty text node. Strings become
 * text nodes, so a name with `<b>` in it shows those characters and isn't parsed as markup.
 */
function box(style: string, ...content: (string | HTMLElement | false)[]): HTMLElement {
  const element = document.createElement('div');
  element.style.cssText = style;
  element.append(...content.filter((part) => part !== false));
  return element;
}

/**
 * An amount of 4500 with the currency XAF gives "4500 XAF", without grouping of digits; null,
 * undefined and 0 give the dash.
 */
const priceOf = ({ price_amount: amount, price_currency: currency }: Partial<Shared>) =>
  amount ? `${amount} ${currency}` : '—';

/** What matters of the screen to come, in the same places. Pictures come with the app. */
function draw(shared: Shared): HTMLElement {
  const title = document.createElement('h1');
  // 20px above a list of products, 24px for a row without one.
  title.style.cssText = `margin:0;font-size:${shared.products ? 20 : 24}px;line-height:1.2`;
  title.textContent = shared.name;
  // The cover's negative margins undo the 16px padding, so it reaches the top and both sides. Grey
  // boxes of fixed size hold the places of the cover and the avatar, and are made just when the
  // row has an address for them. The brand's box is made even without a brand, because its minimum
  // height keeps the place of the words to come. Without products, the spread of an empty array
  // adds nothing.
  return box(
    'display:flex;flex-direction:column;gap:16px;width:100%;max-width:700px;margin:0 auto;padding:16px;box-sizing:border-box',
    !!shared.cover_url && box('flex:none;height:140px;margin:-16px -16px 0;background:#E3E0DC'),
    box(
      'display:flex;align-items:center;gap:12px',
      !!shared.avatar_url &&
        box('flex:none;width:56px;height:56px;border-radius:50%;background:#E3E0DC'),
      // The kind of a Page comes in words with the app.
      box('', title, box('min-height:20px;color:#5C5C5C;font-size:14px', shared.brand ?? '')),
    ),
    !!shared.description && box('', shared.description),
    !shared.products &&
      !!shared.price_amount &&
      box('font-size:20px;font-weight:700', priceOf(shared)),
    ...(shared.products ?? []).map((product) =>
      box(
        'display:flex;gap:16px;padding:16px;border:1px solid #E3E0DC;border-radius:8px;background:#fafaff',
        box('flex:1', product.name),
        box('font-weight:600', priceOf(product)),
      ),
    ),
  );
}

/**
 * The pattern is anchored at both ends: `/produit/12` gives `produit` and `12`, while a third
 * segment or a slash at the end gives no match. The empty array then leaves both names undefined,
 * and nothing is asked or drawn.
 */
const [, area, key] = /^\/(page|boutique|produit)\/([^/]+)$/.exec(location.pathname) ?? [];
const place = document.getElementById('first-screen');
if (area && key && place) {
  // The cast holds because the pattern lets through no word but the three keys of `ASKED`.
  const [procedure, parameter] = ASKED[area as keyof typeof ASKED];
  const base = resolveApiBaseUrl(config.backendUrl, config.relayUrl);
  // The path is still percent-encoded: `caf%C3%A9` has to become `café` before it goes into the
  // body, and the same decoded value is kept beside the answer to tell what was asked.
  const value = decodeURIComponent(key);
  // Asks with plain `fetch`, so the database client need not load first. `fetch` rejects by itself
  // when the network fails but not on an error status, so a reply that isn't ok is turned into a
  // rejection; otherwise its error body would be taken for rows.
  const rows = fetch(`${base}/rest/v1/rpc/${procedure}`, {
    method: 'POST',
    headers: { apikey: config.anonKey, 'content-type': 'application/json' },
    body: JSON.stringify({ [parameter]: value }),
  }).then((reply) => (reply.ok ? reply.json() : Promise.reject(new Error(reply.statusText))));
  // Put in place at once, while the request is still under way: what is shared is the promise, so
  // code that starts later can wait for this request instead of sending its own.
  (globalThis as { earlyAnswer?: EarlyAnswer }).earlyAnswer = { procedure, value, rows };
  // Both handlers belong to this branch of the promise. The empty one keeps a failure from being
  // reported as unhandled here, while `rows` itself still rejects for whoever else waits for it.
  rows.then(
    ([shared]: Shared[]) => {
      // No row means that nothing has this handle or id; the first screen then stays as it was.
      if (!shared) return;
      // Set once there is something to draw, so the first screen keeps its own look during the
      // wait and after a failure. This replaces the whole inline style of the element.
      place.style.cssText =
        "overflow:auto;background:#fff;color:#1A1A1A;font:16px/24px -apple-system,BlinkMacSystemFont,'Segoe UI',Roboto,Helvetica,Arial,sans-serif";
      place.append(draw(shared));
    },
    // The app asks again, and says what went wrong.
    () => undefined,
  );
}
