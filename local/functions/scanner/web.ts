/*
 * Answers web requests from memory. The maker's pages are built once, when the module loads, from
 * the products that have an official side; the sitemap and the cosmetics database draw on the same
 * products, so a change there shows in all of them. A request goes through `fetch` to `answer`,
 * which chooses by host name. Text is sent as it is, an object as JSON, and no answer at all
 * becomes a 404.
 */
import { guardedWeb, type Web } from '../../../supabase/functions/_shared/web.ts';
import { BRAND, BRAND_SITE, DEMO_SCANS } from './products.ts';

const site = `https://${BRAND_SITE}`;

const pages = new Map(
  DEMO_SCANS.flatMap(({ name, official }) => {
    // An empty list makes `flatMap` drop the product: karité and aloe get no page.
    if (!official) return [];
    const { path, volume, text, ingredients } = official;
    // Volume and ingredients are the maker's, not those seen on the photo: the sun cream's page
    // says 50 ml while its tube says 75 ml.
    const html = `<!doctype html><title>${name}</title><main><h1>${BRAND} – ${name}</h1><p>${volume}</p>
      <p>${text}</p><h2>Ingrédients</h2><p>${ingredients.join(', ')}</p></main>`;
    // `flatMap` removes the outer brackets; the inner pair is the key and value that `Map`
    // expects.
    return [[`${site}${path}`, html]];
  }),
);

const statement = (value: unknown) => ({ mainsnak: { datavalue: { value } } });
/**
 * `Q1` must stay the id that the search below returns, or the brand that was found would have no
 * entry here.
 */
const entities = {
  Q1: {
    claims: { P31: [statement({ id: 'Q431289' })], P856: [statement(site)] },
    labels: { fr: { value: BRAND } },
  },
};

/** What stands behind the few addresses that this machine's web has. */
function answer(url: URL): string | object | undefined {
  const action = url.searchParams.get('action');
  switch (url.hostname) {
    case BRAND_SITE:
      // Pages are keyed by their full address, so one with a query or an added slash is not found
      // and ends as a 404.
      if (url.pathname !== '/sitemap.xml') return pages.get(url.href);
      return `<urlset>${[...pages.keys()].map((page) => `<url><loc>${page}</loc></url>`).join('')}</urlset>`;
    case 'www.wikidata.org':
      // Gives the whole table whatever ids are asked for. Any other action on this host is taken
      // for a search.
      if (action === 'wbgetentities') return { entities };
      return { search: url.searchParams.get('search') === BRAND ? [{ id: 'Q1' }] : [] };
    case 'world.openbeautyfacts.org': {
      const found = DEMO_SCANS.find(({ seen, official }) => {
        return official && seen.gtin && url.pathname.includes(seen.gtin);
      });
      // Without a match `product` is undefined and JSON leaves it out: the reply is an empty
      // object with status 200, not a 404.
      return { product: found && { product_name: `${BRAND} ${found.name}`, brands: BRAND } };
    }
  }
}

/** The web as the demo needs it: a brand's site and the public databases, without a network. */
export const demoWeb: Web = guardedWeb({
  // Every name resolves to the same fixed address, and nothing connects to it, since `fetch` below
  // answers from memory.
  resolve: async () => ['93.184.216.34'],
  fetch: async (address) => {
    const found = answer(new URL(address));
    if (found === undefined) return new Response(null, { status: 404 });
    return new Response(typeof found === 'string' ? found : JSON.stringify(found));
  },
});
