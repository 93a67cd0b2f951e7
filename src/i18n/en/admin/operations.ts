/*
 * Holds the English wording of the admin screens that watch over the platform: audit trail, push
 * and network health, suspicious accounts, email reconfirmation and access restrictions. There is
 * no logic here: the default export is a nested object whose paths serve as lookup keys, and the
 * {{name}} slots are filled when a text is displayed. The French module sets the shape. Its import
 * is type-only, so it disappears at build time and loads no French text, while the closing
 * satisfies turns a missing or extra key into a compile error. Wording isn't checked, so slot
 * names must be kept in step by hand.
 */
import type fr from '../../fr/admin/operations';

/**
 * Keys are identifiers, so LOCKED, POST_CREATE or noData stay as they are; only the values are
 * translated. The period keys are hours: 168 is 7 × 24, hence "7 days". Limits quoted in sentences
 * are plain text, not slots, so changing a rule elsewhere leaves them stale. For instance,
 * networkHealth.explain says more than 15% retried, from at least 3 devices: 16 retried out of 100
 * passes that share, 15 does not, and two devices are too few. brandsCount needs both plural forms
 * although they read the same, because dropping one would break the match with the French shape.
 */
export default {
  auditLog: {
    title: 'Audit log',
    empty: 'No audit entry.',
    occurredOn: 'Occurred on {{date}}',
    actor: 'Actor: {{actor}}',
    systemActor: 'system',
    target: 'Target: {{type}} {{id}}',
    loadedCount: '{{count}} entries loaded',
  },
  rtInsights: {
    comingSoonTitle: 'Coming soon',
    comingSoonBody:
      'Named event feed for Pages on the Brand plan — who saw what, who scanned what — for platform observability and governance.',
  },
  pushHealth: {
    title: 'Push dispatch health',
    refresh: 'Refresh',
    status: {
      healthy: 'Healthy',
      degraded: 'Degraded',
      down: 'Down',
      notConfigured: 'Not configured',
    },
    notConfiguredText:
      'No pg_cron job "notification-push-dispatch" found. Check the migration 0062_push.',
    neverRun: 'Never run',
    neverSucceeded: 'Never succeeded',
    lastRun: 'Last run',
    lastSuccess: 'Last success',
    consecutiveFailures: 'Consecutive failures',
    consecutiveFailuresValue: '{{count}} in a row',
    runStatus: {
      succeeded: 'succeeded',
      failed: 'failed',
    },
    vaultHint:
      'If it is down, check that the two secrets job_worker_url and cron_secret still exist in the Vault: resetting the database or restoring a backup erases them. Locally, npm start recreates them.',
  },
  networkHealth: {
    title: 'Network health',
    refresh: 'Refresh',
    loadError:
      'Could not load the measurements. Check your connection and the observability permission.',
    status: {
      normal: 'Normal',
      degraded: 'Degraded',
      noData: 'No measurement yet',
    },
    degradedSince: 'Degraded since',
    explain:
      'Each device reports, per minute and per route, how many requests had to be retried (the first one did not answer within 1.5 s), how many took over 3 s and how many failed. An alert is sent when more than 15% of requests are retried over 15 minutes, reported by at least 3 devices.',
    period: {
      1: '1 h',
      24: '24 h',
      168: '7 days',
    },
    kpi: {
      total: 'Requests measured',
      stalled: 'Retried',
      slow: 'Over 3 s',
      failed: 'Failures',
    },
    footnote: 'Average duration {{avg}} ms · maximum {{max}} ms · {{reporters}} distinct device(s)',
    byColo: 'By Cloudflare point of presence (estimated)',
    coloHint:
      'Estimate: the point of presence serving the site to this device (LAD = Luanda, JNB = Johannesburg, FIH = Kinshasa). It is likely the same one used for the API, but not certain.',
    unknownColo: 'Unknown',
    devices: '{{count}} device(s)',
    byPlatform: 'By platform',
    platform: {
      web: 'Web',
      ios: 'iOS',
      android: 'Android',
    },
    topRoutes: 'Most affected routes',
    maxMs: 'max {{max}} ms',
    byHour: 'Trend by hour (share of retried requests)',
    rowSubtitle: '{{total}} requests · {{stalled}} retried · average {{avg}} ms',
    rowSubtitleShort: '{{total}} requests · {{stalled}} retried',
  },
  securityProbes: {
    title: 'Suspicious probing',
    refresh: 'Refresh',
    hint: "Accounts whose recent activity looks like systematic probing (repeated access to not-found or denied resources). Blocking by IP address directly isn't possible from this app — open the account page to decide on a suspension.",
    empty: 'No suspicious probing detected recently.',
    unknownAccount: 'Unknown account',
    eventSummary: '{{count}} attempts in {{minutes}} min',
  },
  emailIntegrity: {
    settingsIntro:
      'Delays of the automatic email reconfirmation cycle (daily cron, 4am) — apply platform-wide, whatever the plan.',
    saveSuccess: 'Delays saved: the daily cron applies them on its next run.',
    saveError: 'Could not save the delays. Try again in a moment.',
    settingsLoadError: 'Could not load the settings. Check your connection.',
    investigationTitle: "Who's using a temporary email?",
    investigationHint:
      "A Locked account confirmed its email once at signup and was never able to reconfirm since — the only realistic explanation is an address that's already unreachable. A Pending account is still within its grace window, not yet locked.",
    tab: {
      LOCKED: 'Locked',
      PENDING: 'Pending',
    },
    emptyLocked: 'No locked account for now.',
    emptyPending: 'No account pending reconfirmation.',
    noEmail: '(no email on file)',
    lastVerifiedLabel: 'Last proof of life',
    notifiedLabel: 'Notified on',
    createdLabel: 'Account created',
    sendingIntro: 'Email sending: 24-hour cap, to stay within the provider quota.',
    sendingLowerWarning:
      'Lowering the cap delays waiting emails; an email waiting more than 3 days is no longer sent.',
    sendingSaveSuccess: 'Cap saved: it applies from the next send.',
  },
  accessGate: {
    tabs: {
      access: 'Access and emails',
      brands: 'Protected brands',
      brandsCount_one: 'Protected brands ({{count}})',
      brandsCount_other: 'Protected brands ({{count}})',
    },
    loadError: 'Could not load access restrictions. Check your connection.',
    requirements: {
      sectionTitle: 'Actions that require verification',
      sectionHint:
        'Requires a verified email and/or phone number before letting an account trigger the action. Off by default: no action is blocked until you turn a requirement on here.',
      actions: {
        POST_CREATE: 'Publish a post',
        SELLER_CONTACT: 'Contact a shop',
        FRIEND_REQUEST: 'Send a friend request',
      },
      emailLabel: 'Verified email required',
      phoneLabel: 'Verified phone required',
      emailSwitchLabel: 'Verified email required for: {{action}}',
      phoneSwitchLabel: 'Verified phone required for: {{action}}',
    },
    domains: {
      sectionTitle: 'Blocked email domains',
      sectionHint:
        'A signup with an address on one of these domains is refused immediately (the whole transaction is rolled back).',
      newDomainPlaceholder: 'domain.com',
      reasonPlaceholder: 'Reason (optional)',
      addButton: 'Add',
      empty: 'No blocked domain yet.',
      activeSwitchLabel: 'Blocked domain: {{domain}}',
    },
    reservedTerms: {
      sectionTitle: 'Reserved terms (protected brands)',
      sectionHint:
        'A Page name, Page handle or follow code IDENTICAL to one of these terms (ignoring case, accents, spaces and punctuation) is refused: “Nivelya” and “NIVELYA” are refused, “Nivelya Institute Brazzaville” is accepted. Add each variant to protect (for example “Nivelya Congo”). Turn a term off once the brand has joined, so as not to get in the way of its resellers.',
      searchPlaceholder: 'Search a protected brand',
      inactive: 'Off — no longer blocks',
      activeSwitchLabel: 'Protection on for {{term}}',
      newTermPlaceholder: 'Brand name (e.g. Nivelya)',
      reasonPlaceholder: 'Reason (optional)',
      addButton: 'Add',
      empty: 'No reserved term yet.',
      removeLabel: 'Remove reserved term {{term}}',
    },
  },
} satisfies typeof fr;
