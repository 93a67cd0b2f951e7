/*
 * Holds the English wording for accounts, Profiles and Pages: setting a password, switching
 * identity, reaching the Page limit, suspended or hidden Pages, and blocked accounts. It is plain
 * data, read by key, with values inserted where double braces appear. The type-only import of the
 * French object lets the compiler compare the two shapes without loading the French text at run
 * time. A key therefore has to be added, renamed or removed in both languages together, or the
 * type check fails.
 */
import type fr from '../fr/pages';

/**
 * Keys ending in _one and _other are plural pairs in the i18next style: callers ask for the base
 * key with a count, and the suffix is picked from it. With count = 1 and premiumLimit = 5,
 * limitReachedBodyFree gives "You already manage 1 Page" and offers up to 5; with count = 3 it
 * gives "3 Pages". Only the Free pair uses premiumLimit, and limitReachedBodyUnknown takes no
 * values, so it can be shown without a count. The password rule is written out in both
 * newPasswordExplanation and passwordRules; these are only texts, so a change of rule means
 * editing both.
 */
export default {
  accountSecurity: {
    newPasswordExplanation:
      'Choose your password: at least 10 characters, with at least one letter and one digit. If you forget it, a recovery code can be sent to your email address.',
    newPasswordLabel: 'New password',
    confirmPasswordLabel: 'Confirm password',
    savePasswordButton: 'Save password',
    passwordRules: 'At least 10 characters, with at least one letter and one digit.',
    passwordMismatch: "The two passwords don't match.",
  },
  switchProfile: {
    title: 'Switch profile',
    personalSectionTitle: 'Your account',
    pagesSectionTitle: 'Pages you manage',
    suspendedLabel: 'Suspended',
    quotaHiddenLabel: 'Hidden — limit reached',
    activeLabel: 'Active',
    emptyPages: "You don't manage any Page yet.",
    createPageButton: 'Create a Page',
    createPageRequiresProfileHint: 'Switch to your Profile to create a Page.',
    switchedToProfile: "You're now posting as yourself",
    switchedToPage: 'You\'re now posting as "{{name}}"',
  },
  manage: {
    notPermitted: "You don't have permission to manage this Page.",
  },
  switchToManage: {
    title: 'Switch to this Page',
    description:
      'To manage {{name}}, switch your active identity to this Page first — your personal Profile and the Page stay two separate spaces.',
    button: 'Become {{name}}',
  },
  createPage: {
    limitReachedTitle: 'Page limit reached',
    limitReachedBodyFree_one:
      'You already manage {{count}} Page, the maximum for a free account. Upgrade to Premium to create up to {{premiumLimit}} Pages.',
    limitReachedBodyFree_other:
      'You already manage {{count}} Pages, the maximum for a free account. Upgrade to Premium to create up to {{premiumLimit}} Pages.',
    limitReachedBodyPremium_one:
      'You already manage {{count}} Page, the current maximum for a Premium account.',
    limitReachedBodyPremium_other:
      'You already manage {{count}} Pages, the current maximum for a Premium account.',
    limitReachedBodyMax_one: 'You already manage {{count}} Page, the maximum currently allowed.',
    limitReachedBodyMax_other: 'You already manage {{count}} Pages, the maximum currently allowed.',
    limitReachedBodyUnknown: "You've reached the Page limit of your current plan.",
    upgradeToPremiumCta: 'View Premium plans',
  },
  pageSuspended: {
    title: 'Page suspended',
    explanation:
      'This Page was suspended following a moderation decision. You can review the reason and appeal this decision.',
    switchButton: 'Switch Page or profile',
  },
  pageQuotaHidden: {
    title: 'Page hidden',
    explanation:
      "This Page exceeds the number of Pages included in its managing Profile's current plan. It stays invisible to others and can no longer post or interact until that number increases or a place is freed (by deleting an older Page).",
  },
  myProfile: {
    identifierBadge: 'Profile - @{{handle}}',
    notFound: 'Profile not found.',
    notFoundSignInButton: 'Sign in',
    verifiedLabel: 'Verified account',
    postsLabel: 'Posts',
    friendsLabel_one: 'Friend',
    friendsLabel_other: 'Friends',
    postsSectionTitle: 'My posts',
    emptyPosts: 'No posts yet.',
  },
  blockedAccounts: {
    title: 'Blocked accounts and Pages',
    fallbackName: 'Account',
    unblockButton: 'Unblock',
    empty: 'No blocked accounts or Pages.',
  },
} satisfies typeof fr;
