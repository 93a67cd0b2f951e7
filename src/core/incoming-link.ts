import { settleAddress } from '#/core/incoming-address';
import { useSessionStore } from '#/core/session';

/** A link's path, whether it has the app's own scheme or the public web origin. */
export function pathOf(link: string): string {
  const path = link.replace(/^https?:\/\/[^/]*|^[\w+.-]+:\/*/i, '');
  return path.startsWith('/') ? path : `/${path}`;
}

/** Called by the router (by this name) with each incoming link, before it opens it. */
export async function redirectSystemPath({ path }: { path: string }): Promise<string> {
  await useSessionStore.getState().init();
  return settleAddress(pathOf(path), !!useSessionStore.getState().session);
}
