import type { Href } from 'expo-router';
import { pageRoute } from '#/core/author-route';
import type { NotificationType } from './notification-icons';

interface NotificationSubject {
  type: string;
  targetType: string | null;
  targetId: string | null;
  isPageIdentity: boolean;
  activePageId: string | null;
}

// Each address below is type-checked by itself: the union of all of them is too large for the compiler,
// so the tables have this wider type.
type Address = string | { pathname: string; params: Record<string, string> };
type Addresses = Partial<Record<string, Address>>;
type Openers = Partial<Record<string, (id: string) => Address>>;
type CheckedOpener = (id: string) => Href;

/** By type alone, whatever the notification is about. */
const BY_TYPE: Addresses = {
  ACCOUNT_PHONE_CHANGED: '/(app)/(me)/settings/account',
  ACCOUNT_EMAIL_CHANGED: '/(app)/(me)/settings/account',
  ACCOUNT_PASSWORD_CHANGED: '/(app)/(me)/settings/account',
  EMAIL_REVERIFICATION_REQUIRED: '/email-reverify',
  EMAIL_VERIFICATION_LOCKED: '/email-reverify',
  DEVICE_REVERIFICATION_REQUIRED: '/device-reverify',
  SCAN_GIFTED: '/(app)/(scanner)/hub',
  PROFILE_PREMIUM_ACTIVATED: '/(app)/(me)/premium-benefits',
  IDENTITY_VERIFICATION_AUTHORIZED: '/(app)/(me)/verification',
  IDENTITY_VERIFICATION_APPROVED: '/(app)/(me)/verification',
  IDENTITY_VERIFICATION_REJECTED: '/(app)/(me)/verification',
  IDENTITY_VERIFICATION_REVOKED: '/(app)/(me)/verification',
} satisfies Partial<Record<NotificationType, Href>>;

/** By target type, looked up before the event types. */
const BY_TARGET: Openers = {
  post: (id) => ({ pathname: '/(app)/(feed)/post/[id]', params: { id } }),
  page_shop: (id) => ({ pathname: '/(app)/(marketplace)/shop/[id]', params: { id } }),
  account: (id) => ({ pathname: '/(app)/account/[id]', params: { id } }),
  page: (id) => pageRoute(id),
  conversation: (id) => ({ pathname: '/(app)/(messages)/[id]', params: { id } }),
} satisfies Record<string, CheckedOpener>;

const BY_TARGET_TYPE: Addresses = {
  message_request: '/(app)/(messages)/requests',
  page_invite: '/(app)/(me)/page-invites',
} satisfies Record<string, Href>;

/** By target type, looked up after a shop's own event types. */
const BY_LATER_TARGET: Openers = {
  product: (id) => ({ pathname: '/(app)/produit/[id]', params: { id } }),
  moderation_case: (id) => ({ pathname: '/(admin)/moderation/case/[id]', params: { id } }),
  page_reviews: (id) => ({ pathname: '/(app)/page/[id]/reviews', params: { id } }),
} satisfies Record<string, CheckedOpener>;

const BY_LATER_TYPE: Addresses = {
  SANCTION_LIFTED: '/(app)/(me)/sanctions',
  SYSTEM_PUSH_DOWN: '/(admin)/platform/push-health',
  SYSTEM_PUSH_RECOVERED: '/(admin)/platform/push-health',
  SYSTEM_MAIL_DOWN: '/(admin)/platform/email-integrity',
  SYSTEM_MAIL_RECOVERED: '/(admin)/platform/email-integrity',
  SYSTEM_NETWORK_DEGRADED: '/(admin)/platform/network-health',
  SYSTEM_NETWORK_RECOVERED: '/(admin)/platform/network-health',
  AUTOMATION_PAUSED: '/(admin)/notifications/broadcast',
} satisfies Partial<Record<NotificationType, Href>>;

const openTicket = (id: string) => ({
  pathname: '/(app)/(support)/ticket/[id]' as const,
  params: { id },
});

const openDecision = (id: string) => ({
  pathname: '/(app)/(modals)/moderation/decision/[id]' as const,
  params: { id },
});

