/** What stands for an ordered product in a summary: "2× Savon noir — 250 g". */
export const itemTitle = (item: {
  quantity: number;
  product_name: string;
  variant_label: string | null;
}): string =>
  `${item.quantity}× ${item.product_name}${item.variant_label ? ` — ${item.variant_label}` : ''}`;
