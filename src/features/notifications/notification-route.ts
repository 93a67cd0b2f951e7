import type { Href } from 'expo-router';

const SECURITY_ROUTES: Record<string, string> = {
  EMAIL_REVERIFICATION_REQUIRED: '/email-reverify',
  EMAIL_VERIFICATION_LOCKED: '/email-reverify',
  DEVICE_REVERIFICATION_REQUIRED: '/device-reverify',
} satisfies Record<string, Href>;

export interface NotificationSubject {
  type: string;
  targetType: string | null;
  targetId: string | null;
  isPageIdentity: boolean;
  activePageId: string | null;
}

/** The screen that a notification is about; null when there is none. */
export function resolveNotificationRoute({ type }: NotificationSubject): Href | null {
  return (SECURITY_ROUTES[type] as Href) ?? null;
}
