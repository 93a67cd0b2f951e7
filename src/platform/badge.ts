import { dismissAllNotificationsAsync, setBadgeCountAsync } from 'expo-notifications';

/** The number on the app's icon. */
export async function setBadgeCount(count: number): Promise<void> {
  await setBadgeCountAsync(count);
}

/** Takes the app's notifications out of the phone's tray. */
export const clearNotificationTray = dismissAllNotificationsAsync;
