const SHOP_CATEGORIES = ['BOUTIQUE', 'MARQUE'];

/** Whether Pages of this category sell products. */
export const pageHasShopFeatures = (category: string | null | undefined) =>
  SHOP_CATEGORIES.includes(category ?? '');
