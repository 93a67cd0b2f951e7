import { shareText } from '#/platform/share';
import { config } from '../config';

/** The web app's own address will do where none is configured; a phone has none. */
export const getPublicBaseUrl = () => config.publicOrigin || (globalThis.location?.origin ?? '');

export const buildPageShareUrl = (handle: string) => `${getPublicBaseUrl()}/page/${handle}`;
export const buildShopShareUrl = (handle: string) => `${getPublicBaseUrl()}/boutique/${handle}`;
export const buildProductShareUrl = (id: string) => `${getPublicBaseUrl()}/produit/${id}`;

/** Opens the share sheet; false when there is none, true also when the person closes it. */
export async function shareLink(link: string, message?: string | null): Promise<boolean> {
  try {
    await shareText(message ? `${message}\n${link}` : link);
    return true;
  } catch {
    return false;
  }
}
