/*
 * Holds the English admin texts about payments and subscriptions, prices and paid scans, and the
 * versions the app accepts. The French file sets the shape: `satisfies` makes the compiler refuse
 * a key that is missing here or unknown there, so a text is added to both files together. The
 * import is of a type alone and disappears when compiled, so the French texts are not loaded with
 * these. The values in double braces are filled in when a text is shown.
 */
import type fr from '../../fr/admin/billing';

/**
 * Placeholder names are a contract with the calling code and must not be translated. The currency
 * stands outside them: `plan` "Pro" and `price` 5000 give "Asks for the Pro plan: 5000 FCFA for
 * one month". Keys in capitals, as under `actionLabels`, are codes and stay as they are.
 * `networkRatesStatusFailed` begins with a space so that it can follow another text directly. Some
 * facts are written out and don't follow a setting: the minimum of 250 FCFA is in both
 * `payPerUseHint` and `assistantPacksHint`, and `payPerUseNotOfferedHint` quotes the label of
 * `payPerUseInactive`, so these have to be changed together.
 */
export default {
  subscriptions: {
    scopeNote:
      "Mobile Money payments arrive here by themselves. A Page's or Profile's tier can also be assigned by hand.",
    toCheck: {
      title: 'Payments to handle',
      hint: 'Money that came in for nothing, to be refunded, and then plans that were asked of the team.',
      awaitsStaff: 'Asks for the {{plan}} plan: {{price}} FCFA for one month',
      give: {
        button: 'Activate for a month',
        done: 'Activated for a month',
        question: 'Activate the {{plan}} plan for a month? It will count as paid: {{price}} FCFA.',
        confirm: 'Activate',
      },
      refund: {
        button: 'Mark as refunded',
        done: 'Refunded',
        question: 'Have you refunded the {{paid}} FCFA? This payment will leave the list.',
        confirm: 'Refunded',
      },
      planGiven: '{{paid}} FCFA received after a plan without an end was given',
      planBought: '{{paid}} FCFA received for {{plan}}, after another plan',
      tooLittle: '{{paid}} FCFA received out of {{price}}',
      buyerGone: '{{paid}} FCFA received for a deleted Page or account',
      unknownBuyer: 'Deleted account',
      reference: 'Reference {{id}} · {{date}}',
      showAll: 'Show all ({{count}})',
    },
    pagesTab: 'Pages',
    profilesTab: 'Profiles',
    pages: {
      searchPlaceholder: 'Search a Page (name, handle)…',
      empty: 'No Page found.',
      premiumSectionTitle: 'Premium Pages',
      premiumEmpty: 'No Premium Page yet.',
    },
    profiles: {
      searchPlaceholder: 'Search a Profile (name, handle)…',
      empty: 'No Profile found.',
      premiumSectionTitle: 'Premium Profiles',
      premiumEmpty: 'No Premium Profile yet.',
    },
  },
  pricing: {
    plansTitle: 'Subscription prices',
    plansHint:
      "Each plan's monthly price, in FCFA — validated and applied by the server, never hardcoded again.",
    costsTitle: 'Cost per Scanner action',
    costsHint:
      "How many credits each action debits from the Page's/Profile's balance, per quality level (Go, Go++, Go Deep) — both actions actually use a different model depending on the chosen level (see the agent card below to configure the models).",
    actionLabels: {
      PRODUCT_AUTHENTICITY: 'Product authenticity verification',
      SKIN_ANALYSIS: 'Skin analysis',
    },
    qualityLabels: {
      GO: 'Go (economical)',
      GO_PLUS: 'Go++ (precise)',
      GO_DEEP: 'Go Deep (most thorough analysis)',
    },
    packsTitle: 'Purchasable credit packs',
    packsHint:
      'The packs offered for purchase, beyond the credit granted by the plan. Deactivating a pack removes it from sale without deleting it.',
    packActive: 'For sale',
    packInactive: 'Removed from sale',
    packActiveLabel: 'Pack {{code}} for sale',
    creditsLabel: 'Credits',
    priceLabel: 'Price (FCFA)',
    codeLabel: 'Code',
    newPackTitle: 'New pack',
    newPackCodePlaceholder: 'UPPERCASE_CODE',
    createButton: 'Create pack',
    valueLabel: 'Value for {{label}}',
    saveSuccess: 'Saved: the value already applies on the server.',
    saveError: "Couldn't save. Try again in a moment.",
    failureBrakeTitle: 'Blocking after failed analyses',
    failureBrakeHint:
      'When a Scanner analysis fails, the person is not charged, but the AI call costs us. This blocking stops one account from retrying in a loop. It only affects the account that failed, never the others.',
    failureBrakeIntro:
      'An account is blocked when it reaches the number of failures within the chosen duration, or the daily cap. A successful analysis erases its attempt.',
    failureBrakeLowerWarning:
      'Lower values block people whose analysis fails (blurry photo, analysis service outage) sooner.',
    failureBrakeSaveSuccess: 'Setting saved: it applies from the next analysis.',
    maxPhotosTitle: 'Scanner photo limits',
    maxPhotosHint:
      'How many photos a person can add to a product check and to a skin analysis. The server always revalidates this limit, even on a direct call outside the app.',
    maxPhotosIntro:
      'One limit for product checks, another for skin analysis. The capture screen shows this number to the person.',
    maxPhotosLowerWarning:
      'Lowering this limit only affects future scans — already-saved scans keep their photos.',
    maxPhotosSaveSuccess: 'Limit saved: it applies from the next scan onward.',
    maxPhotosSaveError: "Couldn't save the limit. Try again in a moment.",
    networkRatesTitle: 'Mobile Money network rates (SasPay)',
    networkRatesHint:
      'Synced automatically once a day from SasPay — never entered by hand. Fees never change the price charged: {{brandName}} covers them in full (see the payment screen).',
    networkRatesResyncButton: 'Resync now',
    networkRatesResyncing: 'Syncing…',
    networkRatesResyncSuccess: 'Sync succeeded.',
    networkRatesResyncError: 'Sync failed. Try again in a few minutes.',
    networkRatesLastSync: 'Last sync: {{when}}',
    networkRatesNever: 'never',
    networkRatesStatusFailed: ' (failed: {{error}})',
    networkRatesCount: '{{count}} network(s) tracked',
    networkRatesUnavailableBadge: 'Unavailable',
    networkRatesOtpBadge: 'OTP required',
    networkRatesEmpty: 'No synced rates yet.',
    payPerUseTitle: 'Pay per use',
    payPerUseHint:
      'Price of ONE scan paid directly by Mobile Money, without a subscription, for each scan type and level. A disabled level cannot be paid per scan. A paid scan only works for that scan type and level: it never grants credits. Minimum 250 FCFA: the customer pays exactly this price, operator fees included (deducted from what the brand receives).',
    payPerUseActive: 'Offered',
    payPerUseInactive: 'Not offered',
    payPerUseActiveLabel: '{{action}} · {{quality}} offered per scan',
    payPerUsePriceLabel: 'Price (FCFA)',
    payPerUseNotOfferedHint:
      'Price saved but not offered: users cannot see this payment yet. Tap "Not offered" to enable it, then save.',
    assistantTitle: 'Beauty assistant',
    assistantHint:
      'Each question is an AI call paid by the platform. Questions included per plan: “Plan limits” (Beauty assistant). Without a subscription, or beyond it, people buy the packs below. The agent’s daily cost cap (AI agents, AGENT-016) remains the last safeguard; the starting prompt is set in “Prompt versions”.',
    assistantIntro:
      'Validity of purchased packs, with and without a subscription, applied by the server when the payment is confirmed. It is shown to the person before paying.',
    scanPassValidityTitle: 'Paid scan validity',
    scanPassValidityHint:
      'An unused single paid scan expires after this period. Paid scans bought before this setting existed keep no limit.',
    validityIntro:
      'Period applied by the server when the payment is confirmed, depending on whether the Profile or Page has a paid subscription. It is shown to the person before paying.',
    validityLowerWarning:
      'Shortening the period only affects future purchases: purchases already made keep their expiry date.',
    validitySaveSuccess: 'Validity period saved.',
    assistantLowerWarning:
      'Shortening the validity only affects future purchases: packs already bought keep their expiry date.',
    assistantSaveSuccess: 'Pack validity saved.',
    assistantSaveError: 'Couldn’t save the limit. Try again shortly.',
    assistantLevelsTitle: 'Model level per plan',
    assistantLevelsHint:
      'Level used for the questions included in each plan. The models behind Go, Go++ and Go Deep are set in AI agents (AGENT-016).',
    assistantProfileTier: 'Profile {{tier}}',
    assistantPageTier: 'Page {{tier}}',
    assistantLevelFor: 'Level for the {{tier}} plan',
    assistantPacksTitle: 'Question packs',
    assistantPacksHint:
      'Sold to everyone (with or without a subscription) through Mobile Money. The customer pays exactly the displayed price, operator fees included (minimum 250 FCFA). A pack taken off sale remains usable by those who already bought it.',
    assistantPackQuestions: 'Questions',
    assistantPackLevel: 'Pack level',
    assistantPackCreate: 'Create pack',
    assistantPackCodePlaceholder: 'PACK_CODE',
  },
  appVersion: {
    intro:
      'Forces outdated apps to update. Below the minimum, the app shows "update required" instead of the normal screen, even before sign-in; below the latest published version it only suggests updating. This is not data protection (that stays server-side for every version): it is how you force someone on an old version when a change makes it unusable. When in doubt (network down), the app is never blocked.',
    platforms: {
      ios: 'iOS',
      android: 'Android',
      web: 'Web',
    },
    min: {
      title: 'Minimum version',
      description: 'Below it: update required, the app is blocked.',
      label: 'Minimum version {{platform}}',
    },
    latest: {
      title: 'Latest published version',
      description: 'Below it: just an invitation to update. The minimum cannot exceed it.',
      label: 'Latest published version {{platform}}',
    },
    url: {
      title: 'Store address',
      description: 'Where the "Update" button sends the user — Google Play or App Store only.',
      label: 'Store address {{platform}}',
    },
    formatError: 'Expected format: 1.2.3 (three numbers separated by dots).',
    orderError: 'The minimum cannot exceed the latest published version.',
    urlError: 'Invalid address: only an https Google Play or App Store page.',
    lockoutError:
      'This console is version {{version}}: a higher minimum would block it too. Open it in the new version first.',
    raiseWarning:
      'Raising the minimum to {{version}} immediately blocks every app below it, at its next check. Make sure this version is actually published in the stores.',
    saveSuccess: 'Policy saved: apps read it at their next check.',
    saveError: 'Could not save the policy. Try again in a moment.',
    loadError: 'Could not load the version policy. Check your connection.',
  },
} satisfies typeof fr;
