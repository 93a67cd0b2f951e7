import { settleAddress } from './incoming-address';
import { useSessionStore } from './session';

/** A link's path, whether it has the app's own scheme or the public web origin. */
const pathOf = (link: string) => {
  const [, ownPath, webPath] =
    /^(?:(?!https?:)[\w+.-]+:\/*(.*)|https?:\/\/[^/]*(.*))$/.exec(link) ?? [];
  return ownPath === undefined && webPath === undefined ? link : `/${ownPath ?? webPath?.slice(1)}`;
};

/** Settles where a link leads before the router reads it; the router calls this by its name. */
export async function redirectSystemPath({ path }: { path: string }): Promise<string> {
  await useSessionStore.getState().init();
  return settleAddress(pathOf(path), !!useSessionStore.getState().session);
}
