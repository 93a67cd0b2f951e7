import { settleAddress } from '#/core/incoming-address';
import { useSessionStore } from '#/core/session';

/** A link's path, whether it has the app's own scheme or the public web origin. */
export function pathOf(link: string): string {
  const path = link.replace(/^https?:\/\/[^/]*|^[\w+.-]+:\/*/i, '');
  return path.startsWith('/') ? path : `/${path}`;
}

/** The route that an incoming link opens for whoever uses the phone. */
export async function addressOf(link: string): Promise<string> {
  await useSessionStore.getState().init();
  return settleAddress(pathOf(link), !!useSessionStore.getState().session);
}
