/*
 * Holds the console's navigation as one constant table and derives from it the type of its keys
 * and a flat lookup. Sidebar walks the sections in the order written here to draw the menu, while
 * AdminSidebarShell looks up an item by key to find the permission for a screen's content. A
 * permission changed in the table therefore changes both who sees the item and what the shell asks
 * for by default. The tuples are read by position, so the order of their parts matters.
 */
import type { Href } from 'expo-router';
import type { TextKey } from '#/i18n/text-keys';
import type { IconName } from '#/ui/Icon';
import type { Permission } from '../roles';

/** Its label among the `screens` texts, its address, its icon, and what it takes where not all staff may open it. */
export type NavItem = readonly [
  label: TextKey<'screens'>,
  href: Extract<Href, string>,
  icon: IconName,
  permission?: Permission,
];

/**
 * The table is checked against this shape with `satisfies`, which keeps the literal names that
 * `NavKey` is built from; a plain annotation would widen them to `string`. Sidebar tests whether
 * `headed` is present, not its value, so a section without a heading leaves the field out.
 */
interface NavSection {
  /**
   * Also the React key of the section in the sidebar, so no two sections may share it.
   */
  key: string;
  /** Its heading is `admin:adminNav.sections` and its key. */
  headed?: boolean;
  /**
   * The names must be unique over all sections, not just within one: `PLACES` puts them in a
   * single object, where a later duplicate would replace the earlier item. Their written order is
   * the order in the menu.
   */
  items: Readonly<Record<string, NavItem>>;
}

