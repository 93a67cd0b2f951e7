/*
 * Trades a share code and a page id for signed addresses: the database, asked as the caller, names
 * the paths, and the service client signs them for an hour.
 */
import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';

const ONE_HOUR = 3600;

/** Addresses of the photos that somebody shared by code, in their order. */
export const handler = endpoint(
  z.object({ code: z.string().max(40), pageId: z.uuid() }),
  async ({ code, pageId }, { caller, service }) => {
    const paths = unwrap(
      await caller.rpc('open_scan_share_photos', { p_code: code, p_page_id: pageId }),
    );
    if (!paths?.length) return { urls: [] };
    const signed = unwrap(
      await service.storage.from('scanner-media').createSignedUrls(paths, ONE_HOUR),
    );
    // A photo without an address is left out.
    return { urls: signed.flatMap(({ signedUrl }) => signedUrl || []) };
  },
);
