import type { CartLine } from '../cart';

export type Shop = NonNullable<CartLine['products']['pages']>;

/** What the cart's list is made of: for each shop its name, its lines, and what orders them. */
export type CartItem =
  | { kind: 'shop' | 'order'; key: string; shop: Shop }
  | { kind: 'line'; key: string; line: CartLine };

/** The lines of each shop together, in the order of each shop's latest line. */
export function cartItems(lines: CartLine[]): CartItem[] {
  const shops = new Map<string, { shop: Shop; lines: CartLine[] }>();
  for (const line of lines) {
    const shop = line.products.pages;
    // A shop that is gone sells nothing any more.
    if (!shop) continue;
    const known = shops.get(shop.id);
    if (known) known.lines.push(line);
    else shops.set(shop.id, { shop, lines: [line] });
  }
  return [...shops.values()].flatMap(({ shop, lines }): CartItem[] => [
    { kind: 'shop', key: `shop ${shop.id}`, shop },
    ...lines.map((line) => ({ kind: 'line' as const, key: line.id, line })),
    { kind: 'order', key: `order ${shop.id}`, shop },
  ]);
}
