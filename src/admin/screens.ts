/*
 * Gathers the console's screens as named exports of one module. Those that exist are passed on
 * from the folder of their area; the others are made here by `planned` from a screen code. Since
 * both kinds are exported alike, whoever imports a screen by name need not change when its
 * placeholder gives way.
 */
import { planned } from './planned';

// All screens of the console: `consoleScreen` loads them together, by these names. A screen that gets
// built replaces the line of its placeholder: `export { X } from './area/X';`

export { AdminMfaGate } from './shell/AdminMfaGate';

// Dashboard, search, people and Pages

export { AdminRoleAssignScreen } from './access/AdminRoleAssignScreen';
export { AdminRolesListScreen } from './access/AdminRolesListScreen';
export { AdminDashboardScreen } from './dashboard/AdminDashboardScreen';
export { AdminAccountDetailScreen, AdminPageDetailScreen } from './entities/DetailScreens';
export {
  AdminAccountsSearchScreen,
  AdminCommentsSearchScreen,
  AdminPagesSearchScreen,
  AdminPostsSearchScreen,
  AdminProductsSearchScreen,
  AdminSearchHubScreen,
} from './search/SearchScreens';
/**
 * `planned` runs while this module loads, as for each placeholder below. So './planned' should not
 * import from here: in such a circle the call could come before `planned` is defined.
 */
export const AdminLoginScreen = planned('SCREEN-177');

// Moderation

export { AdminDeletedDirectoryScreen } from './moderation/AdminDeletedDirectoryScreen';
export { ModerationAppealArbitrationScreen } from './moderation/ModerationAppealArbitrationScreen';
export { ModerationAppealsScreen } from './moderation/ModerationAppealsScreen';
export { ModerationCaseScreen } from './moderation/ModerationCaseScreen';
export { ModerationQueueScreen } from './moderation/ModerationQueueScreen';
/**
 * When this screen is built, the `const` has to go in the same step as the new `export` comes: a
 * module cannot export one name twice.
 */
export const ModerationHistoryScreen = planned('SCREEN-181');
export const AdminPoliciesListScreen = planned('SCREEN-190');
/**
 * Has a code of its own, apart from the list of policies, so either of the two can be built before
 * the other.
 */
export const AdminPolicyEditScreen = planned('SCREEN-191');

// Ingredients

export { AdminPendingIngredientsScreen } from './ingredients/AdminPendingIngredientsScreen';

// Support

export { AdminSupportTicketScreen } from './support/AdminSupportTicketScreen';
export { SupportQueueScreen } from './support/SupportQueueScreen';

// Verification

export { AdminVerificationQueueScreen } from './verification/AdminVerificationQueueScreen';
export { AdminVerificationRequestScreen } from './verification/AdminVerificationRequestScreen';

// Operations

export { AdminNotificationBroadcastScreen } from './broadcasts/AdminNotificationBroadcastScreen';
export { AdminAuditLogScreen } from './platform/AdminAuditLogScreen';
/**
 * Its place among the finished screens has no effect, as exports are found by name and not by
 * order.
 */
export const AdminFeatureFlagsScreen = planned('SCREEN-200');
export { AdminAccessGateScreen } from './platform/AdminAccessGateScreen';
export { AdminEmailIntegrityScreen } from './platform/AdminEmailIntegrityScreen';
export { AdminNetworkHealthScreen } from './platform/AdminNetworkHealthScreen';
export { AdminPushDispatchHealthScreen } from './platform/AdminPushDispatchHealthScreen';
export { AdminRtInsightsScreen } from './platform/AdminRtInsightsScreen';
export { AdminSecurityProbesScreen } from './platform/AdminSecurityProbesScreen';

// AI

export { AdminAiAgentsScreen } from './ai/AdminAiAgentsScreen';
export { AdminAiPromptsScreen } from './ai/AdminAiPromptsScreen';
/**
 * The codes do not follow the order of the lines: 200 stands above 196 and 197. Look a screen up
 * by its name or its full code, not by its position.
 */
export const AdminAiCostsScreen = planned('SCREEN-196');
export { AdminBrandDirectoryScreen } from './ai/AdminBrandDirectoryScreen';

// Billing and settings

export { AdminBillingDashboardScreen } from './billing/AdminBillingDashboardScreen';
export { AdminPricingScreen } from './billing/AdminPricingScreen';
export { AdminAppVersionsScreen } from './settings/AdminAppVersionsScreen';
export { AdminDataRetentionScreen } from './settings/AdminDataRetentionScreen';
export { AdminTierLimitsScreen } from './settings/AdminTierLimitsScreen';
/**
 * The import at the top serves just these placeholders, and can go with the last of them.
 */
export const AdminAdsReviewScreen = planned('SCREEN-197');
