import { onlineManager } from '@tanstack/react-query';
import { isRunningInExpoGo } from 'expo';
import Constants from 'expo-constants';
import { randomUUID } from 'expo-crypto';
import * as Device from 'expo-device';
import * as Notifications from 'expo-notifications';
import { router } from 'expo-router';
import { useEffect } from 'react';
import { type ActiveIdentity, isActingAsPage, useIdentityStore } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { useSessionStore } from '#/core/session';
import { onPersonLeaves } from '#/core/sign-out';
import { withTimeout } from '#/core/with-timeout';
import { managedPagesQuery } from '#/features/pages/managed-pages';
import i18n from '#/i18n';
import { currentAppVersion } from '#/platform/app-info';
import { secureStore } from '#/platform/secure-store';
import { storage } from '#/platform/storage';
import { closeLayers } from '#/ui/layers';
import { showToast } from '#/ui/toast';
import { textsLostBy } from '#/ui/typed-texts';
import { isAboutActor, resolvePushRoute } from './notification-route';

const DEVICE_ID_KEY = 'dedevav_push_device_id';
/** Set while the push service knows this phone. */
const RECEIVES_KEY = 'dedevav:receivesPushes';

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
  await storage.setItem(RECEIVES_KEY, 'true');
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

/**
 * Has the push service forget this phone once nobody is signed in. The backend stops by itself at a sign-out that
 * reaches it; without a network it would go on sending that person's messages here.
 */
async function unregister() {
  await useSessionStore.getState().init();
  if (useSessionStore.getState().session || !(await storage.getItem(RECEIVES_KEY))) return;
  await Notifications.dismissAllNotificationsAsync();
  await Notifications.unregisterForNotificationsAsync();
  await storage.removeItem(RECEIVES_KEY);
}

let latestRun: Promise<void> = Promise.resolve();

/** One run after the other: a slow one must not give the phone back to the person before. */
function inTurn(run: () => Promise<void>): void {
  latestRun = latestRun.then(run).catch((error) => {
    console.warn('usePushRegistration: push indisponible sur cet appareil', error);
  });
}

const unregisterInTurn = () => inTurn(unregister);
// Until it succeeds: as the app starts, and as the network comes back.
unregisterInTurn();
onPersonLeaves(unregisterInTurn);
onlineManager.subscribe((isOnline) => {
  if (isOnline) unregisterInTurn();
});

/** For whom a push message is; nobody where it names a Page that the person has left. */
async function identityFor(pageId: unknown): Promise<ActiveIdentity | undefined> {
  if (typeof pageId !== 'string') return { type: 'PROFILE' };
  const accountId = useSessionStore.getState().session?.user.id ?? '';
  const pages = await queryClient.ensureQueryData(managedPagesQuery(accountId));
  const page = pages.find(({ id }) => id === pageId);
  return page && { type: 'PAGE', pageId, pageName: page.name, pageAvatarUrl: page.avatar_url };
}

/** What to tell a person who goes on as this identity; nothing where they act as it already. */
function changeTo(identity: ActiveIdentity): string | undefined {
  const { active } = useIdentityStore.getState();
  if (identity.type === 'PAGE') {
    const { pageId, pageName: name } = identity;
    if (isActingAsPage(active, pageId)) return;
    return i18n.t('pages:switchProfile.switchedToPage', { name });
  }
  if (active.type === 'PAGE') return i18n.t('pages:switchProfile.switchedToProfile');
}

/** Longer than this nobody waits for what they pressed to open. */
const PATIENCE_MS = 4000;

type OnLost = (lost: { reason?: string; texts: string[] }) => void;

let lastOpened: string | undefined;

async function openSubject({ notification }: Notifications.NotificationResponse, onLost: OnLost) {
  const { identifier } = notification.request;
  if (identifier === lastOpened) return;
  lastOpened = identifier;
  const data = notification.request.content.data ?? {};
  const route = resolvePushRoute(data);
  if (!route) return;
  if (isAboutActor(data.type)) {
    // On a bad network the screen opens all the same, and says so.
    const asked = withTimeout(identityFor(data.page_id), PATIENCE_MS, () => new Error('too slow'));
    const identity = await asked.catch(() => undefined);
    const reason = identity && changeTo(identity);
    const change = () => identity && useIdentityStore.getState().setActive(identity);
    void textsLostBy(change).then((texts) => onLost({ reason, texts }));
    if (reason) showToast(reason, 'info');
  }
  closeLayers();
  router.push(route);
}

/**
 * Has this phone receive the signed-in person's push messages, and opens what they are about. `onLost` gets what was
 * being written as somebody else.
 */
export function usePushRegistration(onLost: OnLost) {
  // Each new session registers anew: the token, the app's version or the person may have changed.
  const session = useSessionStore((state) => state.session);
  useEffect(() => {
    if (!session) return;
    let wanted = true;
    inTurn(() => register(session.user.id, () => wanted));
    return () => {
      wanted = false;
    };
  }, [session]);
  useEffect(() => {
    const open = (response: Notifications.NotificationResponse) =>
      void openSubject(response, onLost);
    const subscription = Notifications.addNotificationResponseReceivedListener(open);
    // The press that started the app came before there was anybody to hear it.
    const first = Notifications.getLastNotificationResponse();
    if (first) open(first);
    return () => subscription.remove();
  }, [onLost]);
}