/** Where staff can go. A screen names the item that leads to it by `activeKey`. */
export const ADMIN_NAV_SECTIONS = [
  {
    key: 'general',
    items: { dashboard: ['SCREEN-178.title', '/(admin)/dashboard', 'grid-outline'] },
  },
  {
    key: 'notifications',
    headed: true,
    items: {
      notificationBroadcast: [
        'SCREEN-223.title',
        '/(admin)/notifications/broadcast',
        'send-outline',
        'PERM-BROADCASTS',
      ],
    },
  },
  {
    key: 'support',
    headed: true,
    items: {
      supportQueue: [
        'SCREEN-227.title',
        '/(admin)/support/queue',
        'help-buoy-outline',
        'PERM-SUPPORT',
      ],
    },
  },
  {
    key: 'moderation',
    headed: true,
    items: {
      moderationQueue: [
        'SCREEN-178.links.moderationQueue',
        '/(admin)/moderation/queue',
        'shield-checkmark-outline',
        'PERM-MODERATION',
      ],
      moderationHistory: [
        'SCREEN-181.title',
        '/(admin)/moderation/history',
        'time-outline',
        'PERM-MODERATION',
      ],
      deletedDirectory: [
        'SCREEN-220.title',
        '/(admin)/moderation/deleted',
        'trash-outline',
        'PERM-MODERATION',
      ],
      appealsQueue: [
        'SCREEN-178.links.appealsQueue',
        '/(admin)/moderation/appeals',
        'swap-horizontal-outline',
        'PERM-APPEALS',
      ],
      verificationQueue: [
        'SCREEN-178.queues.verification',
        '/(admin)/verification/queue',
        'checkmark-done-outline',
        'PERM-IDENTITY',
      ],
      policies: ['SCREEN-190.title', '/(admin)/policies', 'book-outline', 'PERM-MODERATION'],
    },
  },
  {
    key: 'beauty',
    headed: true,
    items: {
      pendingIngredients: [
        'SCREEN-235.title',
        '/(admin)/beauty/ingredients',
        'flask-outline',
        'PERM-INGREDIENTS',
      ],
    },
  },
  {
    key: 'search',
    items: { search: ['SCREEN-211.title', '/(admin)/search', 'search-outline', 'PERM-PEOPLE'] },
  },
  {
    key: 'platform',
    headed: true,
    items: {
      auditLog: [
        'SCREEN-178.links.auditLog',
        '/(admin)/platform/audit',
        'document-text-outline',
        'PERM-PLATFORM',
      ],
      roles: ['SCREEN-178.links.roles', '/(admin)/roles', 'people-circle-outline'],
      flags: ['SCREEN-200.title', '/(admin)/platform/flags', 'flag-outline', 'PERM-PLATFORM'],
      pushHealth: [
        'SCREEN-201.title',
        '/(admin)/platform/push-health',
        'pulse-outline',
        'PERM-PLATFORM',
      ],
      networkHealth: [
        'SCREEN-236.title',
        '/(admin)/platform/network-health',
        'cellular-outline',
        'PERM-PLATFORM',
      ],
      securityProbes: [
        'SCREEN-219.title',
        '/(admin)/platform/security-probes',
        'eye-outline',
        'PERM-PLATFORM',
      ],
      rtInsights: [
        'SCREEN-222.title',
        '/(admin)/platform/rt-insights',
        'analytics-outline',
        'PERM-PLATFORM',
      ],
      accessGate: [
        'SCREEN-233.title',
        '/(admin)/platform/access-gate',
        'lock-closed-outline',
        'PERM-PLATFORM',
      ],
      emailIntegrity: [
        'SCREEN-234.title',
        '/(admin)/platform/email-integrity',
        'mail-outline',
        'PERM-PLATFORM',
      ],
    },
  },
  {
    key: 'ai',
    headed: true,
    items: {
      aiAgents: ['SCREEN-194.title', '/(admin)/ai/agents', 'hardware-chip-outline', 'PERM-AI'],
      aiPrompts: ['SCREEN-195.title', '/(admin)/ai/prompts', 'chatbubbles-outline', 'PERM-AI'],
      aiCosts: ['SCREEN-196.title', '/(admin)/ai/costs', 'cash-outline', 'PERM-AI'],
      brandDirectory: [
        'SCREEN-237.title',
        '/(admin)/ai/brand-directory',
        'globe-outline',
        'PERM-AI',
      ],
    },
  },
  {
    key: 'finance',
    headed: true,
    items: {
      billingDashboard: [
        'SCREEN-198.title',
        '/(admin)/billing/dashboard',
        'bar-chart-outline',
        'PERM-PEOPLE',
      ],
      tierLimits: [
        'SCREEN-229.title',
        '/(admin)/billing/tier-limits',
        'options-outline',
        'PERM-PRICING',
      ],
      dataRetention: [
        'SCREEN-231.title',
        '/(admin)/billing/data-retention',
        'time-outline',
        'PERM-PLATFORM',
      ],
      appVersions: [
        'SCREEN-232.title',
        '/(admin)/billing/app-versions',
        'phone-portrait-outline',
        'PERM-PLATFORM',
      ],
      pricing: ['SCREEN-230.title', '/(admin)/billing/pricing', 'pricetag-outline', 'PERM-PRICING'],
      adsReview: ['SCREEN-197.title', '/(admin)/ads/review', 'megaphone-outline', 'PERM-PRICING'],
    },
  },
] as const satisfies readonly NavSection[];

/**
 * The conditional type is applied to each member of a union on its own, so `general` gives
 * `dashboard`, `support` gives `supportQueue`, and the results are joined. A plain `keyof` on the
 * union of the `items` would keep only the names that all sections share, which is none.
 */
type KeyOf<Section> = Section extends { items: infer Items } ? keyof Items : never;
/**
 * An item added to the table is accepted as `activeKey` without a change here, and uses of a
 * removed one become type errors.
 */
export type NavKey = KeyOf<(typeof ADMIN_NAV_SECTIONS)[number]>;

/**
 * `Object.fromEntries` types its keys as plain strings, hence the cast, which holds because the
 * entries and `NavKey` come from the same table. `NavItem` gives each tuple an optional fourth
 * part, so `PLACES.supportQueue[3]` is `PERM-SUPPORT` and `PLACES.roles[3]` is undefined.
 */
export const PLACES = Object.fromEntries(
  ADMIN_NAV_SECTIONS.flatMap(({ items }) => Object.entries<NavItem>(items)),
) as Record<NavKey, NavItem>;
