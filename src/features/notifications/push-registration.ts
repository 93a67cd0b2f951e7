import { isRunningInExpoGo } from 'expo';
import Constants from 'expo-constants';
import { randomUUID } from 'expo-crypto';
import * as Device from 'expo-device';
import * as Notifications from 'expo-notifications';
import { router } from 'expo-router';
import { useEffect } from 'react';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import i18n from '#/i18n';
import { currentAppVersion } from '#/platform/app-info';
import { secureStore } from '#/platform/secure-store';
import { resolvePushRoute } from './notification-route';

const DEVICE_ID_KEY = 'dedevav_push_device_id';

Notifications.setNotificationHandler({
  handleNotification: async () => ({
    shouldShowBanner: true,
    shouldShowList: true,
    shouldPlaySound: true,
    shouldSetBadge: false,
  }),
});

async function deviceId(): Promise<string> {
  const known = await secureStore.getItem(DEVICE_ID_KEY);
  if (known) return known;
  const id = randomUUID();
  await secureStore.setItem(DEVICE_ID_KEY, id);
  return id;
}

async function mayNotify(): Promise<boolean> {
  const { granted } = await Notifications.getPermissionsAsync();
  return granted || (await Notifications.requestPermissionsAsync()).granted;
}

async function register(accountId: string, isStillWanted: () => boolean) {
  if (!isStillWanted() || !Device.isDevice || isRunningInExpoGo()) return;
  await Notifications.setNotificationChannelAsync('default', {
    name: i18n.t('common:pushChannelName'),
    importance: Notifications.AndroidImportance.HIGH,
  });
  if (!(await mayNotify()) || !isStillWanted()) return;
  const projectId = Constants.expoConfig?.extra?.eas?.projectId;
  const { data: token } = await Notifications.getExpoPushTokenAsync(
    projectId ? { projectId } : undefined,
  );
  if (!isStillWanted()) return;
  unwrap(
    await supabase.from('devices').upsert({
      id: await deviceId(),
      account_id: accountId,
      platform: 'ANDROID',
      model: Device.modelName,
      os_version: Device.osVersion,
      app_version: currentAppVersion(),
      push_token: token,
    }),
  );
}

let latestRun: Promise<void> = Promise.resolve();

/** One run after the other: a slow one must not give the phone back to the person before. */
function registerInTurn(accountId: string, isStillWanted: () => boolean): void {
  latestRun = latestRun
    .then(() => register(accountId, isStillWanted))
    .catch((error) => {
      console.warn('usePushRegistration: push indisponible sur cet appareil', error);
    });
}

let lastOpened: string | undefined;

function openSubject({ notification }: Notifications.NotificationResponse) {
  const { identifier } = notification.request;
  if (identifier === lastOpened) return;
  lastOpened = identifier;
  const route = resolvePushRoute(notification.request.content.data ?? {});
  if (route) router.push(route);
}

/** Has this phone receive the signed-in person's push messages, and opens what they are about. */
export function usePushRegistration() {
  // Each new session registers anew: the token, the app's version or the person may have changed.
  const session = useSessionStore((state) => state.session);
  useEffect(() => {
    if (!session) return;
    let wanted = true;
    registerInTurn(session.user.id, () => wanted);
    return () => {
      wanted = false;
    };
  }, [session]);
  useEffect(() => {
    const subscription = Notifications.addNotificationResponseReceivedListener(openSubject);
    // The press that started the app came before there was anybody to hear it.
    const first = Notifications.getLastNotificationResponse();
    if (first) openSubject(first);
    return () => subscription.remove();
  }, []);
}
