import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';

/** Deletes the photos that no scan holds any more. The database lists them for the scheduler alone. */
export const handler = endpoint(z.object({}), async (_, { caller }) => {
  let removed = 0;
  for (;;) {
    const paths = unwrap(await caller.rpc('list_unused_scanner_photos'));
    if (paths.length === 0) return { removed };
    const gone = unwrap(await caller.storage.from('scanner-media').remove(paths));
    if (gone.length === 0) throw new Error(`${paths.length} photos can't be deleted`);
    removed += gone.length;
  }
});
