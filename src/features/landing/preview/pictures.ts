/**
 * Gathers the preview pictures under names; each `require` needs a literal path, because the
 * bundler resolves it at build time.
 */
export const pictures = {
  genuineProduct: require('../../../../assets/images/preview/search-to-shop/gamme1.jpg'),
  shop: require('../../../../assets/images/preview/search-to-shop/gamme2.jpg'),
  thirdPage: require('../../../../assets/images/preview/search-to-shop/gamme3.jpg'),
  secondPage: require('../../../../assets/images/preview/search-to-shop/gamme4.jpg'),
  counterfeit: require('../../../../assets/images/preview/search-to-shop/gamme5.jpg'),
} as const;
