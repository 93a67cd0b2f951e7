import type { CartLine } from '../cart';

type Shop = NonNullable<CartLine['products']['pages']>;

export interface CartSection {
  shop: Shop;
  lines: CartLine[];
}

/** The lines of each shop, in the order of each shop's latest line. */
export function bySeller(lines: CartLine[]): CartSection[] {
  const sections = new Map<string, CartSection>();
  for (const line of lines) {
    const shop = line.products.pages;
    // A shop that is gone sells nothing any more.
    if (!shop) continue;
    const section = sections.get(shop.id);
    if (section) section.lines.push(line);
    else sections.set(shop.id, { shop, lines: [line] });
  }
  return [...sections.values()];
}
