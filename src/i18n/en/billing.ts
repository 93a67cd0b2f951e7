/*
 * Holds the English wording for plans, subscriptions, Scanner credits and single scan purchases.
 * Benefit lines used by several tiers are constants built once at load and placed by reference
 * into the lists under premiumBenefits.tierBenefits, so editing one constant changes every list
 * that names it. The rest is written in place, including the short featureLabels, some of which
 * repeat a constant's words and must be edited separately. The French module is imported for its
 * type alone, and satisfies rejects missing or extra keys. It can't compare meaning, slot names or
 * the number of lines in a list such as BADGE.
 */
import type fr from '../fr/billing';

// Lines that several plans share.
const BADGE = [
  'The badge on your Page and your posts',
  'The badge on your reviews and your shared link (Soon)',
];
/**
 * The one visibility line of the FREE tier, for Pages with and without a shop. Paid tiers swap it
 * for DIRECTORY_PRIORITY or DIRECTORY_TOP instead of adding to it, so a tier never shows two
 * directory lines.
 */
const DIRECTORY = 'A place in the directory of Pages (Soon)';
/**
 * Comes first in the visibility list of PRO, BUSINESS and BRAND, before the directory line. It
 * carries no (Soon) mark while its neighbour does, which is why the two stay separate strings. The
 * dirPriority label under pageNoShop spells out the same words on its own, so a rewording has to
 * be made in both places.
 */
const SEARCH_PRIORITY = 'Priority position in search results';
/**
 * Used by PRO alone, as the step between DIRECTORY on FREE and DIRECTORY_TOP on the two higher
 * tiers. Keep its promise weaker than DIRECTORY_TOP, or the move up to BUSINESS no longer reads as
 * a gain.
 */
const DIRECTORY_PRIORITY = 'Priority position in the directory (Soon)';
/**
 * BUSINESS and BRAND share this line, so the directory doesn't tell them apart; their team and
 * stats lists do. An edit here reaches four lists: two tiers for each of the two kinds of Page.
 */
const DIRECTORY_TOP = 'Maximum directory visibility (Soon)';
/**
 * Closes the team list of all four Page tiers, FREE included. On paid tiers a line about team size
 * stands before it, so BRAND reads "Unlimited administrators" and then this one; on FREE it stands
 * alone. Because FREE has it too, the wording must not present roles as a paid extra.
 */
const ROLES = 'Administrator and moderator roles for your team';
/**
 * The PRO line on team size. It compares with the Free plan and gives no number, so it stays true
 * through quota changes as long as PRO allows more than Free. Exact figures belong to the
 * teamAdmins labels, where a count of 1 gives "1 administrator" and 5 gives "5 administrators".
 */
const BIGGER_TEAM = 'More administrators than on the Free plan';
/**
 * The BUSINESS line on team size, between BIGGER_TEAM and UNLIMITED_TEAM. It must not suggest a
 * team without limit, since that is what sets the BRAND list apart.
 */
const BIG_TEAM = 'A large team to run your Page';
/**
 * Reserved for BRAND in both kinds of Page. The teamAdminsUnlimited labels hold the same words as
 * separate strings, and they exist because an unlimited quota has no number to put in the
 * {{count}} slot of teamAdmins.
 */
const UNLIMITED_TEAM = 'Unlimited administrators';
/**
 * Shown on FREE only. PRO replaces it with STATS_ADVANCED rather than listing both, so the stats
 * list of a tier has one line for the level of statistics.
 */
const STATS_BASIC = 'Basic statistics of your posts';
/**
 * Shown on PRO only. Tier lists are written out in full and inherit nothing from the tier below,
 * which is why BUSINESS and BRAND name advanced statistics again through STATS_EXPORT. Removing a
 * line from PRO therefore leaves the higher tiers unchanged.
 */
const STATS_ADVANCED = 'Advanced statistics: reach, cities, top posts';
/**
 * Takes the place of STATS_ADVANCED on BUSINESS and BRAND, and the (Soon) mark sits next to the
 * export part. BRAND adds its own lines on market insights after it, written in place because no
 * other tier uses them.
 */
const STATS_EXPORT = 'Advanced statistics + export (Soon)';
/**
 * Appears on PRO, BUSINESS and BRAND, first in the automation list. The (Soon) mark is plain text
 * repeated in the section title and in the scheduling labels of both kinds of Page, so changing
 * the state of this feature means editing each of those strings as well.
 */
