/*
 * Holds the English wording for three parts of the scanner: the analysis quality choices, the
 * summary of a question pack for the assistant, and the space where a Page opens a result shared
 * by code. It contains strings alone, with values such as the count, quality and date inserted by
 * the caller. The French module gives the expected structure through a type import that disappears
 * when compiled, so a key has to be added or renamed in both languages together.
 */
import type fr from '../fr/scanner';

/**
 * The satisfies check rejects a missing key and a key unknown to the French type, yet keeps this
 * object's own inferred type. It doesn't compare placeholder names inside the strings, so a
 * mistyped one still compiles. packValidity picks its form from count: 1 gives "Valid for 1 day
 * after purchase." and 30 gives "Valid for 30 days after purchase." The unavailable message covers
 * invalid, expired, paused and deleted codes in one sentence, so the reader isn't told which case
 * applies. The kind keys are codes to look up, and their values are the text shown.
 */
export default {
  credits: {
    quality: {
      GO: { title: 'Go', subtitle: 'Fast and economical' },
      GO_PLUS: { title: 'Go++', subtitle: 'More precise' },
      GO_DEEP: { title: 'Go Deep', subtitle: 'The most thorough analysis' },
    },
  },
  assistant: {
    packSummaryTitle: '{{count}} questions for the assistant · {{quality}}',
    packSummaryHint: 'The questions are added as soon as the operator confirms the payment.',
    packValidity_one: 'Valid for {{count}} day after purchase.',
    packValidity_other: 'Valid for {{count}} days after purchase.',
  },
  proSpace: {
    title: 'Professional space',
    openTitle: 'Open a shared result',
    intro:
      'Enter the code someone gave you to see their scan result. They can see that your Page viewed it, and can pause or delete access at any time.',
    codeLabel: 'Share code',
    codePlaceholder: 'XXXXX-XXXXX',
    open: 'See the result',
    unavailable: 'This code is invalid or expired, or the person paused or deleted the share.',
    rateLimited: 'Too many attempts. Try again in a minute.',
    forbidden: 'You must manage this Page to use the professional space.',
    historyTitle: 'Results already viewed',
    historyEmpty: 'No result viewed yet.',
    lastViewed: 'Viewed on {{date}}',
    historyUnavailable: 'No longer available',
    loadMore: 'Show more',
    kind: {
      SKIN_ANALYSIS: 'Skin analysis',
      PRODUCT_AUTHENTICITY: 'Product check',
    },
  },
} satisfies typeof fr;
