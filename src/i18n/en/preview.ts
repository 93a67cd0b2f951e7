/*
 * Provides the English sample content for two illustrated previews, a search that leads to a shop
 * product and a product scan, with the compiler holding its keys to those of the French object.
 */
import type fr from '../fr/preview';

/**
 * Prices are finished strings, not numbers to format, so the currency and the thousands separator
 * belong to the translation. The two prices must stay in step: 8,500 against 10,000 shows a
 * reduction of 1,500, or 15%. In productScan, the keys ending in Positive word the favourable
 * result and the plain ones the unfavourable result, so each title has to stay with its own
 * subtitle.
 */
export default {
  searchToShop: {
    searchQuery: 'kahéla range',
    postsLabel: 'Posts',
    shopsLabel: 'Shops',
    pagesLabel: 'Pages',
    post1Author: 'Your Post',
    post1Excerpt: 'This range is a real gem... I recommend it',
    post2Author: 'Awa',
    post2Excerpt: 'Visible results in 2 weeks, a light texture...',
    shopName: 'Your Shop',
    shop3Name: 'Maison Baobab',
    page1Name: 'Your Page',
    page2Name: 'Sahélia',
    page3Name: 'Nuit d’Ébène',
    productBrand: 'Your Shop',
    productName: 'Kahéla Range (Oily Skin)',
    productPrice: '8,500 FCFA',
    productComparePrice: '10,000 FCFA',
    orderButton: 'Order',
    addToCartButton: 'Add to cart',
  },
  productScan: {
    verifyingLabel: 'Authenticity check',
    scanningText: 'Scanning…',
    resultTitle: 'NOT AUTHENTIC!',
    resultSubtitle: 'Be careful with these products',
    resultTitlePositive: 'Genuine products',
    resultSubtitlePositive: 'You can safely use them',
  },
} satisfies typeof fr;