const SCHEDULING = 'Post scheduling (Soon)';
/**
 * Comes after SCHEDULING on BUSINESS and BRAND. PRO has SCHEDULING alone, so this line is what
 * shows the gain in automation from PRO to BUSINESS.
 */
const AUTO_REPLIES = 'Automatic replies to messages (Soon)';
/**
 * One string serves PRO, BUSINESS and BRAND, so it can't state a monthly amount that differs
 * between them; the plan cards use separate aiAssistant50 and aiAssistant200 labels for that. It
 * has no (Soon) mark of its own because the title of the aiAssistant section carries it, and the
 * line loses that notice if shown outside its section.
 */
const ASSISTANT = 'Beauty AI assistant for your customers — ... / month';
/**
 * Shared by BUSINESS and BRAND, while the plan cards keep two labels, adCredits5000 and
 * adCredits25000. An amount that differs by tier would need two constants here. As with ASSISTANT,
 * the (Soon) mark comes from the section title.
 */
const AD_CREDITS = '~... FCFA in ad credits';
/**
 * The support line of BUSINESS and BRAND. FREE and PRO Pages have no support key at all, so a
 * reader of these lists must accept an absent section. The profile PREMIUM tier promises "Priority
 * support" instead, a different wording that shouldn't be merged with this one.
 */
const DEDICATED = 'Dedicated support';
/**
 * Used only under pageShop, since a Page without a shop has no shop section. PRO, BUSINESS and
 * BRAND all show it, so it compares with FREE and says nothing about how the paid tiers differ.
 * Exact quotas go through catalogProducts and catalogRanges, whose number format groups digits:
 * 2500 gives "2,500 products in the catalog".
 */
const BIGGER_CATALOG = 'A bigger catalog, with more ranges';
/**
 * Follows BIGGER_CATALOG in the shop list of the three paid tiers. It covers two separate quotas
 * in one sentence, so it holds only while a paid tier raises both; the promoCodes and followCodes
 * labels give each count by itself.
 */
const MORE_CODES = 'More promo codes and follow codes';

/**
 * Keys ending in _one and _other are plural forms picked from count: 1 gives "1 credit left",
 * while 0 and 5 take the other form. Callers ask for the key without its suffix. Each section
 * named in a tier under tierBenefits has its title in sections, so a new section needs both. The
 * shop family is called page under plans but pageShop under tierBenefits. Sentences split into
 * bodyBefore, bodyStrong and bodyAfter are meant to be joined, so the space at the end of
 * bodyBefore and at the start of bodyAfter must stay, or words run together.
 */
