/*
 * Holds the English texts for setting what each plan allows and how long things are kept or stay
 * valid. All of it is under `tierLimits`: labels looked up by code for sections, scopes, plans and
 * limits, then the messages of the form, then `retention` with settings that don't depend on a
 * plan but on a period or a number. As in the other admin texts, the French file gives the shape
 * and `satisfies` makes the compiler hold this one to it, key by key.
 */
import type fr from '../../fr/admin/limits';

/**
 * Keys in capitals are codes: renaming one breaks the lookup of its text. A limit has its own
 * `lowerWarning` where the general one for its scope would mislead: the general Page text says
 * that items beyond the limit are suspended, yet lowering `CATALOG_PRODUCTS` hides nothing.
 * `PROMO_CODES` and `FOLLOW_CODES` have none of their own. Under `retention`, texts are put
 * together from others: `min` 1, `max` 90 and the `DAYS` unit give "Between 1 and 90 days". Hours
 * such as the purge at 3:30 am or midnight in Brazzaville are plain words here and must be changed
 * by hand.
 */
export default {
  tierLimits: {
    scopeNote:
      'The limits below are enforced by the server: changing them needs no deployment and takes effect immediately.',
    loadError: "Couldn't load the limits. Check your connection.",
    retry: 'Retry',
    empty: 'No limits in this section yet.',
    sections: {
      PROMO_CODE: 'Promo code',
      FOLLOW_CODE: 'Follow code',
      PROFILE_PAGES: 'Pages per profile',
      CATALOG: 'Catalog',
      TEAM: 'Team',
      SCANNER_CREDITS: 'Scanner credits',
      PRODUCT_IMPORT: 'AI product fill',
      BEAUTY_ASSISTANT: 'Beauty assistant',
    },
    scope: {
      PAGE: 'Pages',
      PROFILE: 'Profiles',
    },
    tiers: {
      FREE: 'Free',
      PRO: 'Pro',
      BUSINESS: 'Business',
      BRAND: 'Brand',
      PREMIUM: 'Premium',
    },
    limits: {
      PROMO_CODES: {
        title: 'Number of promo codes',
        description:
          "How many promo codes a Page can have at the same time depending on its plan (active or paused). Expired codes don't count.",
      },
      FOLLOW_CODES: {
        title: 'Number of follow codes',
        description:
          'How many follow codes a Page can have at the same time depending on its plan (active or paused). Lowering the limit immediately suspends the most recent ones; raising it reactivates them.',
      },
      PAGES_PER_PROFILE: {
        title: 'Number of Pages per profile',
        description:
          'How many Pages a Profile can manage (created OR joined by invitation) depending on its plan: Free or Premium. This limit also decides Page visibility: Pages beyond the limit, the most recent first, become invisible to others and can no longer post or interact.',
        lowerWarning:
          'Lowering this limit applies immediately to every profile on this plan: their most recent Pages beyond the new limit become invisible to others and their teams can no longer act on them; creating or accepting a new Page is refused. They become active again as soon as the limit is raised or a place is freed; nothing is deleted.',
      },
      CATALOG_PRODUCTS: {
        title: 'Number of products in the catalog',
        description:
          "How many products a Page can have published at the same time depending on its plan. Deleted products don't count.",
        lowerWarning:
          "Lowering this limit doesn't hide or delete any product already published: only creating a new product is refused, as long as the Page has as many or more than the new limit. It becomes possible again as soon as the limit is raised or a product is deleted.",
      },
      CATALOG_RANGES: {
        title: 'Number of ranges',
        description:
          'How many ranges a Page can have published at the same time depending on its plan. Deleted ranges don\'t count. The maximum value reads as "unlimited".',
        lowerWarning:
          "Lowering this limit doesn't hide or delete any range already published: only creating a new range is refused, as long as the Page has as many or more than the new limit. It becomes possible again as soon as the limit is raised or a range is deleted.",
      },
      PAGE_ADMINS: {
        title: 'Number of admins per Page',
        description:
          'How many team members a Page can have depending on its plan — the owner always counts as 1, a pending invitation counts too. The maximum value reads as "unlimited".',
        lowerWarning:
          'Lowering this limit immediately suspends the most recent members beyond the new limit (never the owner): they instantly lose any right to act on behalf of the Page, without being removed from the team. They become active again as soon as the limit is raised or a place is freed; nothing is deleted.',
      },
      SCANNER_CREDITS_PAGE: {
        title: 'Scanner credits granted (Page)',
        description:
          'How many credits a Page receives on each monthly renewal, depending on its plan — usable for product authenticity verification and skin analysis. The balance is RESET to this value on each renewal, never accumulated. Cost per action and purchasable packs are set in the Pricing tab.',
        lowerWarning:
          "Lowering this limit does not remove any credit already granted: it only applies to each Page's NEXT monthly renewal for this plan.",
      },
      SCANNER_CREDITS_PROFILE: {
        title: 'Scanner credits granted (Profile)',
        description:
          'How many credits a Profile receives on each monthly renewal, depending on its plan (Free/Premium). Same mechanism as the Page version.',
        lowerWarning:
          "Lowering this limit does not remove any credit already granted: it only applies to each Profile's NEXT monthly renewal for this plan.",
      },
      PRODUCT_IMPORT_PER_MONTH: {
        title: 'AI product-sheet fills per month (Page)',
        description:
          'How many product sheets a Page can have filled automatically by the AI (from a photo) each month, depending on its plan. The counter is RESET to this value at each monthly renewal, never accumulated. A fill for which the AI produces nothing usable is given back to the Page.',
        lowerWarning:
          "Lowering this limit does not remove any fill already granted for the current period when the plan does not change: it applies at the NEXT monthly renewal. A Page's plan change, however, immediately recalculates its balance (new allowance minus what it already used this month).",
      },
      ASSISTANT_QUESTIONS_PER_DAY_PROFILE: {
        title: 'Assistant questions included per day (Profile)',
        description:
          'How many questions a subscribed Profile can ask the beauty assistant each day at no extra cost. Reset every day at midnight (Brazzaville time). Free at 0: a Profile without a subscription buys question packs.',
        lowerWarning:
          'Lowering this limit applies immediately: a Profile that already asked more questions today can’t ask more with its plan until tomorrow (its purchased packs remain usable).',
      },
      ASSISTANT_QUESTIONS_PER_DAY_PAGE: {
        title: 'Assistant questions included per day (Page)',
        description:
          'How many questions a subscribed Page can ask the beauty assistant each day at no extra cost. Reset every day at midnight (Brazzaville time). Free at 0: a Page without a subscription buys question packs.',
        lowerWarning:
          'Lowering this limit applies immediately: a Page that already asked more questions today can’t ask more with its plan until tomorrow (its purchased packs remain usable).',
      },
    },
    valueLabel: 'Limit for the {{tier}} plan',
    savedHint: 'Currently: {{value}}',
    movedHint: 'Changed by somebody else meanwhile: {{value}}',
    factoryHint: 'Factory: {{value}}',
    resetFieldLabel: 'Reset the {{tier}} plan to its factory value',
    boundsHint: 'Between {{min}} and {{max}}. A higher plan cannot have less than a lower plan.',
    unlimited: 'Unlimited',
    unlimitedToggleLabel: 'Unlimited for the {{tier}} plan',
    unlimitedHint:
      '"Unlimited" is the maximum value ({{max}}): a technical ceiling that is never reached in practice.',
    lowerWarning: {
      PAGE: 'Lowering a limit immediately suspends, for every Page on this plan, the items beyond the new limit. They become active again as soon as the limit is raised; nothing is deleted.',
      PROFILE:
        'Lowering a limit applies immediately to every account on this plan. It can be raised again at any time; nothing is deleted.',
    },
    fieldError: {
      INVALID_NUMBER: 'Enter a whole number.',
      OUT_OF_BOUNDS: 'Enter between {{min}} and {{max}}.',
    },
    orderError: 'The {{higher}} plan cannot have less than the {{lower}} plan.',
    saveButton: 'Save',
    saving: 'Saving…',
    cancelButton: 'Discard changes',
    factoryButton: 'Factory values',
    noChanges: 'No changes to save.',
    saveSuccess: 'Limits saved: they already apply on the server.',
    saveError: "Couldn't save the limits. Try again in a moment.",
    updatedAt: 'Last modified',
    retention: {
      intro:
        'How long RO Rededuze event logs are kept (visits, carts, favourites, authenticity suggestions). They apply platform-wide, whatever the plan, at each daily purge (3:30 am). View counts stay accurate after identities are erased.',
      settings: {
        RT_INSIGHTS_IDENTITY_RETENTION_DAYS: {
          title: 'Visitor identity erasure',
          description:
            'After this period the event is kept but the account or Page that produced it is no longer recorded.',
        },
        RT_INSIGHTS_ROW_RETENTION_MONTHS: {
          title: 'Event deletion',
          description:
            'After this period the event is permanently deleted: it disappears from RO Rededuze and from view counts.',
        },
        SCANNER_AUTHENTICITY_MAX_PHOTOS: {
          title: 'Maximum number of photos — product check',
          description: 'How many photos a person can add to a product authenticity check.',
        },
        SCANNER_SKIN_MAX_PHOTOS: {
          title: 'Maximum number of photos — skin analysis',
          description:
            'How many photos a person can add to a skin analysis. More photos give the analysis more detail, but a slightly longer call.',
        },
        EMAIL_REVERIFICATION_INTERVAL_DAYS: {
          title: 'Delay before reconfirmation',
          description:
            'After this period since the last proof the email is alive, the account is asked to reconfirm it.',
        },
        EMAIL_REVERIFICATION_GRACE_DAYS: {
          title: 'Grace period before lockout',
          description:
            'Time left after the reconfirmation request before the account is locked for not responding.',
        },
        ASSISTANT_PACK_VALIDITY_DAYS: {
          title: 'Question pack validity — with a subscription',
          description:
            'How long purchased questions stay usable when the Profile or Page has a paid subscription at the time of purchase. Set at purchase: changing it does not affect packs already bought.',
        },
        ASSISTANT_PACK_VALIDITY_DAYS_NO_SUB: {
          title: 'Question pack validity — without a subscription',
          description:
            'How long purchased questions stay usable when the Profile or Page has no paid subscription at the time of purchase. Set at purchase.',
        },
        SCANNER_FAILURE_MAX_ATTEMPTS: {
          title: 'Failures before blocking',
          description:
            'Number of failed analyses one account may have within the blocking window before the next one is refused. A successful analysis does not count.',
        },
        SCANNER_FAILURE_WINDOW_MINUTES: {
          title: 'Blocking duration',
          description:
            'Window in which failures are counted. The account can try again as soon as its oldest failure leaves this window.',
        },
        SCANNER_FAILURE_MAX_PER_DAY: {
          title: 'Maximum failures per day',
          description:
            'Cap on failed analyses over 24 hours for one account, whatever the blocking duration.',
        },
        SCAN_PASS_VALIDITY_DAYS: {
          title: 'Paid scan validity — with a subscription',
          description:
            'How long a single paid scan can be used when the Profile or Page has a paid subscription at the time of purchase. Set at purchase.',
        },
        SCAN_PASS_VALIDITY_DAYS_NO_SUB: {
          title: 'Paid scan validity — without a subscription',
          description:
            'How long a single paid scan can be used when the Profile or Page has no paid subscription at the time of purchase. Set at purchase.',
        },
        SCAN_GIFT_VALIDITY_DAYS: {
          title: 'Validity of a free scan',
          description:
            'How long a scan given by the team can be used. Fixed when the scan is given.',
        },
        EMAIL_DAILY_SEND_CAP: {
          title: 'Emails sent per day (maximum)',
          description:
            'Maximum number of emails sent over 24 hours (announcements and free scans). The provider also counts sign-in codes in its quota: keep a margin. Beyond it, emails wait until the next day; they are never lost. 0 pauses sending.',
        },
      },
      unit: {
        DAYS: 'days',
        MONTHS: 'months',
        PHOTOS: 'photos',
        QUESTIONS: 'questions',
        MINUTES: 'minutes',
        ATTEMPTS: 'failures',
        EMAILS: 'emails',
      },
      boundsHint: 'Between {{min}} and {{max}} {{unit}}',
      valueLabel: 'Period: {{title}}',
      resetFieldLabel: 'Reset to factory value: {{title}}',
      crossError:
        'Event deletion ({{months}} months ≈ {{days}} days) cannot come before identity erasure ({{identity}} days).',
      lowerWarning:
        'Shortening a period is irreversible: at the next daily purge, everything beyond the new period is erased (identities) or deleted (events), even if you raise the value afterwards.',
      saveSuccess: 'Periods saved: the daily purge applies them on its next run.',
      saveError: 'Could not save the periods. Try again in a moment.',
      loadError: 'Could not load the retention periods. Check your connection.',
    },
  },
} satisfies typeof fr;