/** Event types that use the target id in their own way. */
const BY_TYPE_AND_ID: Openers = {
  WARNING: (id) => ({ pathname: '/(app)/(modals)/moderation/warning/[id]', params: { id } }),
  CONTENT_REMOVED: (id) => ({
    pathname: '/(app)/(modals)/moderation/removal/[id]',
    params: { id },
  }),
  APPEAL_ACCEPTED: openDecision,
  APPEAL_REJECTED: openDecision,
  SUPPORT_TICKET_NEW: (id) => ({ pathname: '/(admin)/support/[id]', params: { id } }),
  SUPPORT_TICKET_RECEIVED: openTicket,
  SUPPORT_TICKET_IN_PROGRESS: openTicket,
  SUPPORT_TICKET_RESOLVED: openTicket,
  IDENTITY_VERIFICATION_REQUESTED: (id) => ({
    pathname: '/(admin)/verification/request/[id]',
    params: { id },
  }),
  IDENTITY_VERIFICATION_EVIDENCE_SUBMITTED: (id) => ({
    pathname: '/(admin)/verification/request/[id]',
    params: { id },
  }),
} satisfies Partial<Record<NotificationType, CheckedOpener>>;

/** For Pages: where a notification about the Page itself leads when its reader acts as that Page. */
function teamRoute(type: string, targetId: string | undefined, id: string): Address | undefined {
  if (type === 'PRODUCT_INTEREST') {
    return { pathname: '/(app)/page/[id]/reservations', params: { id } } satisfies Href;
  }
  if (type === 'ORDER_RECEIVED' && targetId) {
    const params = { id, orderId: targetId };
    return { pathname: '/(app)/page/[id]/order/[orderId]', params } satisfies Href;
  }
}

const openBroadcast = (id: string): Address =>
  ({ pathname: '/(app)/(notifications)/admin/[id]', params: { id } }) satisfies Href;

function findAddress(subject: NotificationSubject): Address | undefined {
  const { type } = subject;
  const target = subject.targetType ?? '';
  const id = subject.targetId || undefined;
  const pageId = (subject.isPageIdentity && subject.activePageId) || undefined;

  if (type === 'SECURITY_PROBE_DETECTED' && id) {
    return { pathname: '/(admin)/accounts/[id]', params: { id } } satisfies Href;
  }
  if (type === 'PAGE_PREMIUM_ACTIVATED' && pageId) {
    const params = { id: pageId };
    return { pathname: '/(app)/page/[id]/premium-benefits', params } satisfies Href;
  }
  if (BY_TYPE[type] === '/(app)/(me)/verification' && pageId) {
    return { pathname: '/(app)/page/[id]/verification', params: { id: pageId } } satisfies Href;
  }
  return (
    BY_TYPE[type] ??
    (id && BY_TARGET[target]?.(id)) ??
    BY_TARGET_TYPE[target] ??
    (pageId && teamRoute(type, id, pageId)) ??
    (id && BY_LATER_TARGET[target]?.(id)) ??
    BY_LATER_TYPE[type] ??
    (id && target === 'admin_broadcast' ? openBroadcast(id) : undefined) ??
    (id && BY_TYPE_AND_ID[type]?.(id))
  );
}

/** The screen that a notification is about; null when there is none. The first rule that matches counts. */
export const resolveNotificationRoute = (subject: NotificationSubject) =>
  (findAddress(subject) ?? null) as Href | null;

/** Whether the screen that it opens shows the scans or papers of whoever acts. */
export const isAboutActor = (type: unknown) =>
  type === 'SCAN_GIFTED' || BY_TYPE[String(type)] === '/(app)/(me)/verification';

/** What a push message opens: for the Page that it names, else for the person, whoever they act as now. */
export function resolvePushRoute({ type, ...data }: Record<string, unknown>): Href | null {
  if (typeof type !== 'string') return null;
  const textOf = (value: unknown) => (typeof value === 'string' ? value : null);
  const activePageId = textOf(data.page_id);
  return resolveNotificationRoute({
    type,
    targetType: textOf(data.target_type),
    targetId: textOf(data.target_id),
    isPageIdentity: activePageId !== null,
    activePageId,
  });
}