export default {
  cancel: {
    topBarTitle: 'Cancel subscription',
    warning:
      'Cancelling switches you back to the Free plan immediately: you lose the badge, the benefits, and the limits tied to your current plan right away.',
    resumesWarning:
      'Cancelling ends this plan right away. {{plan}}, which is already paid for, takes over for the time it had left.',
    startButton: 'Cancel my subscription',
    confirmPrompt: 'Confirm cancellation? This takes effect immediately.',
    confirmButton: 'Yes, cancel',
    keepButton: 'Keep my subscription',
  },
  plans: {
    topBarTitle: 'Plans',
    visaLabel: 'Visa',
    comingSoonBadge: 'Soon',
    recommendedRibbon: 'Recommended',
    currentRibbon: 'Current plan',
    currencyPerMonth: 'FCFA/month',
    chooseSectionTitle: 'Choose your plan',
    chooseSectionSubtitle: 'It all starts with a subscription',
    ctaStayFree: 'Stay on Free',
    ctaChoose: 'Choose {{plan}}',
    footnote:
      'Indicative prices in FCFA, taxes excluded where applicable. Switching plans or cancelling takes just a moment.',
    reasonScanner: "You came from the Scanner: it's reserved for paid plans.",
    reasonPageLimit: "You've reached the Page limit for your current plan.",
    reasonFollowCodeLimit:
      'Your number of follow codes depends on your plan: compare them on the cards below.',
    reasonPremiumExpired:
      'This Premium subscription is no longer active — pick a plan to enjoy it again.',
    reasonSearchAdvanced: '"Advanced Search Beta" (advanced filters) is reserved for paid plans.',
    previewLabel: "Here's how people find you in searches",
    previewCaption: 'Preview: how {{name}} appears in the App',
    reasonPromoCodeLimit:
      'Your number of promo codes depends on your plan: compare them on the cards below.',
    reasonCatalogLimit:
      'Your number of products and ranges depends on your plan: compare them on the cards below.',
    reasonTeamQuotaLimit:
      'Your number of team administrators depends on your plan: compare them on the cards below.',
    page: {
      kickerFallback: 'Your shop',
      kickerSuffix: 'Shop',
      headline: 'Appear everywhere your customers look for you in the App.',
      proofValue: '{{count}} views in total',
      proofLine: 'With the badge, people recognise you at first glance.',
      bodyBefore:
        "Within a week, Grâce saw clearly more clicks and messages on her verified Page's shared link than a Page without a badge gets. ",
      bodyStrong: 'Proof converts, promises do not.',
      heroCta: 'Unlock the badge and the Premium tools',
      trustNote: 'Free KYC verification required · Mobile Money payment',
      tiers: {
        FREE: { name: 'Free', tagline: 'To get started and try the platform.' },
        PRO: { name: 'Pro', tagline: 'The badge, the trust, the first tools.' },
        BUSINESS: { name: 'Business', tagline: 'For a shop running at full speed.' },
        BRAND: { name: 'Brand', tagline: 'For an established brand, at scale.' },
      },
      featureLabels: {
        statsBasic: 'Basic statistics',
        badge: 'Verification badge',
        scheduling: 'Post scheduling (Soon)',
        statsAdvanced: 'Advanced statistics',
        aiAssistant50: 'Beauty AI assistant (Soon) — ... / month',
        statsAdvancedExport: 'Advanced statistics + export (Soon)',
        autoReplies: 'Automatic replies',
        aiAssistant200: 'Beauty AI assistant (Soon) — ... / month',
        adCredits5000: '~... FCFA in ad credits',
        marketInsights: 'Market insights',
        adCredits25000: '~... FCFA in ad credits',
        dedicatedSupport: 'Dedicated support',
        catalogProducts_one: '{{count, number}} product in the catalog',
        catalogProducts_other: '{{count, number}} products in the catalog',
        catalogRanges_one: '{{count, number}} range',
        catalogRanges_other: '{{count, number}} ranges',
        catalogRangesUnlimited: 'Unlimited ranges',
        promoCodes_one: '{{count}} promo code',
        promoCodes_other: '{{count}} promo codes',
        followCodes_one: '{{count}} follow code',
        followCodes_other: '{{count}} follow codes',
        teamAdmins_one: '{{count, number}} administrator',
        teamAdmins_other: '{{count, number}} administrators',
        teamAdminsUnlimited: 'Unlimited administrators',
      },
    },
    pageNoShop: {
      kickerFallback: 'Your Page',
      kickerSuffix: 'Page',
      headline:
        'Your customers and partners are looking for you — without a badge, they find another Page before yours.',
      bodyBefore:
        'Within the first week, Prisca saw in the figures of her verified Page clearly more messages and contact requests than a Page without a badge gets. ',
      bodyStrong: 'Proof converts, promises do not.',
      heroCta: 'Unlock the badge and the Premium tools',
      trustNote: 'KYC verification required · Mobile Money payment',
      tiers: {
        FREE: { name: 'Free', tagline: 'To get started and try the platform.' },
        PRO: { name: 'Pro', tagline: 'The badge, the trust, the first tools.' },
        BUSINESS: {
          name: 'Business',
          tagline: 'For a professional presence running at full speed.',
        },
        BRAND: { name: 'Brand', tagline: 'For an established presence, at scale.' },
      },
      featureLabels: {
        dirListing: 'Directory presence (Soon)',
        statsBasic: 'Basic statistics',
        badge: 'Verification badge',
        scheduling: 'Post scheduling (Soon)',
        dirPriority: 'Priority position in search results',
        statsAdvanced: 'Advanced statistics',
        aiAssistant50: 'Beauty AI assistant (Soon) — ... / month',
        proPlusDirectoryTop: 'Everything in Pro + maximum directory visibility (Soon)',
        statsAdvancedExport: 'Advanced statistics + export (Soon)',
        autoReplies: 'Automatic replies',
        aiAssistant200: 'Beauty AI assistant (Soon) — ... / month',
        adCredits5000: '~... FCFA in ad credits',
        businessUnlimited: 'Everything in Business, no limits',
        marketInsights: 'Market insights and brand opportunities',
        adCredits25000: '~... FCFA in ad credits',
        dedicatedSupport: 'Dedicated support',
        followCodes_one: '{{count}} follow code',
        followCodes_other: '{{count}} follow codes',
        teamAdmins_one: '{{count, number}} administrator',
        teamAdmins_other: '{{count, number}} administrators',
        teamAdminsUnlimited: 'Unlimited administrators',
      },
    },
    profile: {
      kickerFallback: 'Your profile',
      kickerSuffix: 'Profile',
      headline: 'A dangerous product never warns you before it harms your skin.',
      bodyBefore: 'Dangerous skin-lightening products are widespread on this market. The ',
      bodyStrong: 'Premium Scanner',
      bodyAfter:
        ' checks whether a product is genuine and analyses your skin in seconds — before you buy, not after the damage.',
      scannerTitle: 'Product check + skin analysis',
      scannerLine: 'A result in seconds, up to 6 photos per analysis.',
      heroCta: 'Activate the Premium Scanner',
      trustNote: 'Mobile Money payment',
      benefitsTitle: 'What Premium unlocks',
      benefits: {
        scannerProduct: {
          title: 'Product authenticity check',
          body: 'Know whether what you bought is really what you think it is — not a counterfeit.',
        },
        scannerSkin: {
          title: 'Personal skin analysis',
          body: 'Advice that fits your skin, not a generic routine found online.',
        },
        badge: {
          title: 'Premium badge',
          body: 'Your profile inspires trust, and so do your posts.',
        },
        prioritySupport: {
          title: 'Priority support',
          body: 'One question, one quick answer — before everyone else.',
        },
      },
      tiers: {
        FREE: { name: 'Free', tagline: 'Discover, post, and buy with confidence.' },
        PREMIUM: { name: 'Premium', tagline: "Scanner's safety, the badge's trust." },
      },
      featureLabels: {
        coreAccess: 'Feed, search, messaging',
        scannerProduct: 'Product check (Scanner)',
        scannerSkin: 'Skin analysis (Scanner)',
        badge: 'Premium badge',
        prioritySupport: 'Priority support',
      },
    },
  },
  premiumBenefits: {
    profileTitle: 'Your Profile is Premium',
    profileSubtitle: "Thanks for going Premium! Here's everything it unlocks.",
    pageTitle: 'This Page is Premium',
    pageSubtitle: "Thanks for activating Premium on this Page! Here's everything it unlocks.",
    sections: {
      badge: {
        title: 'Badge & trust',
        description: 'A badge next to your name: an immediate sign of verification.',
      },
      visibility: {
        title: 'Visibility & discovery',
        description: 'Be found before others in search results.',
      },
      shop: {
        title: 'Shop & catalog',
        description: 'More products, and a shop that grows with you.',
      },
      team: {
        title: 'Team & management',
        description: 'Hand the running of your Page to your team, without sharing your account.',
      },
      stats: {
        title: 'Stats & data',
        description: 'Understand who is interested in you, and why.',
      },
      automation: {
        title: 'Automation (Soon)',
        description: 'Save time on repetitive tasks.',
      },
      aiAssistant: {
        title: 'AI beauty assistant (Soon)',
        description: "An AI assistant that answers your customers' beauty questions for you.",
      },
      ads: {
        title: 'Advertising & growth (Soon)',
        description: 'Free ad credits to speed up your growth.',
      },
      scanner: {
        title: 'Scanner — product safety',
        description: 'Check before you buy, not after the damage.',
      },
      support: {
        title: 'Support',
        description: 'Faster help when you need it.',
      },
    },
    tierBenefits: {
      profile: {
        FREE: {},
        PREMIUM: {
          badge: ['The Premium badge next to your name', 'Your posts inspire trust'],
          scanner: [
            'Product authenticity check, up to 6 photos',
            'Personal skin analysis',
            'Results in seconds',
          ],
          support: ['Priority support'],
        },
      },
      pageNoShop: {
        FREE: { visibility: [DIRECTORY], stats: [STATS_BASIC], team: [ROLES] },
        PRO: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_PRIORITY],
          team: [BIGGER_TEAM, ROLES],
          stats: [STATS_ADVANCED],
          automation: [SCHEDULING],
          aiAssistant: [ASSISTANT],
        },
        BUSINESS: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_TOP],
          team: [BIG_TEAM, ROLES],
          stats: [STATS_EXPORT],
          automation: [SCHEDULING, AUTO_REPLIES],
          aiAssistant: [ASSISTANT],
          ads: [AD_CREDITS],
          support: [DEDICATED],
        },
        BRAND: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_TOP],
          team: [UNLIMITED_TEAM, ROLES],
          stats: [STATS_EXPORT, 'Market insights and brand opportunities'],
          automation: [SCHEDULING, AUTO_REPLIES],
          aiAssistant: [ASSISTANT],
          ads: [AD_CREDITS],
          support: [DEDICATED],
        },
      },
      pageShop: {
        FREE: {
          visibility: [DIRECTORY],
          shop: ['A shop with its products, ranges and codes'],
          stats: [STATS_BASIC],
          team: [ROLES],
        },
        PRO: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_PRIORITY],
          shop: [BIGGER_CATALOG, MORE_CODES],
          team: [BIGGER_TEAM, ROLES],
          stats: [STATS_ADVANCED],
          automation: [SCHEDULING],
          aiAssistant: [ASSISTANT],
        },
        BUSINESS: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_TOP],
          shop: [BIGGER_CATALOG, MORE_CODES],
          team: [BIG_TEAM, ROLES],
          stats: [STATS_EXPORT],
          automation: [SCHEDULING, AUTO_REPLIES],
          aiAssistant: [ASSISTANT],
          ads: [AD_CREDITS],
          support: [DEDICATED],
        },
        BRAND: {
          badge: BADGE,
          visibility: [SEARCH_PRIORITY, DIRECTORY_TOP],
          shop: [
            BIGGER_CATALOG,
            MORE_CODES,
            'RO Rededuze: who views your product pages, who saves or adds them to cart',
          ],
          team: [UNLIMITED_TEAM, ROLES],
          stats: [
            STATS_EXPORT,
            'Real-time tracking of product views, cart adds, favorites',
            'Market insights',
          ],
          automation: [SCHEDULING, AUTO_REPLIES],
          aiAssistant: [ASSISTANT],
          ads: [AD_CREDITS],
          support: [DEDICATED],
        },
      },
    },
  },
  credits: {
    screenTitle: 'Scanner credits',
    packsTitle: 'Buy credits',
    packsHint:
      'For product authenticity checks and skin analyses, on top of the credits that come with your plan.',
    noPacks: 'No pack available right now.',
    packCredits_one: '{{count}} credit',
    packCredits_other: '{{count}} credits',
    packPrice: '{{amount}} FCFA',
    buyButton_one: 'Buy — {{count}} credit',
    buyButton_other: 'Buy — {{count}} credits',
    freeWarningTitle: 'No active subscription',
    freeWarningText:
      "The Scanner is reserved for paid plans — before buying credits, make sure you have an active subscription, otherwise you won't be able to use them.",
  },
  subscription: {
    topBarTitle: 'My subscription',
    startDateLabel: 'Start date',
    endDateLabel: 'End date',
    noDate: '—',
    freeHint: 'Free plan — no expiry date.',
    noActiveRecordHint: 'No date recorded for this plan yet.',
    payButton: 'Pay',
    changePlanButton: 'Change plan',
    cancelButton: 'Cancel',
    creditsLabel: 'Scanner credits',
    creditsLoading: '…',
    creditsBalance_one: '{{count}} credit left',
    creditsBalance_other: '{{count}} credits left',
    creditsRenewsAt: 'Renews on {{date}}',
    buyCreditsButton: 'Buy credits',
    buyCreditsDisabledHint:
      'Reserved for paid plans — without a subscription, purchased credits would stay unusable.',
    paymentMethodLabel: 'Payment method',
    paymentMethodValues: { MOBILE_MONEY: 'Mobile Money', CARD: 'Card' },
    paymentMethodHints: {
      MOBILE_MONEY: "Renewal isn't automatic — you'll need to manually revalidate when it's due.",
      CARD: 'Real automatic renewal, no manual revalidation.',
    },
    paymentMethodCurrentBadge: 'Current',
    benefitsTitle: 'Benefits',
  },
  scanPass: {
    summaryTitle: '{{action}} · {{quality}}',
    summaryHint:
      'One scan, paid now. The analysis starts as soon as your operator confirms the payment.',
    validity_one: 'Valid for {{count}} day after purchase.',
    validity_other: 'Valid for {{count}} days after purchase.',
    actions: {
      SKIN_ANALYSIS: 'Skin analysis',
      PRODUCT_AUTHENTICITY: 'Product check',
    },
  },
} satisfies typeof fr;
