import { addressOf } from '#/core/incoming-link';
import { closeLayers } from '#/ui/layers';

/** Called by the router (by this name) with each incoming link, before it opens it. */
export function redirectSystemPath({ path }: { path: string }): Promise<string> {
  closeLayers();
  return addressOf(path);
}
