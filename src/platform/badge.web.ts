/** A page has no icon to put a number on. */
export async function setBadgeCount(_count: number): Promise<void> {}

export async function clearNotificationTray(): Promise<void> {}
